// The mesh of a skeletal model: its parts, and one or more rows, which are complete shapes over the same
// skeleton.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/LectorBytes.h"
#include "Base/utils/Tipos.h"

struct VersionModelo;

struct ParteMalla {
  static constexpr uint32_t kSinInclinar = 1;  // stays upright however the view is tilted
  static constexpr uint32_t kDeCara = 2;       // always faces the viewer

  Nombre32 nombre;
  int padre = -1;  // stands before its children
  Vector3 pivote;  // in the whole model at rest
  uint32_t marcas = 0;
};

struct EsquinaMalla {
  uint32_t vertice = 0;
  float u = 0, v = 0;  // texels
};

struct CaraMalla {
  uint32_t primera = 0;  // of its corners
  int cuenta = 0;
  int material = -1;  // in the model's materials manager; -1 for none
};

struct FilaMalla {
  struct Rango {
    uint32_t primero = 0, fin = 0;
    bool Vacio() const { return primero == fin; }
  };
  std::span<const EsquinaMalla> EsquinasDe(const CaraMalla& c) const {
    return std::span(esquinas).subspan(c.primera, static_cast<size_t>(c.cuenta));
  }

  Nombre32 nombre;
  std::vector<Vector3> vertices;
  std::vector<Vector3> normales;  // as many, or none
  std::vector<CaraMalla> caras;
  std::vector<EsquinaMalla> esquinas;
  std::vector<Rango> deParte;  // which vertices each part moves
};

struct GEMalla3d {
  static constexpr int kMaxPartes = 64;  // masks have a bit for each

  // A material of the model's file: its index in the materials manager, -1 for none, and its size.
  struct MaterialFichero {
    int indice = -1, ancho = 1, alto = 1;
  };
  // Reads the mesh out of a model file. Throws std::runtime_error with the reason why it can't.
  void Lee(LectorBytes& lector, const VersionModelo& version, std::span<const MaterialFichero> materiales);

  // One normal for each vertex, the mean of its faces'; for surfaces that reflect their surroundings.
  void CalculaNormales();
  bool TieneNormales() const { return !filas.empty() && !filas[0].normales.empty(); }

  // By name, letters of any case; -1 when there is none.
  int BuscaParte(std::string_view nombre) const;
  int BuscaFila(std::string_view nombre) const;

  std::vector<ParteMalla> partes;
  std::vector<FilaMalla> filas;
};
