// A fence that characters climb over. It tells the sectors on its two sides where that is done.
#pragma once

#include <vector>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Suelo/Sector.h"

class ComporValla final : public ComporDecorado<TipoBicho::VALLA, DatosValla> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override { RegistraPasos(); }
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  struct Paso {
    PosicionMundo acercamiento, llegada;
  };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void CalculaPasoValla(Punto2 hacia);
  void RegistraPasos();

  std::vector<Paso> pasos;  // as the ground was when the mission began
};
