#include "Gente/Acciones/AccionesDecorado.h"

#include <utility>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/ListasNotacion.h"
#include "Cosas/Decorado/ComporInterruptor.h"
#include "Cosas/Decorado/Enseres.h"
#include "Cosas/Escondites/Jaulas.h"
#include "Cosas/Transportes/ComporZeroMovil.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Avisos/Drama.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/DatosPuerta.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Bicho/NombresEvento.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr FilaActuar::Gestos kGestosDeMano =
    FilaActuar::De(ANIM_USAR_INTERRUPTOR, ANIM_USAR_INTERRUPTOR_EN_TIERRA);

constexpr FilaActuar kAbrirPuertaInterior{
    .accion = {.id = IdAccion::AbrirPuertaInterior, .clasesUsables = kUsoPuertaSector},
    .gestos = FilaActuar::De(ANIM_ABRIR_PUERTA, ANIM_USAR_INTERRUPTOR_EN_TIERRA)};
constexpr FilaActuar kForzarCerradura{
    .accion = {.id = IdAccion::ForzarCerradura, .clasesUsables = kUsoCerradura},
    .gestos = FilaActuar::De(ANIM_FORZAR),
    .antes = ANIM_FORZAR_AGACHARSE,
    .despues = ANIM_FORZAR_LEVANTARSE};
constexpr FilaActuar kDerribarPuerta{
    .accion = {.id = IdAccion::DerribarPuerta, .capacidades = EstadoPersonaje::kDerribaPuertas},
    .gestos = FilaActuar::De(ANIM_GOLPEAR_PUERTA)};
constexpr FilaActuar kAbrirConLlave{.accion = {IdAccion::AbrirPuertaConLlave},
                                    .gestos = FilaActuar::De(ANIM_ABRIR_CON_LLAVE),
                                    .efecto = CodigoMensaje::QUITA_CANDADO};
constexpr FilaActuar kUsarTenazas{
    .accion = {.id = IdAccion::UsarTenazas, .clasesUsables = kUsoAlambrada},
    .gestos = FilaActuar::De(ANIM_CORTAR_ALAMBRADA, ANIM_CORTAR_ALAMBRADA_EN_TIERRA),
    .alEmpezar = CodigoMensaje::TOCA_VALLA,
    .efecto = CodigoMensaje::ACTUA_SOBRE};
constexpr FilaActuar kUsarInterruptor{
    .accion = {.id = IdAccion::UsarInterruptor, .clasesUsables = kUsoInterruptor},
    .gestos = kGestosDeMano,
    .efecto = CodigoMensaje::ACTUA_SOBRE};
constexpr FilaActuar kActuarSobre{
    .accion = {IdAccion::ActuarSobre}, .gestos = kGestosDeMano, .efecto = CodigoMensaje::ACTUA_SOBRE};

bool QuitaCandado(const Bicho& puerta, const Bicho& quien) {
  const auto* datos = puerta.Datos<DatosPuertaSector>();
  return datos && datos->candada && quien.personaje->Sabe(Habilidad::Llave);
}

bool SoloEsperaUnToque(const Bicho& bicho) {
  const DatosEscala* escala = bicho.Datos<DatosEscala>();
  const Comportamiento* compor = bicho.GetComportamiento();
  return bicho.tipo == TipoBicho::BOMBA_RETARDO || bicho.tipo == TipoBicho::NOTIFICADOR_IMPACTO ||
         bicho.tipo == TipoBicho::JAULA_BAMBU_ACUATICA || (escala && escala->automatica) ||
         dynamic_cast<const ComporCarcelBambu*>(compor) || dynamic_cast<const ComporLanzaEvento*>(compor);
}

// A cage doesn't open while it hangs, nor when nobody is in it.
bool HaceAlgo(const Bicho& bicho) {
  const auto* colgante = dynamic_cast<const ComporCarcelBambu*>(bicho.GetComportamiento());
  return colgante ? colgante->SePuedeAbrir()
                  : bicho.tipo != TipoBicho::JAULA_BAMBU_ACUATICA || bicho.NumObjetosLlevados() > 0;
}

}  // namespace

// --- Doors ---

AUUsarTransfer::AUUsarTransfer()
    : AccionFases({.id = IdAccion::UsarTransfer, .clasesUsables = kUsoPuerta | kUsoVentana}) {}

void AUUsarTransfer::Empieza() {
  EntraSi(Objetivo() && compor->UsarTransfer(*Objetivo(), orden.modificador), Fase::Yendo);
}

void AUUsarTransfer::Actualizar() {
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) Acaba();
}

AUAbrirPuertaInterior::AUAbrirPuertaInterior() : AccionActuar(kAbrirPuertaInterior) {}

// A padlock takes as long as with the key in hand.
IdAnimacion AUAbrirPuertaInterior::Gesto(const Bicho& objetivo) const {
  const bool conLlave = QuitaCandado(objetivo, Actor()) && Actor().TieneAnimacion(ANIM_ABRIR_CON_LLAVE);
  return conLlave ? ANIM_ABRIR_CON_LLAVE : AccionActuar::Gesto(objetivo);
}

void AUAbrirPuertaInterior::HazEfecto(Bicho& objetivo) { AbreOCierraPuerta(objetivo, Actor()); }

void AbreOCierraPuerta(Bicho& puerta, Bicho& quien) {
  const DatosPuertaSector* datos = puerta.Datos<DatosPuertaSector>();
  if (!datos) return;
  if (QuitaCandado(puerta, quien)) puerta.Mensaje(CodigoMensaje::QUITA_CANDADO, quien);
  puerta.Mensaje(datos->abierta ? CodigoMensaje::CIERRA_PUERTA : CodigoMensaje::ABRE_PUERTA, quien);
}

AUDerribarPuerta::AUDerribarPuerta() : AccionActuar(kDerribarPuerta) {}

// Esperando: the door knows what he is up to, and tells his legs; they burst it where the run ends.
void AUDerribarPuerta::Actualizar() {
  constexpr int32_t kPaciencia = 100;
  MotorPeaton* piernas = PeatonDe(Actor());
  Bicho* puerta = Objetivo();
  const auto* datos = puerta ? puerta->Datos<DatosPuerta>() : nullptr;
  if (!datos || !piernas) return AccionActuar::Actualizar();
  if (fase == Fase::Saliendo && !compor->GetAnimacion().EnMarcha()) {
    compor->PararAnimacion();
    Actor().AsociaPuerta(*puerta, kParaDerribar);
    Entra(Fase::Esperando);
  } else if (fase != Fase::Esperando) {
    AccionActuar::Actualizar();
  } else if (++ticks > kPaciencia || (datos->derribada && piernas->GetEstado() != EstadoMotor::EnMarcha)) {
    Deshace();
    Acaba();
  } else if (piernas->DerribandoPuerta() && piernas->GetEstado() != EstadoMotor::EnMarcha) {
    constexpr float kCarrerilla = 6;
    const Punto2 hoja =
        geometria::PuntoADistancia(EnPlanta(Actor().GetPosicion()), -kCarrerilla, puerta->GetAngulo());
    piernas->AndaAPunto({hoja.x, hoja.y, Actor().GetPosicion().z}, compor->VelocidadPostura(true),
                        MotorPeaton::kCorriendo | MotorPeaton::kSinEsquivar);
  }
}

void AUDerribarPuerta::Deshace() {
  if (fase == Fase::Esperando) Actor().DesasociaPuerta();
  AccionActuar::Deshace();
}

// --- Locks and wire ---

AUForzarCerradura::AUForzarCerradura()
    : AccionConObjeto(kForzarCerradura, TipoBicho::GANZUA, Habilidad::Ganzua) {}

void AUForzarCerradura::HazEfecto(Bicho& objetivo) {
  const DatosPuertaSector* puerta = objetivo.Datos<DatosPuertaSector>();
  if (puerta && !puerta->forzable) return;
  objetivo.Mensaje(
      orden.verbo == VerboOrden::FUERZA_CAJA ? CodigoMensaje::FUERZA_CAJA : CodigoMensaje::FUERZA_CERRADURA,
      Actor());
}

AUAbrirPuertaConLlave::AUAbrirPuertaConLlave()
    : AccionConObjeto(kAbrirConLlave, TipoBicho::LLAVE, Habilidad::Llave) {}

AUUsarTenazas::AUUsarTenazas() : AccionConObjeto(kUsarTenazas, TipoBicho::TENAZAS, Habilidad::Tenazas) {}

void AUUsarTenazas::HazEfecto(Bicho& objetivo) {
  AccionConObjeto::HazEfecto(objetivo);
  const auto* alambre = objetivo.Datos<DatosAlambrada>();
  const bool entera = alambre && !alambre->rota;  // there was current in it
  if (objetivo.tipo != kTipoTimonZeroSaboteable && !entera) LanzaEvento(kEventoVallaCortada);
}

// --- Switches ---

AUUsarInterruptor::AUUsarInterruptor() : AccionActuar(kUsarInterruptor) {}

bool AUUsarInterruptor::Preparar(const ElementoNotacion& definicion) {
  interruptores = 0;
  const ElementoNotacion* lista = definicion.GetHijo("INTERRUPTORES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    interruptores |= ComporInterruptor::TipoPorNombre(lista->GetHijoPorIndice(i)->ComoTexto());
  return AccionActuar::Preparar(definicion);
}

// To one that is out of reach he goes as near as he gets, so that it shows what is in the way.
void AUUsarInterruptor::Empieza() {
  AccionActuar::Empieza();
  if (EstaEnCurso() || !Objetivo()) return;
  const Orden ve{VerboOrden::VETE_A_PUNTO, orden.modificador, orden.jugador,
                 operandos::Punto{Objetivo()->GetLugar()}};
  Actor().Mensaje(CodigoMensaje::ORDEN, ve);
}

void EnsenaQueMueve(const Bicho& interruptor, Bicho& quien) {
  const auto* datos = interruptor.Datos<DatosInterruptor>();
  if (!datos) return;
  const DatosInterruptor::Camara& c = datos->camara;
  AnunciaDrama(quien, {c.lugar, c.giro, c.inclinacion, c.zoom},
               c.visualizacionLarga ? kDramaLargo : kDramaCorto);
}

void AUUsarInterruptor::Serializa(FlujoMemoria& flujo) {
  AccionActuar::Serializa(flujo);
  flujo.Campo(interruptores);
}

void AUUsarInterruptor::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionActuar::ActualizaEstadoDueno(estado);
  estado.interruptores |= interruptores;
}

// --- Everything else ---

AUActuarSobre::AUActuarSobre() : AccionActuar(kActuarSobre) {}

bool AUActuarSobre::Preparar(const ElementoNotacion& definicion) {
  actuables.Lee(definicion);
  return AccionActuar::Preparar(definicion);
}

void AUActuarSobre::Serializa(FlujoMemoria& flujo) {
  AccionActuar::Serializa(flujo);
  actuables.Serializa(flujo);
}

void AUActuarSobre::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  estado.actuables = actuables.GetLista();
}

void Actuables::Lee(const ElementoNotacion& definicion) {
  nombres.clear();
  for (const ElementoNotacion& nombre : Elementos(definicion.GetHijo("ACTUABLES")))
    nombres.push_back(nombre.ComoNombre32());
}

void Actuables::IniciarEnMundo() {
  for (const Nombre32& nombre : std::exchange(nombres, {})) {
    mundo->AvisaSiFaltaBicho("ACTUABLES", nombre);
    if (Bicho* bicho = mundo->BuscaBichoPorToken(nombre)) lista.emplace_back(bicho);
  }
  if (!lista.empty()) return;
  for (Bicho* bicho : mundo->Bichos())
    if (SoloEsperaUnToque(*bicho)) lista.emplace_back(bicho);
}

void Actuables::Serializa(FlujoMemoria& flujo) { lugares::Serializa(flujo, lista); }

std::vector<Ref<Bicho>> Actuables::GetLista() const {
  std::vector<Ref<Bicho>> ahora = lista;
  std::erase_if(ahora, [](const Ref<Bicho>& bicho) { return bicho && !HaceAlgo(*bicho); });
  return ahora;
}
