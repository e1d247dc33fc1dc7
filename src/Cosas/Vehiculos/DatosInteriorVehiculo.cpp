#include "Cosas/Vehiculos/DatosInteriorVehiculo.h"

#include <algorithm>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Mundo.h"

void Ademan::Empieza(Bicho& bicho, const Bicho& cosa) {
  quien = &bicho;
  chocaba = bicho.categorias & CHOC;
  girando = true;
  mundo->DesregistraBicho(bicho, CHOC);
  if (bicho.motor)
    bicho.motor->GiraHaciaAngulo(geometria::Rumbo(EnPlanta(cosa.GetPosicion() - bicho.GetPosicion())));
}

Bicho* Ademan::Quien() const {
  return quien && !(quien->estado & Bicho::kFueraDeJuego) ? quien.Get() : nullptr;
}

bool Ademan::Encarado() {
  girando = quien->motor && quien->motor->GetEstado() == EstadoMotor::EnMarcha;
  return !girando;
}

void Ademan::Anima(IdAnimacion id) {
  ticks = quien->TieneAnimacion(id) ? quien->NumFramesAnim(id) : 0;
  if (ticks > 0) quien->PideAnimLibre(id);
}

bool Ademan::Acabado() { return ticks <= 1 || --ticks == 0; }

void Ademan::Suelta() {
  if (Quien()) {
    quien->QuitaAnimLibre();
    if (chocaba) mundo->RegistraBicho(*quien, CHOC);
  }
  *this = {};
}

void Ademan::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, quien);
  flujo.Campos(chocaba, girando, ticks);
}

void TapaTanque::Empieza(const Bicho& quien, IdAnimacion animacion) {
  const auto marca = [&](std::string_view nombre, int32_t anterior) {
    const int32_t frame = quien.animador ? quien.animador->FrameMarca(animacion, nombre) : -1;
    return frame > anterior && frame < kTopeTicks ? frame : anterior + 1;
  };
  tick = 0;
  abierta = marca("ABRIENDO_TAPA_TANQUE", 0);
  cierra = marca("TAPA_TANQUE_ABIERTA", abierta);
  cerrada = marca("CERRANDO_TAPA_TANQUE", cierra);
}

float TapaTanque::Avanza() {
  if (tick >= cerrada) return 0;
  return -CurvaTapa(++tick, {0, abierta, cierra, cerrada});
}

void TapaTanque::Serializa(FlujoMemoria& flujo) {
  for (int32_t* frame : {&tick, &abierta, &cierra, &cerrada})
    SerializaIndice(flujo, *frame, 2 * kTopeTicks, "a moment of a hatch's lid");
}

void Traslada(Bicho& bicho, const PosicionMundo& lugar, Angulo rumbo) {
  if (!bicho.MueveA(lugar, rumbo)) bicho.MueveA(lugar, rumbo, false);
}
