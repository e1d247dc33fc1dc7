#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"

#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Mundo/Bicho/Bicho.h"

void TemporizadorEventoAnimacion::Lanzar(IdAnimacion id) {
  animacion = id;
  sonidoPendiente = TipoRuido::Ninguno;
  estado = EstadoAnimacion::Acabada;
  if (!bicho->TieneAnimacion(id)) return;
  bicho->PideAnimLibre(id);
  framesRestantes = GetNumFrames();
  estado = EstadoAnimacion::EnMarcha;
}

void TemporizadorEventoAnimacion::LanzarConSonido(IdAnimacion id, TipoRuido sonido, float volumen) {
  Lanzar(id);
  sonidoPendiente = sonido;
  volumenSonido = volumen;
  if (!TieneEvento()) DisparaSonido();
}

void TemporizadorEventoAnimacion::DisparaSonido() {
  EmiteRuidoYSonido(std::exchange(sonidoPendiente, TipoRuido::Ninguno), bicho->GetLugar(), bicho,
                    volumenSonido);
}

void TemporizadorEventoAnimacion::Parar() {
  bicho->QuitaAnimLibre();
  estado = EstadoAnimacion::Parada;
}

void TemporizadorEventoAnimacion::Suelta() {
  if (animacion != kSinAnimacion && estado != EstadoAnimacion::Parada) Parar();
}

void TemporizadorEventoAnimacion::Actualizar() {
  if (EnMarcha() && sonidoPendiente != TipoRuido::Ninguno && EsFrameEvento()) DisparaSonido();
  if (EnMarcha() && framesRestantes-- <= 0) estado = EstadoAnimacion::Acabada;
}

int32_t TemporizadorEventoAnimacion::GetNumFrames() const { return bicho->NumFramesAnim(animacion); }

int32_t TemporizadorEventoAnimacion::FrameDeEvento(std::string_view evento) const {
  return bicho->TieneAnimacion(animacion) ? bicho->GetDatoRepresentacion(animacion, evento) : -1;
}

bool TemporizadorEventoAnimacion::EsFrameEvento(std::string_view evento) const {
  const int32_t frame = FrameDeEvento(evento);
  return frame >= 0 && EsFrame(frame);
}

void TemporizadorEventoAnimacion::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(animacion, framesRestantes, sonidoPendiente, volumenSonido);
  SerializaIndice(flujo, estado, EstadoAnimacion::Parada, "a state of an animation");
  if (framesRestantes < -1 || (animacion != kSinAnimacion && !EsAnimacion(animacion)))
    flujo.Falla("an animation that there isn't");
}
