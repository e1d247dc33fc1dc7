#include "Jugador/Interfaz/ObjetoInventarioTipo.h"

#include <algorithm>
#include <array>

#include "Cosas/Armas/ComporSenuelos.h"
#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/TemasAyuda.h"
#include "Cosas/Transportes/ComporGloboAerostatico.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Gente/Acciones/AUManejarExplosivos.h"
#include "Gente/Acciones/AccionesAcrobacias.h"
#include "Gente/Acciones/AccionesTrampas.h"
#include "Gente/Equipo/AccionesEngano.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Jugador/Interfaz/SubInterfaz.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Mundo.h"

namespace {

using enum VerboOrden;
using enum ObjetoInventarioTipo::Oferta::Cuando;

using Oferta = ObjetoInventarioTipo::Oferta;

bool PuedePonerselo(const ObjetoInventarioTipo& tipo, const Bicho& personaje) {
  const Bicho* const traje = AUPonerseTraje::TrajePara(tipo.verboAlSeleccionar, personaje);
  return traje && !traje->ConsultaContenedor();
}
template <TipoTraje kTraje>
bool Lleva(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return personaje.personaje->traje == kTraje;
}
bool PasaPorUnoDeEllos(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return personaje.GetBando() == Bando::Aleman;
}
// The leader of a patrol stops for him, but takes no orders.
bool TieneAQuienMandar(const ObjetoInventarioTipo& tipo, const Bicho& personaje) {
  const Bicho* const soldado = personaje.personaje->bichoOrdenado;
  return PasaPorUnoDeEllos(tipo, personaje) && soldado && soldado->tipo != TipoBicho::PATRULLERO;
}
bool EnVentana(const ObjetoInventarioTipo&, const Bicho& personaje) { return AsomadoAVentana(personaje); }
template <bool kAsomado>
bool MiraLaSuperficie(const ObjetoInventarioTipo&, const Bicho& personaje) {
  const auto* const compor = UsuarioDe(personaje);
  const auto* const buceo = compor ? dynamic_cast<const AUBucear*>(compor->GetAccionEnCurso()) : nullptr;
  return (buceo && buceo->Asomado()) == kAsomado;
}
bool Armado(const ObjetoInventarioTipo&, const Bicho& personaje) {
  const EstadoPersonaje& estado = *personaje.personaje;
  return personaje.tipo == TipoBicho::CHUSMA || estado.tienePistola || estado.tieneRifle ||
         estado.tieneMetralleta;
}

bool NoPegaConLosPunos(const ObjetoInventarioTipo&, const Bicho& personaje) {
  const Rol rol = RosterAliados::IndiceDeBicho(personaje);
  return rol == Rol::Espia || rol == Rol::Cantora ||
         personaje.personaje->capacidades & EstadoPersonaje::kNoAtonta;
}
bool UsaLosPunos(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return AtontaConLosPunos(personaje) || SabeHacer(personaje, GOLPEA_PARED);
}
bool HayOtroAliado(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return std::ranges::any_of(mundo->Conjunto(SELE), [&](const Bicho* b) {
    return b != &personaje && !EsMiembroEquipo(*b) && EsSeleccionable(*b);
  });
}
bool HayAQuienInterrogar(const ObjetoInventarioTipo&, const Bicho&) {
  return std::ranges::any_of(mundo->Conjunto(SELE),
                             [](const Bicho* b) { return b->mascaraInterfaz & kRasgoInterrogable; });
}
bool HayBoteCerca(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return std::ranges::any_of(mundo->Conjunto(SELE), [&](const Bicho* b) {
    return b->clasesRecogida & kRecogidaBote && b->GetEscenario() == personaje.GetEscenario() &&
           personaje.CabeObjeto(*b);
  });
}
// A mission may keep it from him until an event.
bool TieneLaRata(const ObjetoInventarioTipo&, const Bicho& personaje) {
  return personaje.personaje->accion2 & EstadoPersonaje::kRataActiva;
}
bool EsDelEquipo(const ObjetoInventarioTipo&, const Bicho& personaje) { return EsMiembroEquipo(personaje); }

constexpr Oferta kPonerse{.cuando = Siempre, .condicion = PuedePonerselo};
template <TipoTraje kTraje>
constexpr Oferta kQuitarse{.cuando = Siempre, .condicion = Lleva<kTraje>};

// A row without an Oferta is of something that nobody can do yet.
// clang-format off
constexpr auto kDeUno = std::to_array<ObjetoInventarioTipo>({
    // Weapons.
    {"IT_PISTOLA_S", 1, 1, "PISTOLA", OrdenJuego::BOTON_PISTOLA, Herramienta::DisparaPistola,
     DESENFUNDA_PISTOLA, ENFUNDA_ARMA, {.cuando = Siempre, .municion = &EstadoPersonaje::tienePistola}},
    {"IT_RIFLE_S", 14, 19, "RIFLE_FRANCOTIRADOR", OrdenJuego::BOTON_RIFLE, Herramienta::DisparaRifle,
     DESENFUNDA_RIFLE, ENFUNDA_ARMA, {.cuando = Siempre, .municion = &EstadoPersonaje::tieneRifleMira}},
    {"IT_SUMERGIR_S", 31, 32, "BUCEAR", OrdenJuego::BOTON_SUMERGIR, Herramienta::BuceaAPunto, SUMERGETE, NULO,
     {.cuando = EnSuperficie}},
    {"IT_LANZALLAMAS_S", 45, 47, "LANZALLAMAS", OrdenJuego::BOTON_LANZALLAMAS,
     Herramienta::DisparaLanzallamas, DESENFUNDA_LANZALLAMAS, ENFUNDA_LANZALLAMAS,
     {.cuando = Siempre, .habilidad = Habilidad::Lanzallamas}},
    {"IT_BAZOOKA_S", 46, 48, "BAZOOKA", OrdenJuego::BOTON_BAZOOKA, Herramienta::DisparaBazooka,
     DESENFUNDA_BAZOOKA, ENFUNDA_BAZOOKA,
     {.cuando = Siempre, .habilidad = Habilidad::Bazooka, .municion = &EstadoPersonaje::tieneBazooka}},
    {"IT_DETECTOR_S", 39, 42, "DETECTOR_DE_MINAS", OrdenJuego::BOTON_DETECTOR,
     Herramienta::DesactivaExplosivo, DETECTA_EXPLOSIVOS, GUARDA_DETECTOR,
     {.cuando = Siempre, .habilidad = Habilidad::Detector}},
    {"IT_DISPARAR_ARPON_S", 72, 70, "", OrdenJuego::BOTON_ARPON, Herramienta::DisparaArpon, DESENFUNDA_ARPON,
     ENFUNDA_ARPON, {.cuando = Siempre, .municion = &EstadoPersonaje::tieneArpon}},
    {"IT_METRALLETA_S", 81, 2, "METRALLETA", OrdenJuego::BOTON_METRALLETA, Herramienta::DisparaMetralleta,
     DESENFUNDA_METRALLETA, ENFUNDA_METRALLETA,
     {.cuando = Siempre, .municion = &EstadoPersonaje::tieneMetralleta}},
    {"IT_RIFLECORTO_S", 83, 3, "RIFLE_CORTO", OrdenJuego::BOTON_RIFLECORTO, Herramienta::DisparaRiflecorto,
     DESENFUNDA_RIFLECORTO, ENFUNDA_RIFLECORTO,
     {.cuando = Siempre, .municion = &EstadoPersonaje::tieneRifle}},
    // Tools.
    {"IT_CUCHILLO_S", 2, 4, "CUCHILLO", OrdenJuego::BOTON_CUCHILLO, Herramienta::Acuchilla, NULO, NULO,
     {.cuando = Siempre, .verbo = ACUCHILLA, .habilidad = Habilidad::Cuchillo}},
    {"IT_CUCHILLO_LANZABLE_S", 3, 5, "", OrdenJuego::BOTON_CUCHILLO, Herramienta::LanzaCuchillo, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZA_CUCHILLO_A_BICHO, .objeto = TipoBicho::CUCHILLO}},
    {"IT_SENUELO_S", 9, 15, "SENYUELO", OrdenJuego::BOTON_SENUELO, Herramienta::PonSenuelo, NULO, NULO,
     {.cuando = Siempre, .verbo = PON_SENUELO, .habilidad = Habilidad::Senuelo}},
    {"IT_INSIGNIA_S", 27, 28, "", OrdenJuego::BOTON_INSIGNIA, Herramienta::DistraePorGrado, NULO, NULO,
     {.cuando = Siempre, .verbo = DISTRAE_A_BICHO, .condicion = PasaPorUnoDeEllos}},
    {"IT_PINTALABIOS_S", 28, 29, "", OrdenJuego::BOTON_PINTALABIOS, Herramienta::Distrae, NULO,
     DEJA_DE_DISTRAER,
     {.cuando = Siempre, .verbo = DISTRAE_A_BICHO, .condicion = Lleva<TipoTraje::VestidoCantora>}},
    {"IT_ESPIAMIRAR_S", 29, 30, "", OrdenJuego::BOTON_ESPIAMIRAR, Herramienta::OrdenaMirar, NULO, NULO,
     {.cuando = Siempre, .verbo = ORDENA_MIRAR, .condicion = TieneAQuienMandar}},
    {"IT_ESPIAIRA_S", 30, 31, "", OrdenJuego::BOTON_ESPIAIRA, Herramienta::OrdenaIrAPunto, NULO, NULO,
     {.cuando = Siempre, .verbo = ORDENA_IR_A_PUNTO, .condicion = TieneAQuienMandar}},
    {"IT_EXAMINAR_S", 33, 34, "EXAMINAR", OrdenJuego::BOTON_EXAMINAR, Herramienta::ExaminaBicho, NULO, NULO,
     {.cuando = Siempre, .verbo = EXAMINA_BICHO}},
    {"IT_SELECALICHUSMA_S", 61, 35, "SELECCION_DE_BREVANES", OrdenJuego::SELECCIONAR_SIGUIENTE_CHUSMA, {},
     NULO, NULO, {.cuando = Siempre, .verbo = VETE_A_PUNTO, .condicion = HayOtroAliado}},
    {"IT_REPARAR_S", 37, 39, "", OrdenJuego::BOTON_REPARAR, Herramienta::ReparaVehiculo, NULO, NULO,
     {.cuando = Siempre, .verbo = REPARA_VEHICULO}},
    {"IT_GRANADA_S", 38, 40, "GRANADA", OrdenJuego::BOTON_GRANADA, Herramienta::LanzaGranada, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZA_GRANADA, .objeto = TipoBicho::GRANADA}},
    {"IT_APVEN_S", 65, 111, "", OrdenJuego::BOTON_APVEN, Herramienta::VigilaEnVentana, NULO, NULO,
     {.cuando = Siempre, .verbo = VIGILA_EN_VENTANA, .condicion = Armado}},
    {"IT_BOTIQUIN_S", 42, 44, "BOTIQUIN", OrdenJuego::BOTON_BOTIQUIN, Herramienta::CuraABicho, NULO, NULO,
     {.cuando = Siempre, .verbo = CURA_A_BICHO, .objeto = TipoBicho::BOTIQUIN}},
    {"IT_TENAZAS_S", 43, 45, "CIZALLAS", OrdenJuego::BOTON_TENAZAS, Herramienta::CortaAlambrada, NULO, NULO,
     {.cuando = Siempre, .verbo = CORTA_ALAMBRADA, .habilidad = Habilidad::Tenazas}},
    {"IT_SOPLETE_S", 44, 46, "SOPLETE", OrdenJuego::BOTON_SOPLETE, Herramienta::AbreConSoplete, NULO, NULO,
     {.cuando = Siempre, .verbo = ABRE_CON_SOPLETE, .habilidad = Habilidad::Soplete}},
    {"IT_PRISMATICOS_S", 47, 49, "PRISMATICOS", OrdenJuego::BOTON_PRISMATICOS,
     Herramienta::MiraConPrismaticos, NULO, GUARDA_PRISMATICOS,
     {.cuando = Siempre, .verbo = MIRA_CON_PRISMATICOS, .habilidad = Habilidad::Prismaticos}},
    {"IT_BOMBA_ACT_S", 49, 14, "BOMBA_ACTIVABLE", OrdenJuego::BOTON_BOMBA_ACT, Herramienta::PonBombaAct, NULO,
     NULO, {.cuando = Siempre, .verbo = PON_BOMBA_ACT_EN_POSICION, .objeto = TipoBicho::BOMBA_ACT}},
    {"IT_BOMBA_TIEMPO_S", 50, 13, "BOMBA_ACTIVABLE", OrdenJuego::BOTON_BOMBA, Herramienta::PonBombaTiempo,
     NULO, NULO,
     {.cuando = Siempre, .verbo = PON_BOMBA_TIEMPO_EN_POSICION, .objeto = TipoBicho::BOMBA}},
    {"IT_MINA_S", 51, 51, "MINA_ANTIPERSONAL", OrdenJuego::BOTON_MINA, Herramienta::PonMina, NULO, NULO,
     {.cuando = Siempre, .verbo = PON_MINA_EN_POSICION, .objeto = TipoBicho::MINA}},
    {"IT_MINACONTRACARRO_S", 52, 52, "MINA_ANTITANQUE", OrdenJuego::BOTON_MINACONTRACARRO,
     Herramienta::PonMinaContracarro, NULO, NULO,
     {.cuando = Siempre, .verbo = PON_MINACONTRACARRO_EN_POSICION, .objeto = TipoBicho::MINACONTRACARRO}},
    {"IT_GANZUA_S", 53, 62, "GANZUA", OrdenJuego::BOTON_GANZUA, Herramienta::FuerzaCerradura, NULO, NULO,
     {.cuando = Siempre, .verbo = FUERZA_CERRADURA, .habilidad = Habilidad::Ganzua}},
    {"IT_JERINGUILLA_S", 55, 63, "", OrdenJuego::BOTON_JERINGUILLA, Herramienta::UsaJeringuilla, NULO, NULO,
     {.cuando = Siempre, .verbo = USA_JERINGUILLA, .objeto = TipoBicho::JERINGUILLA}},
    {"IT_ENTERRARSE_S", 58, 64, "ENTERRARSE", OrdenJuego::BOTON_ENTERRARSE, Herramienta::Entierrate, NULO,
     NULO, {.cuando = Siempre, .verbo = ENTIERRATE}},
    {"IT_GOLPEAR_S", 59, 65, "ATAR_&_AMORDAZAR", OrdenJuego::BOTON_ATONTAR, Herramienta::Atonta, NULO, NULO,
     {.cuando = Siempre, .verbo = ATONTA, .condicion = UsaLosPunos, .oBien = GOLPEA_PARED}},
    {"IT_MOLOTOV_S", 60, 66, "MOLOTOV", OrdenJuego::BOTON_MOLOTOV, Herramienta::LanzaMolotov, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZA_MOLOTOV, .objeto = TipoBicho::MOLOTOV}},
    {"IT_PEGARSE_A_BICHO_S", 69, 67, "ACECHAR", OrdenJuego::BOTON_PEGARSE_BICHO, Herramienta::PegateABicho,
     NULO, NULO, {.cuando = Siempre, .verbo = PEGATE_A_BICHO}},
    {"IT_COMIDAPERRO_S", 70, 68, "", OrdenJuego::BOTON_COMIDAPERRO, Herramienta::LanzaComidaPerro, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZARCOMIDAPERRO, .objeto = TipoBicho::COMIDA_PERRO}},
    {"IT_USARCOMIDAPECES_S", 71, 69, "", OrdenJuego::BOTON_COMIDAPECES, Herramienta::UsaComidaPeces, NULO,
     NULO, {.cuando = Siempre, .verbo = USARCOMIDAPECES, .objeto = TipoBicho::COMIDA_PECES}},
    {"IT_LANZARTABACO_S", 73, 41, "TABACO", OrdenJuego::BOTON_TABACO, Herramienta::LanzaTabaco, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZARTABACO, .objeto = TipoBicho::TABACO}},
    {"IT_ESCALA_ENROLLABLE_S", 82, 71, "ESCALA_PORTATIL", OrdenJuego::BOTON_ESCALA, Herramienta::DejaEscala,
     NULO, NULO, {.cuando = Siempre, .verbo = DEJA_ESCALA, .objeto = TipoBicho::ESCALA_ENROLLABLE}},
    {"IT_CEPO_S", 84, 72, "", OrdenJuego::BOTON_CEPO, Herramienta::PonCepo, NULO, NULO,
     {.cuando = Siempre, .verbo = PON_CEPO, .objeto = TipoBicho::CEPO}},
    {"IT_PALA_S", 85, 73, "", OrdenJuego::BOTON_PALA, Herramienta::ExcavaTrampaFoso, NULO, NULO,
     {.cuando = Siempre, .verbo = EXCAVA_TRAMPA_FOSO, .habilidad = Habilidad::Pala}},
    {"IT_CABLETRAMPA_S", 86, 74, "TRAMPA_GARFIO", OrdenJuego::BOTON_CABLETRAMPA,
     Herramienta::TiendeTrampaCable, NULO, NULO,
     {.cuando = Siempre, .verbo = TIENDE_TRAMPA_CABLE, .objeto = TipoBicho::TRAMPACABLE}},
    {"IT_INTERROGAR_S", 87, 136, "", OrdenJuego::BOTON_INTERROGAR, Herramienta::Interroga, NULO, DEJA_DE_IR,
     {.cuando = Siempre, .verbo = INTERROGA_A_BICHO, .municion = &EstadoPersonaje::tienePistola, .condicion = HayAQuienInterrogar}},
    {"IT_MUNECO_S", 88, 137, "RATA", OrdenJuego::BOTON_MUNECO, Herramienta::UsaMuneco, NULO, NULO,
     {.cuando = Siempre, .verbo = USA_MUNECO, .objeto = TipoBicho::MUNECO, .condicion = TieneLaRata}},
    {"IT_NARCOTICOS_S", 93, 142, "", OrdenJuego::BOTON_NARCOTICOS, Herramienta::Narcotiza, NULO, NULO,
     {.cuando = Siempre, .verbo = NARCOTIZA_A_BICHO, .objeto = TipoBicho::NARCOTICOS}},
    {"IT_BOTELLA_S", 94, 38, "ARROJAR_BOTELLA", OrdenJuego::BOTON_BOTELLA, Herramienta::PonBotella, NULO,
     NULO, {.cuando = Siempre, .verbo = PON_BOTELLA_EN_POSICION, .objeto = TipoBicho::BOTELLA}},
    {"IT_COGER_ZODIAK_S", 95, 143, "", OrdenJuego::BOTON_COGER_ZODIAK, Herramienta::CogeZodiak, NULO, NULO,
     {.cuando = Siempre, .verbo = COGE_BICHO, .condicion = HayBoteCerca}},
    {"IT_GOLPEAR_CON_BOTELLA_S", 103, 151, "", OrdenJuego::BOTON_GOLPEAR_CON_BOTELLA,
     Herramienta::AtontaConBotella, NULO, NULO,
     {.cuando = Siempre, .verbo = ATONTA, .objeto = TipoBicho::BOTELLA, .condicion = NoPegaConLosPunos}},
    {"IT_GARFIO_S", 104, 154, "", OrdenJuego::BOTON_GARFIO, Herramienta::CuelgaGarfio, NULO, NULO,
     {.cuando = Siempre, .verbo = CUELGA_GARFIO_DE_PARED, .objeto = TipoBicho::GANCHO}},
    {"IT_BOMBA_HUMO_S", 105, 155, "BOMBA_HUMO", OrdenJuego::BOTON_BOMBAHUMO, Herramienta::UsaBombaHumo, NULO,
     NULO, {.cuando = Siempre, .verbo = USA_BOMBA_HUMO, .objeto = TipoBicho::BOMBA_HUMO}},
    {"IT_BOMBA_GAS_S", 108, 157, "BOMBA_GAS", OrdenJuego::BOTON_BOMBA_GAS, Herramienta::LanzaBombaGas, NULO,
     NULO, {.cuando = Siempre, .verbo = LANZA_BOMBA_GAS, .objeto = TipoBicho::BOMBA_GAS}},
    {"IT_BOTELLA_NARCOTIZADA_S", 109, 159, "ARROJAR_BOTELLA", OrdenJuego::BOTON_BOTELLA_NARCOTIZADA,
     Herramienta::PonBotellaNarcotizada, NULO, NULO,
     {.cuando = Siempre, .verbo = PON_BOTELLA_NARCOTIZADA_EN_POSICION, .objeto = TipoBicho::BOTELLA_NARCOTIZADA}},
    {"IT_COMIDA_PERRO_NARCOTIZADA_S", 110, 160, "", OrdenJuego::BOTON_COMIDAPERRO_NARCOTIZADA,
     Herramienta::LanzaComidaPerroNarcotizada, NULO, NULO,
     {.cuando = Siempre, .verbo = LANZARCOMIDAPERRO_NARCOTIZADA, .objeto = TipoBicho::COMIDA_PERRO_NARCOTIZADA}},
    {"IT_ESCALA_DE_SABANAS_S", 114, 165, "", OrdenJuego::BOTON_ESCALA_SABANAS, Herramienta::DejaEscalaSabana,
     NULO, NULO, {.cuando = Siempre, .verbo = DEJA_ESCALA_SABANA, .objeto = TipoBicho::ESCALA_SABANA}},
    // Orders.
    {"IT_AGACHARSE_S", 4, 6, "AGACHARSE_LEVANTARSE", OrdenJuego::BOTON_AGACHARSE, {}, AGACHATE, NULO,
     {.cuando = DePie}},
    {"IT_LEVANTARSE_NORMAL_S", 5, 7, "AGACHARSE_LEVANTARSE", OrdenJuego::BOTON_LEVANTARSE_NORMAL, {},
     LEVANTATE, NULO, {.cuando = Tumbado}},
    {"IT_LEVANTARSE_SIGILO_S", 6, 8, "AGACHARSE_LEVANTARSE", {}, {}, LEVANTATE, NULO},
    {"IT_AGACHARSE_LEVANTARSE_S", 7, 9, "AGACHARSE_LEVANTARSE", OrdenJuego::AGACHARSE_LEVANTARSE, {},
     AGACHA_LEVANTA, NULO, {.cuando = SinBoton}},
    {"IT_SALIR_S", 8, 12, "", OrdenJuego::BOTON_SALIR, {}, SAL_DE_VEHICULO, NULO, {ABordo}},
    {"IT_SENUELOON_S", 10, 16, "SENYUELO", OrdenJuego::BOTON_SENUELOON, {}, DESACTIVA_SENUELO, NULO,
     {.cuando = ConSenueloEncendido}},
    {"IT_SENUELOOFF_S", 11, 17, "SENYUELO", OrdenJuego::BOTON_SENUELOOFF, {}, ACTIVA_SENUELO, NULO,
     {.cuando = ConSenueloApagado}},
    {"IT_ZODIAK_S", 12, 18, "", OrdenJuego::BOTON_ZODIAK, {}, SUELTA_BICHO_DESDE_JUEGO, NULO,
     {.cuando = Siempre, .objeto = TipoBicho::VEHICULO}},
    {"IT_RIFLE_ASOMADO_S", 15, 20, "RIFLE_CORTO", OrdenJuego::BOTON_APUNTARVENTANA, {},
     APUNTA_RIFLE_POR_VENTANA, NULO,
     {.cuando = Siempre, .municion = &EstadoPersonaje::tieneRifleMira, .condicion = EnVentana}},
    {"IT_TECLADOON_S", 16, 21, "", OrdenJuego::BOTON_TECLADOON, {}, TERMINA_CONTROL_POR_TECLADO, NULO,
     {ConTeclado}},
    {"IT_TECLADOOFF_S", 17, 22, "", OrdenJuego::BOTON_TECLADOOFF, {}, EMPIEZA_CONTROL_POR_TECLADO, NULO,
     {SinTeclado}},
    {"IT_DISFRAZSOLDADO_S", 18, 23, "UNIFORME_ALEMAN", OrdenJuego::BOTON_DISFRAZSOLDADO, {},
     USA_DISFRAZ_SOLDADO, NULO, kPonerse},
    {"IT_DISFRAZCABO_S", 20, 24, "", OrdenJuego::BOTON_DISFRAZCABO, {}, USA_DISFRAZ_CABO, NULO, kPonerse},
    {"IT_DISFRAZOFICIAL_S", 21, 25, "", OrdenJuego::BOTON_DISFRAZOFICIAL, {}, USA_DISFRAZ_OFICIAL, NULO,
     kPonerse},
    {"IT_DISFRAZSOLDADONIEVE_S", 22, 23, "UNIFORME_ALEMAN", OrdenJuego::BOTON_DISFRAZSOLDADO, {},
     USA_DISFRAZ_SOLDADONIEVE, NULO, kPonerse},
    {"IT_DISFRAZCABONIEVE_S", 24, 24, "", OrdenJuego::BOTON_DISFRAZCABO, {}, USA_DISFRAZ_CABONIEVE, NULO,
     kPonerse},
    {"IT_DISFRAZOFICIALNIEVE_S", 25, 25, "", OrdenJuego::BOTON_DISFRAZOFICIAL, {}, USA_DISFRAZ_OFICIALNIEVE,
     NULO, kPonerse},
    {"IT_DISFRAZCIVIL_S", 26, 26, "", OrdenJuego::BOTON_DISFRAZCIVIL, {}, QUITAR_TRAJE, NULO,
     kQuitarse<TipoTraje::Uniforme>},
    {"IT_EMERGER_S", 32, 33, "", OrdenJuego::BOTON_EMERGER, {}, EMERGE, NULO, {.cuando = Sumergido}},
    {"IT_PEGARSE_S", 34, 36, "", {}, {}, PEGATE_A_PARED, NULO},
    {"IT_DESPEGARSE_S", 35, 37, "", {}, {}, DESPEGATE_DE_PARED, NULO},
    {"IT_AP_DEPIE_S", 62, 108, "", OrdenJuego::BOTON_AP_DEPIE, {}, SET_AP_DEPIE, NULO, {.cuando = Siempre}},
    {"IT_AP_ARRODILLADO_S", 64, 110, "", OrdenJuego::BOTON_AP_ARRODILLADO, {}, SET_AP_ARRODILLADO, NULO,
     {.cuando = Siempre}},
    {"IT_AP_TUMBADO_S", 63, 109, "", OrdenJuego::BOTON_AP_TUMBADO, {}, SET_AP_TUMBADO, NULO,
     {.cuando = Siempre}},
    {"IT_INT_EXT_VEHICULO_S", 41, 43, "VEHICULO", OrdenJuego::BOTON_INT_EXT_VEHICULO, {},
     INTERIOR_EXTERIOR_VEHICULO, NULO, {ConEscotilla}},
    {"IT_SILBATO_S", 48, 50, "", OrdenJuego::BOTON_SILBATO, {}, USA_SILBATO, NULO,
     {.cuando = Siempre, .objeto = TipoBicho::SILBATO}},
    {"IT_PONER_TRAJE_BUZO_S", 56, 53, "", OrdenJuego::BOTON_PONER_TRAJE_BUZO, {}, PONTE_TRAJE_BUZO, NULO,
     kPonerse},
    {"IT_QUITAR_TRAJE_BUZO_S", 57, 54, "", OrdenJuego::BOTON_QUITAR_TRAJE_BUZO, {}, QUITAR_TRAJE, NULO,
     kQuitarse<TipoTraje::Buzo>},
    {"IT_ATACAR_S", 66, 112, "", OrdenJuego::BOTON_ATACAR, {}, PONTE_EN_MODO_ATAQUE, NULO,
     {.cuando = Siempre}},
    {"IT_NO_ATACAR_S", 67, 113, "", OrdenJuego::BOTON_NOATACAR, {}, PONTE_EN_MODO_NO_ATAQUE, NULO,
     {.cuando = Siempre}},
    {"IT_PONER_VESTIDOCANTORA_S", 74, 55, "", OrdenJuego::BOTON_PONER_VESTIDOCANTORA, {},
     PONTE_VESTIDOCANTORA, NULO, kPonerse},
    {"IT_PONER_VESTIDOCANTORA_JAPO_S", 75, 56, "", OrdenJuego::BOTON_PONER_VESTIDOCANTORA, {},
     PONTE_VESTIDOCANTORA, NULO},
    {"IT_QUITAR_VESTIDOCANTORA_S", 76, 57, "", OrdenJuego::BOTON_QUITAR_VESTIDOCANTORA, {}, QUITAR_TRAJE,
     NULO, kQuitarse<TipoTraje::VestidoCantora>},
    {"IT_PONER_TRAJENIEVE_S", 77, 58, "", OrdenJuego::BOTON_PONER_TRAJENIEVE, {}, PONTE_TRAJENIEVE, NULO,
     kPonerse},
    {"IT_QUITAR_TRAJENIEVE_S", 78, 59, "", OrdenJuego::BOTON_QUITAR_TRAJENIEVE, {}, QUITAR_TRAJE, NULO,
     kQuitarse<TipoTraje::Nieve>},
    {"IT_PONER_TRAJEPRESO_S", 79, 60, "", OrdenJuego::BOTON_PONER_TRAJEPRESO, {}, PONTE_TRAJE_PRESO, NULO,
     kPonerse},
    {"IT_QUITAR_TRAJEPRESO_S", 80, 61, "", OrdenJuego::BOTON_QUITAR_TRAJEPRESO, {}, QUITAR_TRAJE, NULO,
     kQuitarse<TipoTraje::Preso>},
    {"IT_APVEN_ALIADO_S", 89, 138, "", OrdenJuego::BOTON_APVEN, {}, VIGILA_EN_VENTANA, NULO},
    {"IT_LATA_COMIDA_S", 90, 139, "LATA_COMIDA", OrdenJuego::BOTON_LATA_COMIDA, {}, COME_LATA, NULO,
     {.cuando = Siempre, .verbo = VETE_A_PUNTO, .objeto = TipoBicho::LATA_COMIDA, .condicion = EsDelEquipo}},
    {"IT_APOSTAR_NOMAS_S", 91, 140, "APOSTARSE", OrdenJuego::BOTON_AP_ALIADO, {}, VIGILA_COMO_ESTES, NULO,
     {.cuando = Siempre, .condicion = Armado}},
    {"IT_LADRAR_DISTRAER_S", 92, 141, "", OrdenJuego::BOTON_LADRARDISTRAER, {}, LADRA_DISTRAE, NULO,
     {Siempre}},
    {"IT_ACTIVADOR_1_S", 96, 144, "", OrdenJuego::BOTON_ACTIVADOR, {}, ACTIVA_BOMBA_1, NULO,
     {ConBombaPuesta}},
    {"IT_ACTIVADOR_2_S", 97, 145, "", OrdenJuego::BOTON_ACTIVADOR, {}, ACTIVA_BOMBA_2, NULO,
     {ConBombaPuesta}},
    {"IT_ACTIVADOR_3_S", 98, 146, "", OrdenJuego::BOTON_ACTIVADOR, {}, ACTIVA_BOMBA_3, NULO,
     {ConBombaPuesta}},
    {"IT_ACTIVADOR_4_S", 99, 147, "", OrdenJuego::BOTON_ACTIVADOR, {}, ACTIVA_BOMBA_4, NULO,
     {ConBombaPuesta}},
    {"IT_ACTIVADOR_5_S", 100, 148, "", OrdenJuego::BOTON_ACTIVADOR, {}, ACTIVA_BOMBA_5, NULO,
     {ConBombaPuesta}},
    {"IT_ASOMAR_BUCEANDO_S", 101, 149, "", OrdenJuego::BOTON_ASOMAR_BUCEANDO, {}, ASOMA_BUCEANDO, NULO,
     {.cuando = Sumergido, .condicion = MiraLaSuperficie<false>}},
    {"IT_DESASOMAR_BUCEANDO_S", 102, 150, "", OrdenJuego::BOTON_DESASOMAR_BUCEANDO, {}, DESASOMA_BUCEANDO,
     NULO, {.cuando = Sumergido, .condicion = MiraLaSuperficie<true>}},
    {"IT_TRAJE_NIEVE_ALIADO_S", 106, 156, "", OrdenJuego::BOTON_PONER_TRAJENIEVE, {},
     PONTE_TRAJE_NIEVE_ALIADO, NULO, kPonerse},
    {"IT_SOLTAR_A_CANELO_S", 107, 158, "", OrdenJuego::BOTON_SOLTAR_A_CANELO, {}, SUELTA_A_CANELO, NULO,
     {.cuando = Siempre, .habilidad = Habilidad::Perro}},
    {"IT_DESPEGAR_S", 111, 161, "", OrdenJuego::BOTON_DESPEGAR, {}, DESPEGA, NULO, {ParaDespegar}},
    {"IT_ATERRIZAR_S", 112, 162, "", OrdenJuego::BOTON_ATERRIZAR, {}, ATERRIZA, NULO, {ParaAterrizar}},
    {"IT_FLAUTA_S", 113, 163, "", OrdenJuego::BOTON_FLAUTA, {}, TOCAR_FLAUTA, NULO, {Siempre}},
    {"IT_DISFRAZSOLDADOJAPONES_S", 115, 27, "", OrdenJuego::BOTON_DISFRAZSOLDADO, {},
     USA_DISFRAZ_SOLDADO_JAPONES, NULO, kPonerse},
});

constexpr auto kDeGrupo = std::to_array<ObjetoInventarioTipo>({
    {"IT_PISTOLA_M", 1, 1, "PISTOLA", OrdenJuego::BOTON_PISTOLA, Herramienta::DisparaPistola,
     DESENFUNDA_PISTOLA, ENFUNDA_ARMA, {.cuando = Siempre, .municion = &EstadoPersonaje::tienePistola}},
    {"IT_AGACHARSE_M", 2, 10, "AGACHARSE_LEVANTARSE", OrdenJuego::BOTON_AGACHARSEM, {}, AGACHATE, NULO,
     {.cuando = DePie}},
    {"IT_LEVANTARSE_M", 3, 11, "AGACHARSE_LEVANTARSE", OrdenJuego::BOTON_LEVANTARSEM, {}, LEVANTATE, NULO,
     {.cuando = Tumbado}},
    {"IT_SALIR_M", 5, 12, "", OrdenJuego::BOTON_SALIR, {}, SAL_DE_VEHICULO, NULO, {ABordo}},
    {"IT_TECLADOON_M", 6, 21, "", OrdenJuego::BOTON_TECLADOON, {}, TERMINA_CONTROL_POR_TECLADO, NULO,
     {ConTeclado}},
    {"IT_TECLADOOFF_M", 7, 22, "", OrdenJuego::BOTON_TECLADOOFF, {}, EMPIEZA_CONTROL_POR_TECLADO, NULO,
     {SinTeclado}},
    {"IT_AGACHARSE_LEVANTARSE_M", 4, 9, "AGACHARSE_LEVANTARSE", OrdenJuego::AGACHARSE_LEVANTARSE, {},
     AGACHA_LEVANTA, NULO, {.cuando = SinBoton}},
    {"IT_ATACAR_M", 8, 112, "", OrdenJuego::BOTON_ATACAR_MULTI, {}, PONTE_EN_MODO_ATAQUE, NULO,
     {.cuando = Siempre}},
    {"IT_NO_ATACAR_M", 9, 113, "", OrdenJuego::BOTON_NOATACAR_MULTI, {}, PONTE_EN_MODO_NO_ATAQUE, NULO,
     {.cuando = Siempre}},
    {"IT_AP_DEPIE_M", 10, 108, "", OrdenJuego::BOTON_AP_DEPIE, {}, SET_AP_DEPIE, NULO, {.cuando = Siempre}},
    {"IT_AP_ARRODILLADO_M", 12, 110, "", OrdenJuego::BOTON_AP_ARRODILLADO, {}, SET_AP_ARRODILLADO, NULO,
     {.cuando = Siempre}},
    {"IT_AP_TUMBADO_M", 11, 109, "", OrdenJuego::BOTON_AP_TUMBADO, {}, SET_AP_TUMBADO, NULO,
     {.cuando = Siempre}},
    {"IT_SUMERGIR_M", 13, 32, "BUCEAR", OrdenJuego::BOTON_SUMERGIR, {}, SUMERGETE, NULO,
     {.cuando = EnSuperficie}},
    {"IT_EMERGER_M", 14, 33, "", OrdenJuego::BOTON_EMERGER, {}, EMERGE, NULO, {.cuando = Sumergido}},
});
// clang-format on

constexpr bool CadaUnoConSuNumero(std::span<const ObjetoInventarioTipo> tipos) {
  return std::ranges::all_of(tipos, [=](const ObjetoInventarioTipo& tipo) {
    return std::ranges::count(tipos, tipo.numero, &ObjetoInventarioTipo::numero) == 1;
  });
}
static_assert(CadaUnoConSuNumero(kDeUno) && CadaUnoConSuNumero(kDeGrupo),
              "two rows have the same first number, by which a saved game knows what is in the hand");

// Not in the water: weapons but the harpoon gun, and what needs dry hands or knees.
bool PideTierraFirme(VerboOrden verbo) {
  switch (verbo) {
    case DESENFUNDA_PISTOLA:
    case DESENFUNDA_RIFLE:
    case DESENFUNDA_RIFLECORTO:
    case DESENFUNDA_METRALLETA:
    case DESENFUNDA_LANZALLAMAS:
    case DESENFUNDA_BAZOOKA:
    case DETECTA_EXPLOSIVOS:
    case VIGILA_COMO_ESTES:
    case TOCAR_FLAUTA:
    case AGACHATE: return true;
    default: return false;
  }
}

// There what he swims or dives with comes before any other tool, but for the few that work there too.
bool NoSirveEnAgua(const ObjetoInventarioTipo& tipo, const Bicho& personaje) {
  if (personaje.estadoFisico != EstadoFisico::Nadando && personaje.estadoFisico != EstadoFisico::Buceando)
    return false;
  if (tipo.oferta.cuando == Tumbado || PideTierraFirme(tipo.verboAlSeleccionar)) return true;
  const HerramientaAccion* const suya = GetHerramienta(tipo.herramienta);
  return suya && tipo.oferta.cuando != EnSuperficie && !suya->SirveDondeEsta(personaje);
}

// Whoever hangs has no hand free, but can look through what he hangs before.
bool NoSirveColgado(const ObjetoInventarioTipo& tipo, const Bicho& personaje) {
  using enum EstadoFisico;
  constexpr EstadoFisico kColgado[] = {Escalando,    Trepando,       EscalandoMuro, EnGancho,
                                       PasandoCable, PasandoCanalon, EnFachada};
  const HerramientaAccion* const suya = GetHerramienta(tipo.herramienta);
  return suya && std::ranges::count(kColgado, personaje.estadoFisico) > 0 &&
         !suya->SirveDondeEsta(personaje) &&
         !(tipo.herramienta == Herramienta::ExaminaBicho && CuelgaAnteVentanas(personaje));
}

// A body leaves no hand for a tool. For a weapon, whose order is given at once, he puts it down first.
bool EstorbaLaCarga(const ObjetoInventarioTipo& tipo, const Bicho& personaje) {
  return personaje.personaje->bichoCargado && tipo.herramienta != Herramienta::Ninguna &&
         tipo.verboAlSeleccionar == NULO && !GetHerramienta(tipo.herramienta)->SirveDondeEsta(personaje);
}

bool TieneBombaPara(VerboOrden activa, const Bicho& personaje) {
  const auto* const compor = UsuarioDe(personaje);
  const auto* const accion =
      compor ? dynamic_cast<const AUManejarExplosivos*>(compor->BuscaAccion(IdAccion::ManejarExplosivos))
             : nullptr;
  return accion &&
         accion->BombasPuestas().size() > static_cast<size_t>(activa) - static_cast<size_t>(ACTIVA_BOMBA_1);
}

bool TieneSenuelo(const Bicho& personaje, DatosSenuelo::Estado como) {
  const Bicho* const senuelo = AUPonerSenuelo::SenueloDe(personaje);
  const auto* const datos = senuelo ? senuelo->Datos<DatosSenuelo>() : nullptr;
  return datos && datos->estado == como;
}

// Not all water has a ground below it.
bool SePuedeSumergir(const Bicho& personaje) {
  MotorPeaton* const peaton = PeatonDe(personaje);
  return personaje.estadoFisico == EstadoFisico::Nadando && peaton && personaje.GetSector() &&
         peaton->Buceo().GetSectorInmersion(personaje.GetPosicion(),
                                            mundo->EscenarioBuceoDeSector(*personaje.GetSector()));
}

bool SabeUsarlo(const Oferta& oferta, VerboOrden alSeleccionar, const Bicho& personaje) {
  return SabeHacer(personaje, oferta.verbo != NULO ? oferta.verbo : alSeleccionar) ||
         (oferta.oBien != NULO && SabeHacer(personaje, oferta.oBien));
}

bool LoLleva(const Oferta& oferta, const Bicho& personaje) {
  const EstadoPersonaje& estado = *personaje.personaje;
  return (oferta.objeto == TipoBicho::NULO || personaje.TieneObjetoDeTipo(oferta.objeto)) &&
         estado.Sabe(oferta.habilidad) && (!oferta.municion || estado.*oferta.municion);
}

}  // namespace

bool ObjetoInventarioTipo::LoTiene(const Bicho& personaje) const {
  if (personaje.marcas & kMarcaDetenido) return false;
  const bool tumbado = personaje.estado & Bicho::kTumbado;
  if (oferta.cuando == Nunca || oferta.cuando == (tumbado ? DePie : Tumbado)) return false;
  if (oferta.cuando == ABordo) return PuedeApearse(personaje);
  if (oferta.cuando == ConEscotilla) return TieneEscotilla(personaje);
  if (oferta.cuando == ParaDespegar) return PuedeDespegar(personaje);
  if (oferta.cuando == ParaAterrizar) return PuedeAterrizar(personaje);
  if (oferta.cuando == ConTeclado) return ConduceConTeclado(personaje) == true;
  if (oferta.cuando == SinTeclado) return ConduceConTeclado(personaje) == false;
  if (personaje.GetTransporte()) return false;
  if (oferta.cuando == EnSuperficie && !SePuedeSumergir(personaje)) return false;
  if (oferta.cuando == Sumergido && personaje.estadoFisico != EstadoFisico::Buceando) return false;
  if (NoSirveEnAgua(*this, personaje) || NoSirveColgado(*this, personaje) || EstorbaLaCarga(*this, personaje))
    return false;
  if (oferta.cuando == ConBombaPuesta) return TieneBombaPara(verboAlSeleccionar, personaje);
  if (oferta.cuando == ConSenueloEncendido && !TieneSenuelo(personaje, DatosSenuelo::Estado::Encendido))
    return false;
  if (oferta.cuando == ConSenueloApagado && !TieneSenuelo(personaje, DatosSenuelo::Estado::Apagado))
    return false;
  return LoLleva(oferta, personaje) && (!oferta.condicion || oferta.condicion(*this, personaje)) &&
         SabeUsarlo(oferta, verboAlSeleccionar, personaje);
}

bool ObjetoInventarioTipo::LeFalta(const Bicho& personaje) const {
  return oferta.cuando == Siempre && !oferta.condicion && !LoLleva(oferta, personaje) &&
         SabeUsarlo(oferta, verboAlSeleccionar, personaje);
}

std::optional<int32_t> ObjetoInventarioTipo::Cuenta(const Bicho& personaje) const {
  if (oferta.municion) {
    const int32_t balas = personaje.personaje->*oferta.municion;
    return balas < DatosMunicion::kSinFin ? std::optional(balas) : std::nullopt;
  }
  int32_t cuantos = 0;
  if (oferta.objeto != TipoBicho::NULO && personaje.objetosLlevados)
    for (const Bicho* const objeto : personaje.objetosLlevados->GetLista())
      if (objeto->tipo == oferta.objeto) {
        const auto* const datos = objeto->Datos<DatosCantidad>();
        cuantos += datos ? datos->unidades : 1;
      }
  return cuantos > 1 ? std::optional(cuantos) : std::nullopt;
}

std::span<const ObjetoInventarioTipo> TiposObjeto() { return kDeUno; }
std::span<const ObjetoInventarioTipo> TiposObjetoGrupo() { return kDeGrupo; }

std::string_view BuscaTextoBoton(int32_t codigo) {
  for (const auto tipos : {TiposObjeto(), TiposObjetoGrupo()})
    if (const auto tipo = std::ranges::find(tipos, codigo, &ObjetoInventarioTipo::codigo);
        tipo != tipos.end())
      return tipo->tema;
  switch (codigo) {  // buttons that stand for nothing one could have
    case 87: return "CAMARA";
    case 88: return "MAPA";
    case 79:
    case 80:
    case 123: return "INTERFAZ";
    case 124:
    case 125:
    case 126: return "SELECCION_DE_BREVANES";
    default: return {};
  }
}

// The notebook's page tells which button a thing has.
bool SabeUsarObjeto(const Bicho& personaje, TipoBicho objeto) {
  const std::string_view tema = BuscaTextoObjeto(objeto);
  bool tieneBoton = false;
  for (const ObjetoInventarioTipo& tipo : kDeUno) {
    const Oferta& oferta = tipo.oferta;
    if (tema.empty() || oferta.cuando != Siempre || oferta.condicion || tipo.tema != tema) continue;
    if (SabeUsarlo(oferta, tipo.verboAlSeleccionar, personaje)) return true;
    tieneBoton = true;
  }
  return !tieneBoton;
}
