// Of the soldiers who perceive the same thing in the same tick, only the nearest react.
#pragma once

#include <cstdint>
#include <vector>

#include "Mundo/Bicho/ReferenciaPosicionBicho.h"

// What was perceived. Two are the same by tick and type, and for the types 1 and 2 by their creature.
struct ClaveReaccion {
  int32_t tipo = 0;
  PosicionMundo lugar;
  int32_t tick = 0;
  int32_t valor = 0;
  ReferenciaPosicionBicho objetivo;
};

enum class Veredicto : int32_t { Pendiente, Reacciona, Cede };

class RepartoReacciones {
 public:
  // A soldier's place in a turn, which he keeps, and saves, until he gives it up.
  struct Plaza {
    int32_t turno = -1, entrada = -1;
  };

  Plaza Registra(Bicho& soldado, const ClaveReaccion& clave, int32_t cuantosReaccionan);
  // Decided once everybody has had his tick. For a place that nobody holds, Cede.
  Veredicto Consulta(Plaza plaza) const;
  void Baja(Plaza plaza);

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  struct ParticipanteReaccion {
    Ref<Bicho> soldado;  // null: free
    Veredicto veredicto = Veredicto::Pendiente;
  };
  struct TurnoReaccion {
    bool Libre() const;
    void Reparte();

    ClaveReaccion clave;
    int32_t cupo = 0;
    std::vector<ParticipanteReaccion> participantes;
  };
  bool Ocupada(Plaza plaza) const;

  std::vector<TurnoReaccion> turnos;
};
