// Chooses how a walker is seen to stand, move and turn, from its posture, its style and the ground.
#pragma once

#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/TablaVariacionAndar.h"

// Which way the path bends at the point that is being walked to.
enum class GiroEnPunto : int32_t { Recto, Izquierda, Derecha };

class MotorPeaton::Andares : Unidad {
 public:
  using Unidad::Unidad;

  // Groups of animations that a model has whole, or does without.
  enum Capacidad : uint32_t {
    kSubirEscaleras = 0x1,
    kBajarEscaleras = 0x2,
    kCorrerSubirEscaleras = 0x4,
    kCorrerBajarEscaleras = 0x8,
    kMuro = 0x10,
    kGiroAlArrancar = 0x20,
    kGiroParado = 0x40,
    kCorrerGiro = 0x80,
    kEscala = 0x100,
    kFrenada = 0x200,
    kGiroEnTierra = 0x400,
    kFachadaAValla = 0x800,
    kFachadaPorValla = 0x2000,
    kFachadaPorArriba = 0x4000,
    kAndarSigilo = 0x10000,
    kQuietoNadar = 0x20000,
    kNadarLento = 0x40000,
  };
  void AnotaCapacidades();
  bool Tiene(Capacidad capacidad) const { return (animacionesDisponibles & capacidad) != 0; }
  const VariacionAndar& Variacion() const;  // the one that shows
  bool AndaNormal() const { return &Variacion() == &TablaVariacionAndar.front(); }

  void PonPasoMarcha();
  void PonPasoLateral();
  void RenuevaPaso();  // every tick on foot: stairs, sneaking and bends change the gait on the way
  void PonAvanceAnimalAcuatico();
  void EmpiezaABracear();
  void DejaDeBracear();

  void PonQuietoModo();
  void PonQuietoDePie();
  void PonQuietoPosturaEstatica();

  void PonGiroAlArrancar(Angulo rumbo);
  void PonGiroParado(Angulo rumbo);
  void PonGiroPosturaEstatica(Angulo rumbo);
  void PonGiroDeAndar(AnimGiro cual, Angulo rumbo);
  void QuitaGiro();
  void Endereza() { inclinacionCarrera = inclinacionCarreraObjetivo = 0; }

  void Serializa(FlujoMemoria& flujo);

  std::array<int32_t, kMotivosAndar> variaciones{};  // the style that each MotivoAndar gives; 0 is none
  int32_t tipoObjetoLlevado = 0;                     // the row of TablaCarga
  AnimQuieto quietoEstatico{};                       // how the posture of MODO_POSTURA_ESTATICA is shown
  GiroEnPunto giroEnPunto{};
  bool enEsquina = false;  // the runner leans into that bend already
  bool giroConAnimacion = false;
  bool primerPaso = false;  // the next step is the first after a turn on the spot

 private:
  const AndarConCarga& Carga() const { return TablaCarga[static_cast<size_t>(tipoObjetoLlevado)]; }
  AnimAvance Brazada(bool deprisa) const;
  void PonPasoRapido();
  void PonPasoArranque();
  void PonPasoAndar();
  void PonPasoCarrera();
  void TomaLaCurva();
  bool PonPasoEnEscalera(Capacidad sube, AnimAvance subiendo, Capacidad baja, AnimAvance bajando);
  bool PonGiro(ParGiros cuales, Angulo rumbo, Angulo grandeDesde);
  void PonGiroOPaso(AnimGiro cual, Angulo rumbo);

  uint32_t animacionesDisponibles = 0;
  float inclinacionCarrera = 0, inclinacionCarreraObjetivo = 0;  // -1 to the left, 1 to the right
};
