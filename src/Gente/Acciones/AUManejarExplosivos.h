// Lays bombs and mines, sets off the bombs that it has laid, and disarms anybody's.
#pragma once

#include <vector>

#include "Gente/Acciones/AccionActuar.h"

class AUManejarExplosivos final : public AccionActuar {
 public:
  AUManejarExplosivos();

  void Serializa(FlujoMemoria& flujo) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  // Whoever is to lay a charge does that first. Nobody is to stay beside a bomb because he was told too early
  // what to get away in.
  bool HaceEsperar(VerboOrden verbo) const override {
    return (fase == Fase::Actuando || (fase == Fase::Yendo && Punto())) && SeSenala(verbo);
  }

  // The bombs that wait to be set off, in the order in which they were laid: ACTIVA_BOMBA_1 is for the first.
  std::vector<Bicho*> BombasPuestas() const;

 private:
  void Empieza() override;
  void Deshace() override;
  bool Detona(VerboOrden verbo) const;
  bool VeAlPunto();
  void VeAPoner();
  void Pon();

  std::vector<Ref<Bicho>> puestas;
};
