// What a dangerous noise sets off in the zones that the mission names: an event, and an alarm.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Mundo/Bicho/EventosMision.h"

class ElementoNotacion;
class FlujoMemoria;
class ReglasMision;
struct EventoRuido;

class ReaccionesRuido {
 public:
  explicit ReaccionesRuido(ReglasMision& r) : reglas(r) {}

  void Lee(const ElementoNotacion& lista);
  void Serializa(FlujoMemoria& flujo);
  void RuidoOido(const EventoRuido& ruido);

 private:
  enum class Tipo { SoloExplosiones, TodoPeligro, NoDisparos };
  struct Reaccion {
    int32_t escenario, zona, alarma;
    Tipo tipo;
    EventoMision evento;
  };

  static Tipo LeeTipo(std::string_view nombre);
  static bool Atiende(Tipo tipo, const EventoRuido& ruido);
  void DaAlarma(int32_t cual);

  ReglasMision& reglas;
  std::vector<Reaccion> reacciones;
  int32_t ultimaAlarma = -1;  // that is heard
};
