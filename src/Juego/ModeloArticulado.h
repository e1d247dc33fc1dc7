// Poses the parts of a skeletal model on top of its animation: wheels, turrets, hatches, an animal's spine.
#pragma once

#include "utils/Tipos.h"

class FlujoMemoria;
class ModificadorPose;
class RepresentacionAnimacion;

// A representation names its class under FILTRO. Each class answers the inputs of its kind and ignores the
// others.
class ModeloArticulado {
 public:
  virtual ~ModeloArticulado() = default;

  virtual void Inicializa(const RepresentacionAnimacion&) {}   // to find its nodes; also before it is loaded
  virtual const ModificadorPose* GetArticulacion() const = 0;  // null while it leaves all to the animation
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  // --- People. Inclinations are in radians, and each of the three kinds ends the other two. ---
  virtual void BloqueaGiroTorso(bool /*bloquea*/) {}  // ends a turn, and has the next two ignored
  virtual void SetPuntoMirada(bool /*mira*/) {}       // holds the torso at the angle that it has
  virtual void SetGiroTorso(bool /*gira*/, Angulo) {}
  virtual void SetInclinacionModelo(float /*cabeceo*/) {}
  virtual void SetInclinacionesModelo(float /*cabeceo*/, float /*alabeo*/) {}
  virtual void SetInclinacionesSuelo(float /*delante*/, float /*detras*/) {}  // bends at the waist
};
