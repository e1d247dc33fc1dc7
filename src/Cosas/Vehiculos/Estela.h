// The foam that a boat's hull, or a tank's tracks, churn up in the water.
#pragma once

#include <memory>
#include <vector>

#include "Cuerpo/Animadores/EfectoParticulas.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

// The foam is only seen. Whoever waits for it to settle gets an answer that is counted in ticks, and saved.
class Estela {
 public:
  enum class De { Cadenas, LanchaMotora, Patrullera, Barcaza, Zodiac };
  explicit Estela(De c) : clase(c) {}

  void Lee(const ElementoNotacion& vehiculo);
  void Serializa(FlujoMemoria& flujo);
  void Actualiza(const Bicho& vehiculo);  // once a tick
  void Quita() { efecto.reset(); }
  bool EnCalma() const { return ticksEspuma <= 0; }

 private:
  struct Fuente {
    Vector3 avanzando, retrocediendo;  // in the vehicle's frame
    bool izquierda = false;
  };

  bool ConDosJuegos() const { return clase <= De::LanchaMotora; }  // of points, one for each way
  void Crea();

  const De clase;
  std::vector<Fuente> fuentes;
  std::unique_ptr<EfectoParticulas> efecto;
  int32_t escenario = -1, ticksEspuma = 0;
  bool atras = false;
};
