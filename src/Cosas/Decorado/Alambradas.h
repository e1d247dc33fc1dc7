// What bars a sector until it is cut: barbed wire, and a wire fence that may carry current.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Cosas/Decorado/Chispas.h"
#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosValla.h"

// Vehicles flatten it too.
class ComporAlambrada final : public ComporDecorado<TipoBicho::ALAMBRADA, DatosAlambrada> {
 public:
  void IniciarEnMundo() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Rompe();

  std::vector<Nombre32> nombresEspera;  // the names of posicionesEspera, until the world starts
};

// With current it can't be cut, and hits whoever tries.
class ComporVallaElectrificable final
    : public ComporDecorado<TipoBicho::VALLA_ELECTRIFICABLE, DatosVallaElectrificable> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { CreaChispas(); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  PosicionMundo Lado(Punto2 hacia) const;
  void CreaSprite();
  void CreaChispas();
  void Corta();

  int32_t escenario = 0;
  Vector3 posA, posB;  // its ends
  std::string anim;
  std::optional<Chisporroteo> chispas;
  Electrocucion electrocucion;
};
