// Groups of creatures who tell each other what they see: whoever sees nobody is given somebody to shoot at.
#pragma once

#include <cstdint>
#include <vector>

#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Bicho/TipoBicho.h"

// A creature is in one group at most, until it leaves that or the world.
class VistaCompartida {
 public:
  // The group is made when it is missing. Only one with a weapon that shoots is given targets, within reach.
  void AnadirMiembro(int32_t grupo, Bicho& bicho, TipoBicho arma, float alcance);
  void QuitarMiembro(const Bicho& bicho);

  // Called each tick for everybody whom a member sees itself; the member gives up the one it was given. False
  // for anybody who is no member.
  bool CompartirAvistamiento(Bicho& bicho, const ReferenciaPosicionBicho& visto);
  const ReferenciaPosicionBicho* ObjetivoCompartido(const Bicho& bicho) const;  // null without one

  void Prepara();     // before the entities' tick: drops what nobody has reported again
  void Actualizar();  // after it: hands out the rest
  void Serializa(FlujoMemoria& flujo);

 private:
  struct MiembroVista {
    int32_t grupo = 0;
    Ref<Bicho> bicho;
    TipoBicho arma = TipoBicho::NULO;
    float alcance = 0;
    ReferenciaPosicionBicho objetivo = {};
    bool haVisto = false;  // it has seen somebody in this tick
  };
  struct AvistamientoCompartido {
    int32_t grupo = 0;
    ReferenciaPosicionBicho objetivo;
    std::vector<Ref<Bicho>> testigos = {};
    bool vigente = false;  // reported in this tick
  };

  static float DistanciaSiPuedeRecibir(const AvistamientoCompartido& visto, const MiembroVista& miembro);
  void Reparte(MiembroVista& miembro);

  std::vector<MiembroVista> miembros;
  std::vector<AvistamientoCompartido> avistamientos;
};
