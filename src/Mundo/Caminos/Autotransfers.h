// Sectors that are doorways without a door: whoever enters one is at once somewhere else.
#pragma once

#include <vector>

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

struct Autotransfer {
  Sector* origen = nullptr;
  PosicionMundo destino;
  Angulo anguloOrigen = 0, anguloDestino = 0;
  bool peatones = true, vehiculos = false;
};

class Autotransfers {
 public:
  // Marks their sectors too. An entry whose scenarios or sectors aren't there is left out.
  void LeerAutotransfers(const ElementoNotacion& lista);
  void QuitaHacia(int32_t escenario);  // takes out all transfers that lead to that scenario
  void Serializa(FlujoMemoria& flujo);

  const Autotransfer* BuscaPorClave(const Sector* origen) const;  // null when that sector has no transfer
  // Whether both transfers take pedestrians, and to the same sector.
  bool LlevanAlMismoSitio(const Sector& a, const Sector& b) const;

 private:
  std::vector<Autotransfer> lista;
};

// Puts an entity at an automatic transfer's destination; the view that follows the entity goes along.
void SaltaPorAutotransfer(Bicho& bicho, const PosicionMundo& destino, Angulo angulo);
