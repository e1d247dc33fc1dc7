// The pointer: a picture drawn over every frame, and on the screen itself whenever it moves between two
// frames.
#pragma once

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/Superficie.h"

class Grafico;

class CursorSoftware {
 public:
  void PonGrafico(const Grafico* g) { pedido.grafico = g; }
  void Mueve(PuntoEntero2 donde) { pedido.donde = donde; }
  void Muestra(bool si) { pedido.visible = si; }

  // Draws the pointer over a frame that is about to be shown.
  void PintaEnFrame(Superficie& frame);

  // Takes the pointer from its old place on the screen to its new one; false when it is there already.
  bool Repinta(Superficie& pantalla);

  // The picture on the screen was replaced by another one.
  void OlvidaFondo() { fondo = {}; }

 private:
  struct Puesto {
    const Grafico* grafico = nullptr;
    PuntoEntero2 donde;
    bool visible = false;
    bool operator==(const Puesto&) const = default;
  };
  void Pinta(Superficie& superficie);

  Puesto pedido, puesto;
  Superficie fondo;  // what the picture covers
  PuntoEntero2 sitio;
};
