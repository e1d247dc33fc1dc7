// Poses the parts of a skeletal model on top of its animation: wheels, turrets, hatches, an animal's spine.
#pragma once

#include <span>

#include "Base/utils/Tipos.h"

class FlujoMemoria;
class ModificadorPose;
class RepresentacionAnimacion;

// So much of a vehicle's inclination, in radians, and of its height is rocking that isn't to be seen.
struct VaivenOculto {
  float cabeceo = 0, alabeo = 0, altura = 0;
  bool operator==(const VaivenOculto&) const = default;
};

// A representation names its class under FILTRO. Each class answers the inputs of its kind and ignores the
// others.
class ModeloArticulado {
 public:
  virtual ~ModeloArticulado() = default;

  virtual void Inicializa(const RepresentacionAnimacion&) {}   // to find its nodes; also before it is loaded
  virtual const ModificadorPose* GetArticulacion() const = 0;  // null while it leaves all to the animation
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  // --- People. Inclinations are in radians, and each of the four kinds ends the others. ---
  virtual void BloqueaGiroTorso(bool /*bloquea*/) {}  // ends a turn, and has the next two ignored
  virtual void SetPuntoMirada(bool /*mira*/) {}       // holds the torso at the angle that it has
  virtual void SetGiroTorso(bool /*gira*/, Angulo) {}
  virtual void SetInclinacionModelo(float /*cabeceo*/) {}
  virtual void SetInclinacionesModelo(float /*cabeceo*/, float /*alabeo*/) {}
  virtual void SetInclinacionesSuelo(float /*piernas*/, float /*tronco*/) {}  // bends at the waist
  // Sits in a vehicle whose body is raised so far and tilted about that point.
  virtual void SetAsiento(const Vector3& /*pivote*/, float /*altura*/, float /*cabeceo*/, float /*alabeo*/) {}

  // For a vehicle and for whoever sits in one. It is up to this machine's settings, and so never saved.
  virtual void OcultaVaiven(const VaivenOculto&) {}

  // --- Vehicles. A skid turns a car, or somebody who sits in one, about a point of the model. ---
  virtual Vector3 GetPivoteCarroceria() const { return {}; }  // of the model, about which its body tilts
  virtual void SetInclinacionCarroceria(Angulo /*cabeceo*/, Angulo /*alabeo*/) {}
  virtual void SetAlturaCarroceria(float) {}
  virtual void SetPivoteDerrape(Punto2) {}  // begins a skid about this point
  virtual void SetAnguloDerrape(Angulo) {}
  virtual void QuitaDerrape() {}
  virtual void SetDireccion(Angulo) {}
  virtual void SetDireccionTrasera(Angulo) {}
  virtual void SetGiroRuedas(Angulo) {}
  // The heights of four wheels: front right, front left, rear right, rear left.
  virtual void SetAlturaRueda(size_t, float) {}
  virtual void SetAlturaRuedaIzq(size_t, float) {}  // for vehicles with two rows of wheels: the left row
  virtual void SetAlturaRuedaDer(size_t, float) {}
  virtual void SetAvanceCadenas(float /*izquierda*/, float /*derecha*/) {}  // all the way that each has run
  virtual void SetGiroTorreta(float /*radianes*/) {}
  virtual void SetElevacionCanon(float /*radianes*/) {}
  virtual void SetRetrocesoCanon(float) {}
  virtual void SetAperturaTrampillas(float) {}  // these three: 1 is half a turn
  virtual void SetAperturaEscotillaTorreta(float) {}
  virtual void SetAperturaEscotillasTraseras(float) {}

  // --- Sharks (four bones from the head back), walruses and crocodiles (chest, neck, four of the tail) ---
  virtual void SetCabeceoCuerpo(float /*radianes*/) {}
  virtual void SetCurvaturas(std::span<const float> /*radianes*/) {}  // how far each bone bends sideways
  virtual void SetCabeceos(std::span<const float> /*radianes*/) {}    // how far each bone bends up or down

  // --- Searchlights and lifts ---
  virtual void SetGiroFoco(float /*radianes*/) {}
  virtual void SetAperturaPuertas(float /*distancia*/) {}
};
