// The scenery of a 3D scenario: a textured mesh that every view draws from its own side. Its groups of faces
// can be hidden, such as a wall that is blown up.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/LectorBytes.h"
#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/GestorMateriales.h"

class BloqueProfundidad;
class TransformacionColor;
struct ProyeccionVista;

class MallaFondo {
 public:
  static constexpr int kMaxGrupos = 64;

  // None, and reported, when the file is missing or damaged. The light, if any, gives the lit colours.
  static std::unique_ptr<MallaFondo> Carga(std::string_view fichero, const TransformacionColor* luz);
  static std::unique_ptr<MallaFondo> LeeBytes(std::span<const uint8_t> bytes, std::string_view fichero,
                                              const TransformacionColor* luz);

  int BuscaGrupo(std::string_view nombre) const;  // in any letter case; -1 when there is none

  // A bit for each group: those that are drawn, and of them those that lie behind everything, like the sky.
  uint64_t visibles = ~uint64_t{0}, alFondo = 0;

  // What is seen in a part of the picture, which is zoom times as large as the projection makes it. Lit, if
  // it is asked for and the mesh has a light.
  void Pinta(const ProyeccionVista& vista, float zoom, const Rect& parte, uint16_t colorFondo, bool iluminada,
             BloqueProfundidad& bloque) const;

 private:
  struct Esquina {
    uint32_t vertice;
    float u, v;  // in texels
  };
  struct Cara {
    uint32_t primera, cuantas;  // of the corners
    int material;
  };
  struct Grupo {
    Nombre32 nombre;
    uint32_t primera, cuantas;  // of the faces
  };

  static constexpr int kSinMaterial = -1;  // nothing to be seen of it

  std::span<const Esquina> Esquinas(const Cara& c) const {
    return std::span(esquinas).subspan(c.primera, c.cuantas);
  }

  bool LeeTodo(LectorBytes l, const TransformacionColor* luz);
  bool LeeCaras(LectorBytes& l, uint32_t cuantas, bool compacta);
  bool LeeGrupos(LectorBytes& l);
  bool LeeMateriales(LectorBytes& l, const TransformacionColor* luz);

  std::vector<Vector3> vertices;
  std::vector<Esquina> esquinas;
  std::vector<Cara> caras;
  std::vector<Grupo> grupos;
  mutable GestorMateriales materiales;  // palettes make their rows when they are first asked for them
  bool conLuz = false;
};
