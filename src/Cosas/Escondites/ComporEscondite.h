// Bushes, wardrobes and pits into which characters disappear.
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cosas/Escondites/OcupantesEscondite.h"

struct ProyeccionVista;

// ESCONDE_EN comes with the creature; each way out with one of these, const.
struct SalEnPosicion {
  Bicho& quien;
  SalidaEscondite salida;
};
struct SalPorAngulo {
  Bicho& quien;
  Angulo angulo;
};
struct SalHaciaPuntoPantalla {
  Bicho& quien;
  Punto2 punto;
  const ProyeccionVista& vista;
  int32_t escenario;  // the scenario that the hiding place shows
};

// What every kind of hiding place publishes and does. For a while after somebody has gone in, and while the
// enemy is after it, it is among the things that can be seen.
class Escondite : public DatosTipo {
 public:
  void Lee(const ElementoNotacion& definicion);
  void Vincula();
  void Actualizar();
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);
  void Serializa(FlujoMemoria& flujo);

  bool Admite(const Bicho& quien) const;  // there is room, and he is small enough
  size_t PlazasLibres() const;
  const OcupantesEscondite& Ocupantes() const { return ocupantes; }

  Bicho* bicho = nullptr;  // owns this
  bool agacharse = false;  // one gets in crouching

 private:
  struct Reciente {
    Ref<Bicho> bicho;
    int32_t ticks = 0;
  };

  bool EsFosa() const { return bicho->tipo == TipoBicho::ESCONDITEFOSA; }
  uint16_t Conjuntos() const;
  void Entra(Bicho& quien);
  void SacarOcupante(Bicho& quien, const SalidaEscondite& salida);
  void Reposa();

  int32_t capacidad = 1;
  bool soloCanijos = false, cuadricula = false, llamativo = false;
  OcupantesEscondite ocupantes;
  std::vector<Reciente> recientes;
};

// Whether this is a hiding place or a pit, with somebody alive in it who isn't of that side.
bool HayOcupanteEnEscondite(const Bicho* bicho, Bando bando);

template <TipoBicho kTipo>
class ComporEsconditeDe final : public ComporDecorado<kTipo, Escondite> {
 public:
  void Actualizar() override { this->datos.Actualizar(); }
  void ProcesarMensaje(CodigoMensaje c, ParametroMensaje p) override { this->datos.ProcesarMensaje(c, p); }

 private:
  bool Lee(const ElementoNotacion& definicion) override {
    this->datos.Lee(definicion);
    return true;
  }
  void Vincula() override { this->datos.Vincula(); }
  void SerializaCampos(FlujoMemoria& flujo) override { this->datos.Serializa(flujo); }
};
using ComporEscondite = ComporEsconditeDe<TipoBicho::ESCONDITE>;
using ComporEsconditeFosa = ComporEsconditeDe<TipoBicho::ESCONDITEFOSA>;  // takes bodies too
