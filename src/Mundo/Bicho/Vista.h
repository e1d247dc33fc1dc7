// What a creature sees: the base of all vision cones, which sees nothing.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class DummyBicho;
class ElementoNotacion;
class FlujoMemoria;

enum class ModoVista : int32_t { Cono, ConoConLados, Circulo, Ciega };

// Somebody who is seen, or was a moment ago.
struct Avistamiento {
  // Who is seen, by himself or by his double; null when he has left the world since the last tick.
  Ref<Bicho> bicho;
  PosicionMundo lugar;  // where he, or the dummy, is now
  bool cerca = false;   // he was in the near zone when he was first seen
  int32_t ticksRestantes = 0;
};

struct OrigenVision {
  PosicionMundo lugar;  // the place of the eyes
  Angulo angulo = 0;
  const Bicho* bicho = nullptr;  // whose body is not in the way; null from a window
};

class Vista {
 public:
  virtual ~Vista() = default;

  virtual bool LeerDefinicion(const ElementoNotacion& definicion, Bicho& dueno);
  void RecuperaDueno(Bicho& bicho) { dueno = &bicho; }
  virtual void Actualizar() {}  // once a tick
  virtual void Serializa(FlujoMemoria& flujo);

  void SetActiva(bool si);  // switched off at the next look only
  void Apaga();             // at once, and it forgets what it saw
  bool Activa() const { return activa; }

  OrigenVision GetOrigenVision() const;

  // --- What it saw at its last looks, in no particular order ---
  std::span<const Avistamiento> BichosVistos() const { return bichosVistos; }
  std::span<const Avistamiento> DummiesVistos() const { return dummiesVistos; }
  bool TieneVisto(const Bicho& bicho) const;
  bool TieneVisto(const DummyBicho& dummy) const;

  uint64_t categorias = 0;    // it looks only at those who bear one of these marks (MarcaBicho)
  bool veCamuflados = false;  // as well as anybody else
  bool ampliaVistos = true;   // whoever is seen already stays in sight half as far again
  bool enAlerta = false;      // its owner is alarmed, and so the cone is drawn red
  bool conSospecha = false;   // its owner doubts his eyes, and so the cone is drawn blue
  float alturaOjos = 0;       // 0: the height of the owner's body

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

  // Whether he is seen now, not only at the last look.
  virtual bool VeBicho(const Bicho&) const { return false; }
  virtual bool VeDummy(const DummyBicho&) const { return false; }
  virtual bool VePuntoCercano(const PosicionMundo&) const { return false; }
  virtual bool VePuntoCercanoEnCono(const PosicionMundo&) const { return false; }

 protected:
  Bicho* dueno = nullptr;
  bool activa = false, apagadoPendiente = false;
  std::vector<Avistamiento> bichosVistos, dummiesVistos;
};
