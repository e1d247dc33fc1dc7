// The animations of a model: how long each one lasts, what follows it, and how it moves every part.
#pragma once

#include <string_view>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/Cuaternion.h"

// What a part's place or rotation is at one frame; between two keys it is blended.
template <class T>
struct Clave {
  float frame = 0;
  T valor;
};

struct CanalAnimacion3d {
  std::vector<Clave<Vector3>> posiciones;  // by rising frames, as the rotations
  std::vector<Clave<Cuaternion>> rotaciones;
};

// The moment at which a model is looked at. In a loop the end is blended into the beginning, largo frames on.
struct Momento3d {
  float frame = 0, largo = 0;
  bool bucle = false;
  bool operator==(const Momento3d&) const = default;
};

// How one animation moves the parts of its model. Parts that it doesn't move stay at rest.
class TablaCanales3d {
 public:
  Cuaternion GetRotacion(int parte, const Momento3d& m) const;
  Vector3 GetPosicion(int parte, const Momento3d& m) const;  // away from the place at rest

  std::vector<const CanalAnimacion3d*> dePartes;  // null for one that stays at rest
};

struct Animacion3d {
  Nombre32 nombre;
  int siguiente = -1;  // the animation that takes over after the last frame
  int frames = 0;
  bool bucle = false;
  bool rebota = false;  // back and forth
  TablaCanales3d canales;
};

class TablaAnimaciones3d {
 public:
  int Numero() const { return static_cast<int>(animaciones.size()); }
  const Animacion3d* Get(int indice) const {
    return Vale(indice) ? &animaciones[static_cast<size_t>(indice)] : nullptr;
  }
  int BuscaIndice(std::string_view nombre) const;  // letters of any case; -1 when there is none

  // False, and nothing changed, for an index that isn't there.
  bool PonSiguiente(int indice, int siguiente);
  bool PonBucle(int indice, bool si);

  void Anade(Animacion3d a) { animaciones.push_back(std::move(a)); }

 private:
  bool Vale(int indice) const { return indice >= 0 && indice < Numero(); }
  std::vector<Animacion3d> animaciones;
};
