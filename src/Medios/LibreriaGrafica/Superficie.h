// A picture in memory of 16-bit 5-6-5 pixels: the screen's back and front, and whatever else is drawn into.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

class Superficie {
 public:
  Superficie() = default;
  Superficie(int anchoPixeles, int altoPixeles) { Crea(anchoPixeles, altoPixeles); }

  // Black; forgets what was there.
  void Crea(int anchoPixeles, int altoPixeles);

  bool operator==(const Superficie&) const = default;

  int Ancho() const { return ancho; }
  int Alto() const { return alto; }
  int Paso() const { return ancho; }  // pixels from one row to the next
  uint16_t* Fila(int y) { return pixeles.data() + static_cast<size_t>(y) * ancho; }
  const uint16_t* Fila(int y) const { return pixeles.data() + static_cast<size_t>(y) * ancho; }

  void Limpia(uint8_t r, uint8_t g, uint8_t b);

  // Copies a block, cut to both surfaces.
  void Copia(int x, int y, const Superficie& fuente, int fx, int fy, int w, int h);

 private:
  int ancho = 0, alto = 0;
  std::vector<uint16_t> pixeles;
};
