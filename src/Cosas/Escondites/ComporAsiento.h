// Chairs, tables and beds; under some of them one can also hide.
#pragma once

#include <memory>

#include "Cosas/Armas/ReceptorImpactos.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Cuerpo/Habitaculos/PasajerosVehiculo.h"

// What both kinds do with those who sit on them, who stay in the world for others to see and pick.
class Asiento {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false, and reported, without its two required elements
  void Vincula(Bicho& bicho);
  void Actualizar();
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro);
  void Serializa(FlujoMemoria& flujo, Bicho* bicho);

  bool noChocableDentro = false;

 private:
  void Coloca(const PasajeroHabitaculo& pasajero) const;
  bool Invulnerable() const;

  Bicho* dueno = nullptr;
  PasajerosVehiculo pasajeros;
  std::unique_ptr<ReceptorImpactos> receptor;  // may be null
  bool soloUnaVez = false, flotante = false;
};

struct DatosAsiento : DatosTipo {
  bool acercamientoPorLaEspalda = false;  // to whoever sits on it
};

class ComporAsiento final : public ComporDecorado<TipoBicho::ASIENTO, DatosAsiento> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override { asiento.Actualizar(); }
  void ProcesarMensaje(CodigoMensaje c, ParametroMensaje p) override { asiento.ProcesarMensaje(c, p); }

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { asiento.Vincula(*dueno); }
  void SerializaCampos(FlujoMemoria& flujo) override;

  Asiento asiento;
};

class ComporAsientoEscondite final : public ComporDecorado<TipoBicho::ASIENTOESCONDITE, Escondite> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  Asiento asiento;
};
