// What a creature sees: the base of all vision cones, which sees nothing.
#pragma once

#include <cstdint>

#include "Juego/PosicionMundo.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;

enum class ModoVista : int32_t { Cono, ConoConLados, Circulo, Ciega };

class Vista {
 public:
  virtual ~Vista() = default;

  virtual bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& dueno) = 0;
  virtual void IniciarEnMundo() {}
  virtual void Actualizar() {}  // once a tick
  virtual void Serializa(FlujoMemoria& flujo) = 0;
  virtual void SetActiva(bool activa) = 0;  // switched off at the next look only
  virtual bool Activa() const = 0;

  // The head turns and tilts from the owner's heading, step by step towards what is asked for.
  virtual void SetGiroCabeza(Angulo) {}
  virtual Angulo GiraCabezaHaciaPunto(const Vector3&) { return 0; }  // the turn it wants
  virtual void GiraCabezaHacia(Angulo /*giro*/, Angulo /*inclinacion*/) {}
  virtual Angulo GetGiroCabeza() const { return 0; }
  virtual Angulo GetInclinacion() const { return 0; }

  virtual void SetModo(ModoVista) {}
  virtual ModoVista GetModo() const { return ModoVista::Cono; }
  virtual void SetAmplitud(Angulo) {}
  virtual Angulo GetAmplitud() const { return 0; }
  virtual void SetAmplitudLateral(Angulo) {}
  virtual Angulo GetAmplitudLateral() const { return 0; }
  virtual void SetAlcance(float) {}
  virtual float GetAlcance() const { return 0; }
  virtual float GetAlcanceBase() const { return 0; }
  virtual void SetAlcanceLateral(float) {}
  virtual float GetAlcanceLateral() const { return 0; }
  virtual void SetVisionPlena(bool) {}  // neither posture nor shadow helps against it
  virtual bool GetVisionPlena() const { return false; }
  virtual bool EsNocturna() const { return false; }

  // At once, not only at the last look.
  virtual bool VeBicho(const Bicho&) const { return false; }
  virtual bool VePuntoCercano(const PosicionMundo&) const { return false; }
  virtual bool VePuntoCercanoEnCono(const PosicionMundo&) const { return false; }
};
