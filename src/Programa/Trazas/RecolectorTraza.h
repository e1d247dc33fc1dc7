// Paints what the solid views of one viewer have gathered: faces in flat colours, and the scenery's bodies
// between them, the farthest first.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

struct ObjetoProfundidad;
struct PincelTraza;

class RecolectorTraza {
 public:
  struct Estilo {
    ModoMezcla modo = kSolido;
    bool descartaTraseras = false;  // only seen from where its corners run counter-clockwise
    uint16_t relleno = 0, contorno = 0;
    bool sombreado = true;
  };
  void Anade(const Estilo& estilo, std::span<const Vector3> vertices);

  // Someone wants to see solids: the scenery's are added too.
  void PideObjetos() { conObjetos = true; }

  void Pinta(const PincelTraza& pincel);  // and is empty again

 private:
  struct Cara {
    Estilo estilo{};
    size_t primero = 0, cuantos = 0;            // of the corners
    const ObjetoProfundidad* objeto = nullptr;  // in place of them
    float fondo = 0;
  };
  void PintaCara(const PincelTraza& pincel, const Cara& cara);

  // They keep their room from one frame to the next.
  std::vector<Vector3> esquinas;
  std::vector<Cara> caras;
  std::vector<Punto2> pixels;
  bool conObjetos = false;
};
