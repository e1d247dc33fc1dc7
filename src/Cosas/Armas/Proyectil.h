// The arrival of one bullet at a point: a tick after it was fired it hits whoever is there.
#pragma once

#include <optional>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Impacto.h"

class DummyBicho;
class FlujoMemoria;

class Proyectil {
 public:
  static constexpr float kRadio = 10, kAltura = 15;

  Proyectil() = default;  // to be loaded
  Proyectil(Bicho& tirador, const PosicionMundo& lugar, const Impacto& impacto);

  bool Actualiza();  // once a tick, by the world; false when it is over
  // Whether the sides of shooter and victim allow the bullet to hit.
  bool PuedeImpactar(const Bicho& victima) const;
  void Serializa(FlujoMemoria& flujo);

 private:
  bool Alcanza(const Bicho& victima) const;

  Ref<Bicho> tirador;
  Bando bando = Bando::Neutral;
  PosicionMundo lugar;
  Impacto impacto{TipoImpacto::Pistola};
  bool remoto = false;  // it left through a window, into another scenario
  bool llegado = false;
};

// The double through which he fires at that place; null when he is in its scenario himself.
const DummyBicho* DobleQueDispara(const Bicho& tirador, const PosicionMundo& blanco);

// Shows the dust that it raises, and unless it is a blank hands it to the world. Nothing outside the ground.
void LanzaProyectil(Bicho& tirador, const PosicionMundo& lugar, const Impacto& impacto,
                    bool sinImpacto = false);
void MuestraImpactoBala(const PosicionMundo& lugar);
