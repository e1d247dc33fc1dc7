// The mission's destructions, by four-character ids: what they change of the looks of the map, and of its
// ways.
#pragma once

#include <cstdint>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
struct Sector;

// Both apply the first entry of an id, and forget it.

class GestorDestrozosGraficos {
 public:
  void Lee(const ElementoNotacion& lista);
  void Aplica(uint32_t id);
  void Serializa(FlujoMemoria& flujo);

 private:
  struct DestrozoGrafico {
    uint32_t id = 0;
    int32_t escenario = -1;
    std::vector<Nombre32> activables, desactivables;  // blocks of its mesh
  };
  std::vector<DestrozoGrafico> destrozos;
};

// Takes a part of the map out of play: whoever is there dies, the ways into it close, and what lay on ground
// that breaks away goes with it.
class GestorDestrozosLogicos {
 public:
  void Lee(const ElementoNotacion& lista);
  void Aplica(uint32_t id);
  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  struct DestrozoLogico {
    bool Abarca(int32_t escenario) const;
    bool Abarca(const Sector* sector) const;
    bool Cierra(const Bicho& paso) const;
    void AplicaAEntidades() const;

    uint32_t id = 0;
    std::vector<int32_t> escenarios, fachadas;
    std::vector<Sector*> sectores;
    std::vector<Ref<Bicho>> puertas;  // the doors that it opens
  };
  std::vector<DestrozoLogico> destrozos;
  std::vector<Ref<Bicho>> sinSuelo;  // those who are to vanish
};
