#include "Jugador/Herramientas/HerramientaAccion.h"

#include "Cosas/Armas/CondicionesAccion.h"
#include "Cosas/Armas/TablaArmas.h"
#include "Gente/Acciones/AccionesVigilar.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/Sector.h"

bool SeMueve(const Bicho& actor) { return actor.personaje->accion & EstadoPersonaje::kMoviendose; }

bool HerramientaAccion::PuedeUsarse(const Bicho& actor) const { return !SeMueve(actor); }

Orden HerramientaAccion::ClicDerecho(const EventoEnVisor&, Bicho& actor) const {
  return SeMueve(actor) ? Simple(VerboOrden::DEJA_DE_IR) : Orden();
}

bool HerramientaAccion::SenalaObjetivo(const InfoPuntero& info, Bicho& actor) const {
  return info.bicho && EsObjetivoValido(*info.bicho, actor);
}

const HerramientaAccion* GetHerramienta(Herramienta cual) {
  for (const auto familia :
       {HerramientaDeAndar, HerramientaDeActuar, HerramientaDeObjetivos, HerramientaDeEngano,
        HerramientaDeArmas, HerramientaDeAcrobacias, HerramientaDeVehiculos, HerramientaDeTrampas})
    if (const HerramientaAccion* herramienta = familia(cual)) return herramienta;
  return nullptr;
}

bool EnSuEscenario(const InfoPuntero& info, const Bicho& actor) {
  return info.lugar.sector && info.lugar.sector->escenario->indice == actor.GetEscenario();
}

bool EnSuEscenarioDeTiro(const InfoPuntero& info, const Bicho& actor) {
  return info.lugar.sector && info.lugar.sector->escenario->indice == EscenarioDeTiro(actor);
}

bool AsomadoAVentana(const Bicho& actor) {
  return actor.personaje->transferAsomado && actor.GetObjetoUsado(Bicho::Uso::Ventana);
}

bool EstaApostado(const Bicho& actor) { return actor.estado & Bicho::kApostado; }

bool SobreZonaDeHuida(const InfoPuntero& info) {
  const ReglasMision& reglas = mundo->Reglas();
  return reglas.marcasZona.SectorEnZonaDeTipo(reglas.zonas, info.lugar.sector, TipoMarcaZona::Huida);
}

static bool ConArmaEnMano(const EstadoPersonaje& estado) {
  using enum TipoArmaPersonaje;
  const auto arma = static_cast<TipoArmaPersonaje>(estado.armaDesenfundada);
  if (arma != Pistola && arma != RifleCorto && arma != Metralleta && arma != Bazooka) return false;
  const FilaArma& fila = *BuscaArma(arma);
  return estado.Sabe(fila.habilidad) && estado.*fila.balas;
}

Orden VigilaZonaSenalada(const EventoEnVisor& e, const Bicho& actor) {
  return (actor.tipo == TipoBicho::CHUSMA || ConArmaEnMano(*actor.personaje)) &&
                 EnSuEscenarioDeTiro(e.info, actor) && SabeHacer(actor, VerboOrden::VIGILA_ZONA)
             ? Orden{VerboOrden::VIGILA_ZONA, false, 0, operandos::Punto{e.info.lugar}}
             : Orden();
}

PosicionMundo SitioALaVista(const InfoPuntero& info) {
  constexpr float kAlPie = 6, kLejos = 1000;
  const auto& [punto, sector] = info.lugar;
  PosicionMundo sitio = info.lugar;
  for (const Bicho* const cosa : mundo->Conjunto(ESQU)) {
    if (!sector || !cosa->forma || cosa->tipoColision >= TipoColision::Peaton ||
        cosa->GetEscenario() != sector->escenario->indice)
      continue;
    const Colocacion donde{cosa->GetPosicion(), cosa->GetAngulo()};
    const float cima = donde.posicion.z + cosa->forma->altura;
    const Vector3 ante = info.proyeccion.DesproyectaAltura(info.enImagen, cima);
    if (!LineaCortaForma(punto, ante, *cosa->forma, donde)) continue;
    const Punto2 haciaElVisor = mates::Unitario(EnPlanta(ante - punto));
    const Punto2 delante = EnPlanta(punto) + haciaElVisor * kLejos;
    const CrucesForma cruces = SegmentoCruzaForma(delante, haciaElVisor * -kLejos, *cosa->forma, donde);
    if (cruces.cuantos == 0) continue;
    const float cara = cruces.cuantos == 2 ? std::min(cruces.t[0], cruces.t[1]) : cruces.t[0];
    const Punto2 pie = delante - haciaElVisor * (kLejos * cara - kAlPie);
    const PosicionMundo suyo = lugares::En(sector->escenario, lugares::AAltura(pie, donde.posicion.z));
    if (suyo.sector && suyo.sector->Es(Sector::kTransitable) && !suyo.sector->EsAgua() &&
        ProductoEscalar(haciaElVisor, pie - EnPlanta(sitio.punto)) > 0)
      sitio = lugares::EnSuelo(*suyo.sector, pie);
  }
  return sitio;
}

bool SobreAgua(const InfoPuntero& info) { return info.lugar.sector && info.lugar.sector->EsAgua(); }

bool SobreAutotransfer(const InfoPuntero& info) {
  return info.lugar.sector && info.lugar.sector->Es(Sector::kAutotransferPeatones);
}

bool Nadaria(const InfoPuntero& info, const Bicho& actor) {
  return SobreAgua(info) && actor.personaje->capacidades & EstadoPersonaje::kNada;
}

Orden SalDelEscondite(const Bicho& actor, const PosicionMundo& hacia) {
  const Bicho* const escondite = actor.personaje->escondite;
  const Sector* const suyo = escondite ? escondite->GetSector() : nullptr;
  if (!suyo || !hacia.sector || suyo->escenario != hacia.sector->escenario)
    return Simple(VerboOrden::SAL_DEL_ESCONDITE);
  const Angulo rumbo = geometria::Rumbo(EnPlanta(hacia.punto - escondite->GetPosicion()));
  return {VerboOrden::SAL_DEL_ESCONDITE_CON_ANGULO, false, 0, operandos::Entero{static_cast<int32_t>(rumbo)}};
}

Orden DejaPuesto(const Bicho& actor, const PosicionMundo& hacia) {
  using enum VerboOrden;
  const uint32_t accion = actor.personaje->accion;
  if (EstaApostado(actor)) return Simple(DESAPOSTATE);
  if (accion & EstadoPersonaje::kApuntaPorTransfer) return Simple(DEJA_DE_APUNTAR_POR_TRANSFER);
  if (accion & EstadoPersonaje::kAsomado) return Simple(DEJA_DE_ASOMARTE);
  if (actor.estadoFisico == EstadoFisico::PasandoCanalon) return Simple(DEJA_CANALON);
  if (accion & EstadoPersonaje::kEscondido) return SalDelEscondite(actor, hacia);
  return accion & EstadoPersonaje::kEnHoyo ? Simple(SAL_DEL_HOYO) : Orden();
}
