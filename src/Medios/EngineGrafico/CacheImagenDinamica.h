// The part of a streamed picture that one view shows, and a little around it, in the size that suits the
// view.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/CargaDinamica.h"
#include "Medios/LibreriaGrafica/Superficie.h"

class AreaDibujo;

class CacheImagenDinamica {
 public:
  CacheImagenDinamica(CargaDinamica& c, std::shared_ptr<const ImagenDinamica> i)
      : carga(c), imagen(std::move(i)) {}
  ~CacheImagenDinamica();
  CacheImagenDinamica(const CacheImagenDinamica&) = delete;
  CacheImagenDinamica& operator=(const CacheImagenDinamica&) = delete;

  // Once a frame, before the loader's ActualizaFrame: the view's size, the point of the full-size picture at
  // its top left, and its pixels for one of that picture.
  // True when it begins anew or has jumped, and what is to be seen there may still be missing.
  bool Actualiza(int camara, int ancho, int alto, Punto2 desde, float escala);
  bool CeldasVisiblesListas() const;  // all that is to be seen has arrived

  // In the scale of the last Actualiza, its top left corner at this place of the area. What hasn't arrived,
  // what the file leaves out and pictures larger than the view wants are black; blended ones change nothing
  // there.
  void Pinta(const AreaDibujo& area, Punto2 esquina, bool conLuz, bool mezclada) const;
  Rect Sitio(Punto2 esquina) const;                           // what Pinta covers; empty without a picture
  float Factor() const { return nivel ? nivel->factor : 1; }  // the level's pixels for one of the full size

  // A square of 3 pixels for each cell, coloured by what became of it.
  void PintaMapaCeldas(const AreaDibujo& area, int x, int y) const;

 private:
  static constexpr uint16_t kSinRanura = 0xFFFF, kIlegible = 0xFFFE;

  // Cells along one axis.
  struct Franja {
    int desde = 0, hasta = 0;
    bool Contiene(int c) const { return c >= desde && c < hasta; }
  };
  struct Eje {
    Franja vista, ventana;
  };
  struct Tramo;

  static Eje CalculaEje(float desde, float largo, int ranuras, int celdas);
  void Reinicia(const NivelImagen* nuevo, int nuevasColumnas, int nuevasFilas);
  void Libera(RanuraTesela& ranura);
  void SueltaRanuras();
  void PideCeldas();
  bool Muestra() const { return nivel && nivel->factor > 0 && escala >= nivel->factor; }
  const uint16_t* Pixeles(int columna, int fila, bool conLuz) const;
  void UneTramos(const std::vector<Tramo>& porCelda, int fila, bool conLuz, std::vector<Tramo>& tramos) const;

  CargaDinamica& carga;
  std::shared_ptr<const ImagenDinamica> imagen;
  const NivelImagen* nivel = nullptr;
  float escala = 1;
  Punto2 esquina;  // as the last Actualiza had it
  Eje ejeX, ejeY;

  // The slots are a grid that repeats all over the level, and so are their pixels: a row of the view lies in
  // at most two stretches of memory.
  int columnas = 0, filas = 0;
  mutable std::vector<RanuraTesela> ranuras;
  mutable std::array<Superficie, 2> pixeles;  // plain and lit; drawing unpacks the tiles
  std::vector<uint16_t> celdas;               // the slot of each cell of the level
};
