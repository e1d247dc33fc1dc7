// Small scenery and small items, with just enough of a behaviour to be recognised and used.
#pragma once

#include "Base/utils/IdTexto.h"
#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/Marcas.h"

class ComporCasa final : public ComporDecorado<TipoBicho::NULO> {};

// Stands still for good, so its picture is kept.
class ComporCache final : public ComporDecorado<TipoBicho::NULO> {
  void Vincula() override { dueno->ActivaCacheAnimacion(); }
};

// The pieces of the cipher machine.
template <TipoBicho kTipo>
class ComporPieza final : public ComporDecorado<kTipo> {
  void Vincula() override { this->dueno->clasesRecogida |= kRecogidaObjeto; }
};
using ComporEnigma = ComporPieza<TipoBicho::ENIGMA>;
using ComporRodillosEnigma = ComporPieza<TipoBicho::RODILLOS_ENIGMA>;

struct DatosActivador : DatosTipo {
  Ref<Bicho> senuelo;
};

// The decoy's remote control.
class ComporActivador final : public ComporDecorado<TipoBicho::ACTIVADOR, DatosActivador> {
 public:
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->clasesRecogida |= kRecogidaObjeto; }
  void SerializaCampos(FlujoMemoria& flujo) override;

  Nombre32 tokenSenuelo;
};

// Boats push it under, and it comes up again.
class ComporBoya final : public ComporDecorado<TipoBicho::BOYA> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  static constexpr float kAFlote = 1;

  void Vincula() override { dueno->SetVisible(true); }
  void SerializaCampos(FlujoMemoria& flujo) override;

  float hundimiento = kAFlote, velSubida = 0;
  bool golpeada = false;
};

struct DatosCajaFuerte : DatosTipo {
  bool abierta = false, abriendo = false;
};

// Once it is open it stays so, and can be searched.
class ComporCajaFuerte final : public ComporDecorado<TipoBicho::CAJAFUERTE, DatosCajaFuerte> {
 public:
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;
};

class ComporArmario final : public ComporDecorado<TipoBicho::ARMARIO> {
 public:
  void IniciarEnMundo() override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->mascaraInterfaz |= kRasgoRegistrable; }
  void SerializaCampos(FlujoMemoria& flujo) override;

  IdTexto tooltip = IdTexto::Ninguno;
};

// Fires an event of the mission whenever somebody works it.
class ComporLanzaEvento final : public ComporDecorado<TipoBicho::NULO> {
 public:
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  EventoMision evento{};
  IdTexto tooltip = IdTexto::Ninguno;
};
