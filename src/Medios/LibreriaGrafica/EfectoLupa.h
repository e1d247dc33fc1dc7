// A round lens over what is on the screen already: what lies under it is drawn again, bent by a map made
// beforehand.
#pragma once

#include <cstdint>
#include <vector>

#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class AreaDibujo;

class EfectoLupa {
 public:
  // The lens is an odd number of pixels wide, at most 255. It shows nothing until one of the Calcula gives it
  // its optics.
  explicit EfectoLupa(int ladoPedido);
  int Lado() const { return lado; }

  // aumento above 1 magnifies; borde, 0 to 1, is how flat the rim is.
  void CalculaLente(float aumento, float borde);
  // One half of a pair of binoculars: magnifies toward its left edge and reaches farther to the right when
  // ancho is below 1.
  void CalculaLenteAsimetrica(float ancho, float aumento, float borde);

  // Centred on a point of the area; the tint is red.
  void Pinta(const AreaDibujo& area, int x, int y, bool tinte = false) {
    PintaLente(area, x, y, tinte, false);
  }
  void PintaPrismaticos(const AreaDibujo& area, int x, int y);

  // The same as a picture, to be drawn later and through masks. Black is transparent in it.
  void PintaEnSprite(const AreaDibujo& area, int x, int y, bool tinte = false);
  const BufferRaster& GetSprite() const { return sprite; }

 private:
  template <class F>
  void Calcula(F desvia);
  void PintaLente(const AreaDibujo& area, int x, int y, bool tinte, bool espejo);
  uint16_t Pixel(int x, int y, bool tinte) const;

  int lado;
  std::vector<uint16_t> mapa;  // which pixel of the capture each one shows; 0 outside the lens
  GraficoPixels captura;       // the screen under the lens
  BufferRaster sprite;
};
