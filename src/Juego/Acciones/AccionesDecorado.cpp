/*
 * Defines the scenery actions as rows of data plus the few steps a row can't express. Most inherit
 * the walk, turn and gesture from AccionActuar and override HazEfecto, which runs once the gesture
 * reaches its effect. Passing through a door or window has its own short cycle instead. The switch
 * and touch actions also read a list in Preparar and publish what can be used through
 * ActualizaEstadoDueno.
 */
#include "Juego/Acciones/AccionesDecorado.h"

#include <utility>

#include "Juego/Bicho/DatosEscala.h"
#include "Juego/Bicho/DatosPuertaSector.h"
#include "Juego/Decorado/ComporInterruptor.h"
#include "Juego/Decorado/Lugares.h"
#include "Juego/Equipo/ComporUsuario.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Visores/Drama.h"
#include "utils/ElementoNotacion.h"
#include "utils/FlujoMemoria.h"

namespace {

constexpr int kHabilidadTenazas = 20, kHabilidadGanzua = 30, kHabilidadLlave = 48;

constexpr FilaActuar::Gestos kGestosDeMano =
    FilaActuar::De(ANIM_USAR_INTERRUPTOR, ANIM_USAR_INTERRUPTOR_EN_TIERRA);

// No effect message is set here or in the lock-forcing row: their HazEfecto overrides choose one
// by the target's state or the order's verb, and don't call the base, so one added here wouldn't
// be sent.
constexpr FilaActuar kAbrirPuertaInterior{
    .accion = {.id = IdAccion::AbrirPuertaInterior, .clasesUsables = kUsoPuertaSector},
    .gestos = FilaActuar::De(ANIM_ABRIR_PUERTA, ANIM_USAR_INTERRUPTOR_EN_TIERRA)};
constexpr FilaActuar kForzarCerradura{
    .accion = {.id = IdAccion::ForzarCerradura, .clasesUsables = kUsoCerradura},
    .gestos = FilaActuar::De(ANIM_FORZAR)};
constexpr FilaActuar kAbrirConLlave{.accion = {IdAccion::AbrirPuertaConLlave},
                                    .gestos = FilaActuar::De(ANIM_ABRIR_CON_LLAVE),
                                    .efecto = CodigoMensaje::QUITA_CANDADO};
// The fence hears twice: TOCA_VALLA when the gesture starts and ACTUA_SOBRE when it takes effect.
// Breaking off in between leaves only the first.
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

// Picks the default targets of AUActuarSobre. An entity qualifies by its type, or as a ladder if
// its data marks it automatic.
bool SoloEsperaUnToque(const Bicho& bicho) {
  const DatosEscala* escala = bicho.Datos<DatosEscala>();
  return bicho.tipo == TipoBicho::BOMBA_RETARDO || bicho.tipo == TipoBicho::NOTIFICADOR_IMPACTO ||
         (escala && escala->automatica);
}

}  // namespace

// --- Doors ---

AUUsarTransfer::AUUsarTransfer()
    : AccionFases({.id = IdAccion::UsarTransfer, .clasesUsables = kUsoPuerta | kUsoVentana}) {}

void AUUsarTransfer::Empieza() {
  EntraSi(Objetivo() && compor->UsarTransfer(*Objetivo(), orden.modificador), Fase::Yendo);
}

void AUUsarTransfer::Actualizar() {
  // Any state other than moving ends it, so arrival and a failed path are treated alike.
  if (compor->GetEstadoMovimiento() != EstadoMovimiento::EnMarcha) Acaba();
}

AUAbrirPuertaInterior::AUAbrirPuertaInterior() : AccionActuar(kAbrirPuertaInterior) {}

void AUAbrirPuertaInterior::HazEfecto(Bicho& objetivo) {
  const DatosPuertaSector* puerta = objetivo.Datos<DatosPuertaSector>();
  if (!puerta) return;
  // The padlock message has to precede the one that opens the door. Without the skill only the
  // second is sent, and the response is left to the door.
  if (puerta->candada && Actor().personaje->Sabe(kHabilidadLlave))
    objetivo.Mensaje(CodigoMensaje::QUITA_CANDADO, Actor());
  objetivo.Mensaje(puerta->abierta ? CodigoMensaje::CIERRA_PUERTA : CodigoMensaje::ABRE_PUERTA, Actor());
}

// --- Locks and wire ---

AUForzarCerradura::AUForzarCerradura()
    : AccionConObjeto(kForzarCerradura, TipoBicho::GANZUA, kHabilidadGanzua) {}

void AUForzarCerradura::HazEfecto(Bicho& objetivo) {
  const DatosPuertaSector* puerta = objetivo.Datos<DatosPuertaSector>();
  // Only door data can refuse. A target without it, such as a box, goes on to the message.
  if (puerta && !puerta->forzable) return;
  objetivo.Mensaje(
      orden.verbo == VerboOrden::FUERZA_CAJA ? CodigoMensaje::FUERZA_CAJA : CodigoMensaje::FUERZA_CERRADURA,
      Actor());
}

AUAbrirPuertaConLlave::AUAbrirPuertaConLlave()
    : AccionConObjeto(kAbrirConLlave, TipoBicho::LLAVE, kHabilidadLlave) {}

AUUsarTenazas::AUUsarTenazas() : AccionConObjeto(kUsarTenazas, TipoBicho::TENAZAS, kHabilidadTenazas) {}

void AUUsarTenazas::HazEfecto(Bicho& objetivo) {
  AccionConObjeto::HazEfecto(objetivo);
  // The event follows the message to the fence and is raised whatever the fence does with it.
  mundo->Reglas().LanzaEvento(Id4("FACT"));
}

// --- Switches ---

AUUsarInterruptor::AUUsarInterruptor() : AccionActuar(kUsarInterruptor) {}

bool AUUsarInterruptor::Preparar(const ElementoNotacion& definicion) {
  // Cleared first, so that preparing again doesn't keep kinds from an earlier definition. Without
  // a list it stays 0 and adds no switches.
  interruptores = 0;
  const ElementoNotacion* lista = definicion.GetHijo("INTERRUPTORES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    interruptores |= ComporInterruptor::TipoPorNombre(lista->GetHijoPorIndice(i)->ComoTexto());
  return AccionActuar::Preparar(definicion);
}

void AUUsarInterruptor::HazEfecto(Bicho& objetivo) {
  // The camera view is announced before the switch is worked. A target without switch data skips
  // it but still gets the message.
  if (const auto* datos = objetivo.Datos<DatosInterruptor>()) {
    const DatosInterruptor::Camara& c = datos->camara;
    AnunciaDrama(Actor(), {c.lugar, c.giro, c.inclinacion, c.zoom},
                 c.visualizacionLarga ? kDramaLargo : kDramaCorto);
  }
  AccionActuar::HazEfecto(objetivo);
}

void AUUsarInterruptor::Serializa(FlujoMemoria& flujo) {
  // The base comes first, and the order must stay the same, or saved games would be read back into
  // the wrong fields.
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
  // Only names are kept here; the entities are looked up when the world starts.
  nombres.clear();
  const ElementoNotacion* lista = definicion.GetHijo("ACTUABLES");
  for (int i = 0; lista && i < lista->NumHijos(); ++i)
    nombres.push_back(lista->GetHijoPorIndice(i)->ComoNombre32());
  return AccionActuar::Preparar(definicion);
}

void AUActuarSobre::IniciarEnMundo() {
  // Taking the names out means they are resolved once. A name with no entity is skipped.
  for (const Nombre32& nombre : std::exchange(nombres, {}))
    if (Bicho* bicho = mundo->BuscaBichoPorToken(nombre)) actuables.emplace_back(bicho);
  // One match is enough to rule out the defaults: of two names with one found, the list holds just
  // that one. If none is found, the search below fills it as though no list had been given.
  if (!actuables.empty()) return;
  for (Bicho* bicho : mundo->Bichos())
    if (SoloEsperaUnToque(*bicho)) actuables.emplace_back(bicho);
}

void AUActuarSobre::Serializa(FlujoMemoria& flujo) {
  AccionActuar::Serializa(flujo);
  // The resolved entities are saved rather than the names, which have been used up by then.
  lugares::Serializa(flujo, actuables);
}

// This replaces the owner's list, where the switch action merges its bits into what is there.
void AUActuarSobre::ActualizaEstadoDueno(EstadoPersonaje& estado) const { estado.actuables = actuables; }
