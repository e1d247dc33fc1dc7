// A grappling hook: a thing to carry and, once it is thrown up or let down, the rope that hangs from it.
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/DatosEscala.h"

// It publishes what a ladder does, so that it is climbed and pointed at as one.
class ComporGancho final : public ComporDecorado<TipoBicho::GANCHO, DatosEscala> {
 public:
  static constexpr float kLargo = 314;

  void IniciarEnMundo() override { MuestraEnrollado(); }
  void RestaurarTrasCarga() override { MarcaBorde(datos.usable); }
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Quieto, Recogiendo, Subiendo, Bajando };

  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void PonEnVentana(Bicho& ventana);
  Vector3 Cima() const { return dueno->GetPosicion() + Vector3{0, 0, datos.altura}; }
  void Empieza(Estado cual, Bicho& quien);
  void QuedaColgado();
  void Descuelga();  // nobody can climb it from now on
  void Enrolla();
  void DespideUsuario();
  void MarcaBorde(bool usable);
  void MuestraEnrollado();
  void ColocaZona();

  Estado estado = Estado::Quieto;
  Ref<Bicho> usuario;
  int32_t numFrames = 0, cuentaFrames = 0;  // as much of its animation as the height takes
};
