// The waves of a noise: rings in which the scene is seen as if through moving water.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

class AreaDibujo;
class BufferRaster;
class LibreriaGrafica;

class ConjuntoOndas {
 public:
  static constexpr int kFases = 11;

  // A picture for each phase, named ONDA_00D to ONDA_10D, of the upper left quarter of the ring: the brighter
  // a pixel, the farther out is the place that is seen there; black ones let the scene through. False, and no
  // rings, when one is missing or of another size.
  bool Carga(const LibreriaGrafica& libreria);
  static std::string Nombre(int fase);
  bool Vacio() const { return ancho == 0; }

  // For a ring that reaches so far to its sides. Its hot spot is its middle.
  struct Tamano {
    int ancho = 0, alto = 0;
  };
  Tamano TamanoAnillo(float radio) const;

  // What the ring makes of the area's pixels around a point, where the scene is shown at this scale.
  void Pinta(BufferRaster& salida, const AreaDibujo& area, int x, int y, float escala, float radio,
             int fase) const;

 private:
  // For each pixel of a quarter, the column and row that are seen there; those of the corner for none.
  struct Visto {
    uint16_t columna = 0, fila = 0;
    explicit operator bool() const { return columna || fila; }
  };

  int ancho = 0, alto = 0;  // of a quarter
  std::array<std::vector<Visto>, kFases> fases;
};
