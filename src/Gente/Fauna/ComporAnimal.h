// What the animals that walk a route and can be killed are made of.
#pragma once

#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Criaturas/GestorMuerte.h"
#include "Gente/Criaturas/TemporizadorEventoAnimacion.h"
#include "Gente/Soldados/RecorridoPatrulla.h"
#include "Mundo/Bicho/Comportamiento.h"

// Holds, binds and saves the components. A subclass ticks them, in the order that suits it.
class ComporAnimal : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Trasladado() override { movimiento.Parar(); }
  void Serializa(FlujoMemoria& flujo) final;

 protected:
  explicit ComporAnimal(Movilidad enPatrulla) { recorrido.SetParametrosPatrulla(0, enPatrulla); }

  virtual void SerializaCampos(FlujoMemoria& flujo) = 0;

  void SeguirPatrulla();  // walks its route; without one it stays where it is
  void DejaPatrulla();    // leaves its route, before anything else is asked of its legs
  void Para();
  void ActualizaMovimiento();

  const Golpe* Encaja(CodigoMensaje codigo, ParametroMensaje parametro);  // null unless the message is a hit
  bool Muerto() const { return muerte.GetEstadoVida() == GestorMuerte::Vida::Ninguna; }
  bool Herido() { return muerte.LeerMarca() == GestorMuerte::Marca::Herido; }

  GestorMovimiento movimiento;
  RecorridoPatrulla recorrido{movimiento};
  TemporizadorEventoAnimacion animacion;
  GestorMuerte muerte;

 private:
  bool patrullando = false;
};
