// What a loaded entity does over time.
#include <utility>

#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Sentidos/PercepcionMundo.h"
#include "Mundo/Bicho/Accion.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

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

void Bicho::RestauraTrasCarga() {
  if (motor) motor->RestauraTrasCarga();
  if (usaHabitaculo) usaHabitaculo->RestaurarTrasCarga();
  if (animador) animador->RestauraTrasCarga();
  if (dummy) dummy->RestauraTrasCarga();
  if (comportamiento) comportamiento->RestaurarTrasCarga();
}

void Bicho::Actualiza() {
  const bool congelado = estado & kCongelado;
  if (!congelado) {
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
    animador->SetSombraApagada(motor ? motor->EnSombra() : sueloOscuro);
    animador->ActualizaGrafico(lugar.punto, angulo);
  }
  ActualizaLuz();
  if (sprite) sprite->Avanza();
  for (auto& accion : acciones) accion->Actualizar();
  ActualizaZonaSeleccion();
  for (ObjetosLlevados* lista : {objetosLlevados.get(), remolque.get()})
    if (lista) lista->Actualiza();

  estado = (estado & ~(kVisto | kVistoEsteTick)) | (estado & kVistoEsteTick ? kVisto : 0u);
}

void Bicho::ActualizaLuz() {
  if (!LucesMundo::EsNocturno()) return;
  const InfoLuz luz = mundo->Percepcion().luces.ZonaLuz(lugar.punto, escenario);
  estado = luz.iluminado ? estado | kIluminado : estado & ~kIluminado;
  if (luz.iluminado && luz.luz) luz.luz->Anota(*this, false);
  luz.Viste(animador.get(), sprite.get());
}

bool Bicho::ActualizaVisibilidad() {
  if (!EsVisible()) return false;
  if (animador) animador->ColocaModelo(lugar.punto, angulo);
  for (SpriteEscena* plano : {sprite.get(), siluetaBitmap.get()})
    if (plano) plano->PonPosicionYAngulo(lugar.punto, angulo);
  return true;
}
