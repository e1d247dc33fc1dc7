// Something that creatures can hear. It has nothing to do with what comes out of the loudspeakers.
#pragma once

#include <cstdint>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/TipoRuido.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;

// What a noise means to whoever hears it. The numbers are fixed data.
enum class CategoriaRuido : int32_t {
  Ninguna = 0,
  Disparo = 1,
  ArmaPesada = 2,
  Fogueo = 3,
  Sospechoso = 4,  // steps, splashes, something that falls
  Alarma = 5,
  Senuelo = 6,
  VozMuerte = 7,
  Explosion = 8,
  Rebote = 9,
  Alto = 11,
  CaidaCuerpo = 12,
  Ladrido = 13,
  GolpesPared = 14,  // somebody knocks on it
  Chusma = 15,
  PasosPerro = 16,  // of the squad's dog
};

struct EventoRuido : Referible {
  static constexpr int32_t kContinuo = -1;
  static constexpr float kRadio2Global = 1e8f;

  bool EsGlobal() const { return radio2 == kRadio2Global; }  // heard all over its scenario
  int32_t GetEscenario() const;                              // -1 outside the ground

  int32_t id = 0;                       // counts from the mission's start
  TipoRuido tipo = TipoRuido::Ninguno;  // which it is for one made from a category and a radius
  CategoriaRuido categoria = CategoriaRuido::Ninguna;
  float radio = 0, radio2 = 0;
  PosicionMundo lugar;   // whoever keeps a noise going moves it along
  int32_t duracion = 1;  // ticks left, or kContinuo
  bool terminado = false;
  Ref<Bicho> emisor;     // doesn't hear it; may be null
  bool visible = false;  // is drawn as a ring
  int32_t cuentaFinal = 0;
};

// A reference to a noise, in a saved game. A noise that is gone reads as null.
void SerializaRef(FlujoMemoria& flujo, Ref<EventoRuido>& ruido);
