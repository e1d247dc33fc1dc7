// Paints the developers' views and lines over the running mission, and knows which of them they are dealing
// with: the one that was switched on last.
#pragma once

#include "Jugador/Visores/TrazasActivas.h"
#include "Programa/Trazas/MemoriaTrazas.h"
#include "Programa/Trazas/RecolectorTraza.h"

class GestorTrazas final : public PintorTrazas {
 public:
  void PintaVistas(const AreaDibujo& area, VentanaVisor& visor) override;
  void PintaLineas(const AreaDibujo& area, const TrazasActivas& lineas) override;
  void Rueda(int muescas) override;
  void ConmutaOpcion(int bit) override;

 private:
  MemoriaTrazas memoria;
  RecolectorTraza solidos;
};
