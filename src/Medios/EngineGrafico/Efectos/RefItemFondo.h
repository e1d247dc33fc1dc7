// Pictures that stand in a background for as long as somebody holds them.
#pragma once

#include <optional>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/CapaEscena.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class GEFondo3D;
class GEItemDibujo;
class GEObjetoSprite;
class LibreriaGrafica;

// An item that takes up a cylinder as high as its radius. The background has to live longer.
class ItemEfecto {
 public:
  ItemEfecto(GEFondo3D& f, const Vector3& donde, float radio, int capa = kCapaComun);
  ~ItemEfecto();
  ItemEfecto(const ItemEfecto&) = delete;
  ItemEfecto& operator=(const ItemEfecto&) = delete;

  GEObjetoSprite& AnadeSprite(ModoMezcla modo);  // over those that it has
  void Mueve(const Vector3& cuanto);

  GEItemDibujo& item;

 private:
  GEFondo3D& fondo;
  size_t partes = 0;
};

// Plays pictures that follow each other in a library, once.
class RefItemFondo {
 public:
  // In place of what it showed. False when the library lacks the first one. Velocity in pictures a tick.
  bool Crea(GEFondo3D& fondo, const Vector3& donde, float radio, const LibreriaGrafica& libreria, int primero,
            int fotogramas, ModoMezcla modo, float velocidad);
  bool Actualiza();  // once a tick; false when there is nothing to be seen any more
  void Quita() { puesto.reset(); }
  GEItemDibujo* GetItem() const { return puesto ? &puesto->item : nullptr; }

 private:
  std::optional<ItemEfecto> puesto;
  GEObjetoSprite* sprite = nullptr;
  const LibreriaGrafica* libreria = nullptr;
  int primero = 0, fotogramas = 0;
  float velocidad = 0, resta = 0;
};
