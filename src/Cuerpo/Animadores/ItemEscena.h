// Owns a draw item, and keeps it in the background of whichever scenario its owner is in.
#pragma once

#include <cstdint>
#include <memory>

#include "Medios/EngineGrafico/GEItemDibujo.h"

class ElementoNotacion;
class FlujoMemoria;
class GEFondo3D;

// The item is there, and stays the same one, also where a scenario can't be shown: its owner needn't care.
class ItemEscena {
 public:
  ItemEscena();
  ~ItemEscena();
  ItemEscena(const ItemEscena&) = delete;
  ItemEscena& operator=(const ItemEscena&) = delete;

  GEItemDibujo& operator*() const { return *item; }
  GEItemDibujo* operator->() const { return item; }

  void PonEscenario(int32_t indice);  // -1 for none, as at first
  int32_t GetEscenario() const { return escenario; }
  void PonCapa(int capa);

  // The room that it takes up: ( Cilindro [ .RADIO .ALTURA ] ), or ( Poligono [ .VERTICES .ALTURA .TAPA ] ),
  // convex and with a top through three points. False for anything else.
  bool LeeVolumen(const ElementoNotacion* volumen);

  void Serializa(FlujoMemoria& flujo);  // where and how it stands, not its parts

 private:
  void SerializaVolumen(FlujoMemoria& flujo);

  std::unique_ptr<GEItemDibujo> suelto;  // the item, while no background holds it
  GEItemDibujo* const item;
  GEFondo3D* fondo = nullptr;
  int32_t escenario = -1;
};
