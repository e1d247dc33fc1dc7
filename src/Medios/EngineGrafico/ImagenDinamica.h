// The picture of a scenario in a file of tiles, of which only what is seen is read: from each of its cameras,
// and for each in some sizes, its levels.
#pragma once

#include <cstdint>
#include <cstdio>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/TeselaImagen.h"

struct NivelImagen {
  static constexpr uint16_t kSinTesela = 0xFFFF;
  static constexpr int kMaxCeldas = 256;  // on each side

  // A cell that shows another tile once the scenery has changed.
  struct Cambio {
    uint32_t id;
    size_t celda;
    uint16_t tesela;
  };

  int zoom = 0;       // from 0 for the full size, as the zoom levels of a view from kNivelNormal on
  float factor = -1;  // its pixels for one of the full size; -1 for a zoom that no view has
  int ancho = 0, alto = 0;
  int columnas = 0, filas = 0;    // of cells
  std::vector<uint16_t> teselas;  // the tile of each cell, row by row, or kSinTesela
  std::vector<Cambio> cambios;
  uint64_t inicio = 0;  // of tile 0 in the file

  size_t Celda(int columna, int fila) const { return static_cast<size_t>(fila * columnas + columna); }
  uint64_t LugarTesela(size_t celda) const { return inicio + uint64_t{teselas[celda]} * kBytesTesela; }
};

class ImagenDinamica {
 public:
  // Reads so many bytes from a place of the file; false when they aren't all there.
  using Lector = std::function<bool(uint64_t desde, std::span<uint8_t> bytes)>;

  // None, and reported, when the file isn't there or is damaged. The light, if any, gives the lit colours.
  static std::unique_ptr<ImagenDinamica> Abre(const std::string& fichero, const TransformacionColor* luz);
  static std::unique_ptr<ImagenDinamica> Lee(Lector lector, uint64_t longitud, const std::string& fichero,
                                             const TransformacionColor* luz);

  const std::string& Fichero() const { return fichero; }
  const ColoresTeselas& Colores() const { return *colores; }
  int NumCamaras() const { return static_cast<int>(camaras.size()); }

  // The levels of a camera; none for a number out of range.
  std::span<const NivelImagen> Niveles(int camara) const;
  // The largest one that doesn't exceed the scale, else the first one; null without levels.
  const NivelImagen* EligeNivel(int camara, float escala) const;
  bool TieneNivel(int camara, int zoom) const;

  // The cells that this change concerns show their new tiles from now on.
  void AplicaCambio(uint32_t id);

  // Any thread may read tiles.
  bool LeeTesela(uint64_t lugar, TeselaCodificada& tesela) const { return lector(lugar, tesela); }

 private:
  ImagenDinamica(Lector l, uint64_t n, std::string f)
      : lector(std::move(l)), longitud(n), fichero(std::move(f)) {}
  static std::unique_ptr<ImagenDinamica> AbreDeArchivo(const std::string& fichero,
                                                       const TransformacionColor* luz);
  const char* LeeIndice(const TransformacionColor* luz);  // what is wrong, or null
  const char* LeeNivel(uint64_t lugar, bool conCambios, uint64_t& quedan, NivelImagen& nivel) const;
  uint16_t TeselaValida(const NivelImagen& nivel, uint32_t tesela) const;

  Lector lector;
  uint64_t longitud;
  std::string fichero;
  std::optional<ColoresTeselas> colores;
  std::vector<std::vector<NivelImagen>> camaras;
};
