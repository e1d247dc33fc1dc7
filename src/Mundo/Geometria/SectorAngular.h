// Wedges on the ground: whether a direction lies between two others, and what two wedges share.
#pragma once

#include <optional>

#include "Base/utils/Tipos.h"

class FlujoMemoria;

// From its first direction counter-clockwise to its second.
struct SectorAngular {
  // On which side of the two bounds a direction lies. On a bound is inside.
  enum Clase { kOpuesta, kTrasSegunda, kAntesDePrimera, kDentro };
  // Where another wedge lies: behind this one, or all of it to one side; from kOtroDentro on they overlap.
  enum Solape {
    kDetras,
    kOtroTrasSegunda,
    kOtroAntesDePrimera,
    kOtroDentro,
    kDentroDeOtro,
    kOtroSigue,
    kOtroPrecede
  };

  // They answer valido.
  bool DefinePorPuntos(Punto2 o, Punto2 enSegunda, Punto2 enPrimera);
  bool DefinePorDirecciones(Punto2 o, Punto2 a, Punto2 b);
  bool DefinePorAngulos(Punto2 o, Angulo a, Angulo b);

  Clase ClasePunto(Punto2 p) const { return ClaseVector(p - origen); }
  Clase ClaseVector(Punto2 v) const;
  Clase ClaseAngulo(Angulo a) const;

  // Where they overlap, comun receives what they share, around this one's origin.
  Solape Relacion(const SectorAngular& otro, SectorAngular* comun = nullptr) const;

  // The vector if it lies inside, else the bound that is nearer to it.
  Punto2 AjustaVector(Punto2 v) const;
  Punto2 AjustaDireccion(Punto2 p) const { return AjustaVector(p - origen); }

  bool valido = false;  // at most half a turn wide
  Punto2 origen, primera, segunda;
};

// An arc of any width, to which an aim or a watch is kept. One that was never defined holds everything.
class ArcoAngular {
 public:
  void Define(Angulo hasta, Angulo desde);  // counter-clockwise from the second to the first
  bool ContienePunto(Punto2 dueno, Punto2 p) const { return Contiene(cuna.ClaseVector(p - dueno)); }
  bool ContieneAngulo(Angulo a) const { return Contiene(cuna.ClaseAngulo(a)); }
  bool Habilitado() const { return cuna.valido; }
  bool Ancho() const { return ancho; }  // more than half a turn
  void Serializa(FlujoMemoria& flujo);

 private:
  bool Contiene(SectorAngular::Clase c) const {
    return !Habilitado() || (c == SectorAngular::kDentro) != ancho;
  }

  SectorAngular cuna;  // of a wide arc, what it leaves out
  bool ancho = false;
};
