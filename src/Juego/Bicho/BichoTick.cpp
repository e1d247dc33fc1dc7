// What a loaded entity does over time.
#include <utility>

#include "Juego/Animadores/Animador.h"
#include "Juego/Animadores/SpriteEscena.h"
#include "Juego/Armas/ObjetosLlevados.h"
#include "Juego/Bicho/Accion.h"
#include "Juego/Bicho/Bicho.h"
#include "Juego/Bicho/Comportamiento.h"
#include "Juego/Bicho/DummyBicho.h"
#include "Juego/Bicho/Motor.h"
#include "Juego/Bicho/Oido.h"
#include "Juego/Bicho/Olfato.h"
#include "Juego/Bicho/Vista.h"
#include "Juego/Habitaculos/UsaHabitaculo.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Sentidos/PercepcionMundo.h"
#include "Juego/Suelo/Escenario.h"

// The motor and animator start first, so the behaviour and the actions begin with movement,
// animation and visibility already set up.
void Bicho::IniciaEnMundo() {
  if (motor) motor->IniciaEnMundo();
  if (usaHabitaculo) usaHabitaculo->IniciarEnMundo();
  if (habitaculo) habitaculo->IniciaEnMundo();
  if (animador) {
    animador->IniciaEnMundo();
    animador->CompruebaEscenario(lugar.sector);
  }
  if (animador || sprite || siluetaBitmap) mundo->AnadeIniciado(*this);
  ActualizaVisibilidad();
  if (comportamiento) comportamiento->IniciarEnMundo();
  for (auto& accion : acciones) accion->IniciarEnMundo();
  ActualizaZonaSeleccion();
}

// Runs the restore step of the parts that exist; unlike IniciaEnMundo, it leaves habitaculo and
// the actions out.
void Bicho::RestauraTrasCarga() {
  if (motor) motor->RestauraTrasCarga();
  if (usaHabitaculo) usaHabitaculo->RestaurarTrasCarga();
  if (animador) animador->RestauraTrasCarga();
  if (dummy) dummy->RestauraTrasCarga();
  if (comportamiento) comportamiento->RestaurarTrasCarga();
}

// One tick: pending move, motor, senses and behaviour come before what is drawn, so picture and
// light use the place reached this tick. A frozen entity runs only its behaviour.
void Bicho::Actualiza() {
  // Read once, so a behaviour that changes the flag takes effect from the next tick.
  const bool congelado = estado & kCongelado;
  if (!congelado) {
    // Taking the pending placement empties it, so it is applied once; while the entity is frozen
    // it stays waiting.
    if (const auto nuevo = std::exchange(pendiente, {})) {
      angulo = nuevo->angulo;
      Coloca(nuevo->lugar.sector ? nuevo->lugar.sector->escenario->indice : escenario, nuevo->lugar);
    }
    if (motor) motor->Actualiza();
    if (vista) vista->Actualizar();
    if (oido) oido->Actualizar();
    if (olfato) olfato->Actualizar();
    if (habitaculo) habitaculo->Actualiza();
  }
  if (comportamiento) comportamiento->Actualizar();
  if (congelado) return;

  if (animador) {
    const bool sueloOscuro = lugar.sector && lugar.sector->Es(Sector::kSombra | Sector::kFueraMapa);
    // The motor's answer wins; without a motor the sector's flags decide, and no sector counts as
    // not dark.
    animador->SetSombraApagada(motor ? motor->EnSombra() : sueloOscuro);
    animador->ActualizaGrafico(lugar.punto, angulo);
  }
  ActualizaLuz();
  if (sprite) sprite->Avanza();
  for (auto& accion : acciones) accion->Actualizar();
  ActualizaZonaSeleccion();
  for (ObjetosLlevados* lista : {objetosLlevados.get(), remolque.get()})
    if (lista) lista->Actualiza();

  // A kVistoEsteTick set by now turns into kVisto and is cleared; without it both bits end up off.
  // A frozen entity has returned earlier and keeps both.
  estado = (estado & ~(kVisto | kVistoEsteTick)) | (estado & kVistoEsteTick ? kVisto : 0u);
}

// By day it returns at once and leaves kIluminado as it was.
void Bicho::ActualizaLuz() {
  if (!LucesMundo::EsNocturno()) return;
  const InfoLuz luz = mundo->Percepcion().luces.ZonaLuz(lugar.punto, escenario);
  estado = luz.iluminado ? estado | kIluminado : estado & ~kIluminado;
  if (luz.iluminado && luz.luz) luz.luz->Anota(*this, false);
  luz.Viste(animador.get(), sprite.get());
}

// Returns false and moves nothing while the entity is invisible.
bool Bicho::ActualizaVisibilidad() {
  if (!EsVisible()) return false;
  if (animador) animador->ColocaModelo(lugar.punto, angulo);
  for (SpriteEscena* plano : {sprite.get(), siluetaBitmap.get()})
    if (plano) plano->PonPosicionYAngulo(lugar.punto, angulo);
  return true;
}
