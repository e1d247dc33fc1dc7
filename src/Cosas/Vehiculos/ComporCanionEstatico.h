// A gun on a fixed mount: it turns as a whole, within its arc, and fires while somebody sits at it.
#pragma once

#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/GestorAnimCanionEstatico.h"

class ComporCanionEstatico final : public ComporVehiculo {
 public:
  ComporCanionEstatico();

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

  float AlcanceDisparo() const;  // the range, as its gunner goes by it

 private:
  enum class Fase : int32_t { Quieto, Girando, Apuntando, Disparando };

  AnimacionesVehiculo& Animaciones() override { return animaciones; }
  bool Anda() const override { return false; }
  void ActualizaPropio() override;
  void ActualizaRestos() override;
  bool EstaEnReposo() override;
  void Destruye() override;

  const ClaseCanion& Clase() const { return *ClaseCanion::Busca(descriptor.tipo); }
  Angulo Limita(Angulo rumbo) const;
  void Gira(Angulo rumbo, Fase para);
  void Detiene();
  void ApuntaA(const Vector3& punto);
  void Dispara();
  void SigueDisparo();

  GiroProgresivo rotador;
  GestorAnimCanionEstatico animaciones{rotador, descriptor.tipo};
  Angulo limiteDerecho = 0, limiteIzquierdo = 0;  // of the descriptor's arc
  EventoMision eventoAlReventar{};
  int32_t recarga = 0, ticksRecarga = 0;

  Fase fase = Fase::Quieto;
  Vector3 blanco;
  bool aplicado = false;    // the shot has been heard
  int32_t ticksRelevo = 0;  // only for the eye: its picture isn't kept while the gunner changes
};
