// The display: a back surface that the game draws into, and a front one that is on the screen.
#pragma once

#include "Medios/LibreriaGrafica/Superficie.h"

struct ModoVideo {
  int ancho = 0, alto = 0;
  bool completa = false;  // the whole screen
  bool operator==(const ModoVideo&) const = default;
};

// Needs the program's window. While it is suspended nothing is to be drawn, and nothing is shown.
class DispositivoGrafico {
 public:
  // These also end a suspension. On failure the display keeps the mode that it had.
  bool PonModo(const ModoVideo& nuevo);
  bool PonPantallaCompleta(bool si);

  void Suspende() { activo = false; }
  bool Restaura() { return activo || PonModo(modo); }

  bool Activo() const { return activo; }
  const ModoVideo& Modo() const { return modo; }  // now, or again after a suspension

  Superficie& Trasera() { return trasera; }
  void Presenta();  // the back surface; it keeps its picture

  // What stands on the screen. Whoever draws on it between frames calls Refresca.
  Superficie& Frontal() { return frontal; }
  void Refresca();

 private:
  bool Aplica(const ModoVideo& nuevo);

  ModoVideo modo;
  bool activo = false, mostrada = false;
  Superficie trasera, frontal;
};
