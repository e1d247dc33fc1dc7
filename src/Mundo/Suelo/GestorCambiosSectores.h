// What play changes of the ground: doors that close, floods, ice that breaks. Saved games make the same
// changes again.
#pragma once

#include <cstdint>
#include <vector>

class FlujoMemoria;
struct Sector;

class GestorCambiosSectores {
 public:
  // Options of Sector.
  void ActivaFlags(Sector& sector, uint32_t opciones) { Cambia(sector, opciones, 0); }
  void DesactivaFlags(Sector& sector, uint32_t opciones) { Cambia(sector, 0, opciones); }

  // A sector that is about to close: its change waits until those who stand in it were sent away.
  void AnadeCambioSector(Sector& sector, Sector* escape, uint32_t activar, uint32_t desactivar) {
    diferidos.push_back({&sector, escape, activar, desactivar});
  }
  Sector* SectorEscape(const Sector& sector) const;  // where they are sent; null when nothing waits
  void AplicaCambiosSector();

  void Serializa(FlujoMemoria& flujo);

 private:
  struct Diferido {
    Sector* sector;
    Sector* escape;
    uint32_t activar, desactivar;
  };

  void Cambia(Sector& sector, uint32_t activar, uint32_t desactivar);

  std::vector<Sector*> cambiados;
  std::vector<Diferido> diferidos;
};
