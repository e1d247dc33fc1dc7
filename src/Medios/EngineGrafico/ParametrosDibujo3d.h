// How one model is posed and drawn: what its animation player, its entity and the scene say about it.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <variant>
#include <vector>

#include "Base/utils/Matematica.h"
#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/Animacion/Animacion3d.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

struct ParteMalla;
struct PoseParte;

// What swallows the part of a model that has gone into it. Points are relative to where the model stands.
struct CilindroRecorte {  // endlessly high
  Vector3 centro;
  float radio = 0;
  bool operator==(const CilindroRecorte&) const = default;
};
// An upright opening in a wall: what is behind it is gone, and so is what stands beside it.
struct CuadroRecorte {
  std::array<Vector3, 4> esquinas;  // from the lower left one on, counter-clockwise as seen from the front
  bool aTraves = false;             // what is behind it is seen through it
  bool operator==(const CuadroRecorte&) const = default;
};

struct ParametrosDibujo3d {
  struct Pista {
    const TablaCanales3d* canales = nullptr;
    Momento3d momento;
    bool operator==(const Pista&) const = default;
  };
  std::array<Pista, 2> pistas;  // with both, they are blended
  float peso = 0;               // of the first one, 0 to 1

  float escala = 1;
  uint64_t mascara = ~uint64_t{0};  // the parts that are drawn
  int fila = 0;                     // the row of the mesh; below 0 only the shadow is drawn
  int alturaRecorte = 0;            // above 0: what is lower than this is drawn half transparent
  std::variant<std::monostate, CilindroRecorte, CuadroRecorte> recorte;
  const std::vector<int>* otrosMateriales = nullptr;  // by material, the one to take instead

  int filaSombra = 0;                          // below 0 for no shadow
  Angulo anguloSombra = mates::DeGrados(160);  // where the light comes from
  float elongacionSombra = 0.5f;               // for each unit of height
  float alturaSombra = 3;                      // added to the model's heights
  float sueloSombra = 0;                       // the ground's height
  Rgb colorSombra;

  bool operator==(const ParametrosDibujo3d&) const = default;
};

// Poses parts on top of the animation: wheels, turrets, hatches, an animal's spine; and makes tracks run.
class ModificadorPose {
 public:
  virtual ~ModificadorPose() = default;

  // The parts whose pose ColocaParte works out. It finds the local rotation and translation that the
  // animation gives; padre and mallaPadre are null for a root. The base class does what is done without a
  // modifier.
  virtual bool QuiereParte(int parte) const = 0;
  virtual void ColocaParte(int parte, PoseParte& pose, const PoseParte* padre, const ParteMalla& malla,
                           const ParteMalla* mallaPadre) const;

  // How far a material's texture is shifted, in 4096ths of its size.
  virtual std::optional<Punto2> GetDesplazamiento(int /*material*/) const { return std::nullopt; }
};
