// The ring on the ground under the pointer.
#pragma once

#include <array>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class GEFondo3D;
class GEItemDibujo;
class GEObjetoSprite;

class CursorMundo {
 public:
  CursorMundo() = default;
  CursorMundo(const CursorMundo&) = delete;
  CursorMundo& operator=(const CursorMundo&) = delete;
  ~CursorMundo() { Quita(); }

  bool Carga();  // reads the ring's pictures; false, and reported, when they are missing

  void Coloca(GEFondo3D* fondo, const Vector3& donde);  // puts the ring into a scenario's scene
  void Actualiza(bool tapado);                          // once a drawn frame

  bool visible = true;

 private:
  static constexpr size_t kGraficos = 15;

  void Quita();

  LibreriaGrafica libreria;
  std::array<const Grafico*, kGraficos> graficos{};
  GEFondo3D* fondo = nullptr;
  GEItemDibujo* item = nullptr;  // the ring in the scene where it was put
  GEObjetoSprite* sprite = nullptr;
  size_t frames = 0;
};
