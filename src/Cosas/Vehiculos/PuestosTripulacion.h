// What the crew uses inside a vehicle: the driver's seat, the gunner's, and the hatch that leads out.
#pragma once

#include <string>

#include "Cosas/Vehiculos/DatosInteriorVehiculo.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Mundo/Bicho/Comportamiento.h"

// Each names its vehicle by token, finds it at its first tick, and refuses everybody if there is none.
class PuestoTripulacion : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Actualizar() final;
  void Serializa(FlujoMemoria& flujo) override;

  Bicho* GetVehiculo() const { return vehiculo; }

 protected:
  struct Clase {
    const char* claveVehiculo;
    TipoBicho tipo;
    uint32_t uso;  // the bit of clasesUso that it has while it is free
  };
  enum class Estado : int32_t { Libre, Buscando, SinVehiculo, EnTransito, Ocupado };
  explicit PuestoTripulacion(const Clase& c) : clase(c) {}

  virtual void Atiende() = 0;            // once a tick, while somebody uses it
  DatosInteriorVehiculo* Datos() const;  // null without its vehicle
  void Entra(Estado nuevo);

  Estado estado = Estado::Buscando;
  Ref<Bicho> vehiculo;

 private:
  const Clase clase;
  std::string token;
};

class ComporAsientoTripulacion : public PuestoTripulacion {
 public:
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) final;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  ComporAsientoTripulacion(const Clase& c, IdAnimacion a) : PuestoTripulacion(c), alSentarse(a) {}

  // While it is taken.
  virtual void Obedece(CodigoMensaje codigo, ParametroMensaje parametro, DatosInteriorVehiculo& datos) = 0;
  virtual void Trabaja(DatosInteriorVehiculo& datos) = 0;  // once a tick
  virtual void AlCambiar(bool ocupado, DatosInteriorVehiculo& datos) = 0;

 private:
  void Atiende() final;
  void Levanta();

  const IdAnimacion alSentarse;
  Ademan ocupante;
};

class ComporAsientoConductor final : public ComporAsientoTripulacion {
 public:
  ComporAsientoConductor();

  void Serializa(FlujoMemoria& flujo) override;
  bool ConTeclado() const { return conTeclado; }

 private:
  void Obedece(CodigoMensaje codigo, ParametroMensaje parametro, DatosInteriorVehiculo& datos) override;
  void Trabaja(DatosInteriorVehiculo& datos) override;
  void AlCambiar(bool ocupado, DatosInteriorVehiculo& datos) override;
  void ConduceSegunTeclado(const TeclasVehiculo& teclas, GestorEstadosVehiculo& estados) const;

  bool conTeclado = false;
};

// It tests neither range nor line of fire. An order that finds the hull still rocking is lost.
class ComporAsientoArtillero final : public ComporAsientoTripulacion {
 public:
  ComporAsientoArtillero();

  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Obedece(CodigoMensaje codigo, ParametroMensaje parametro, DatosInteriorVehiculo& datos) override;
  void Trabaja(DatosInteriorVehiculo& datos) override;
  void AlCambiar(bool ocupado, DatosInteriorVehiculo& datos) override;

  bool apuntando = false;
  Vector3 blanco;
};

// It puts him down at the first of the vehicle's handling points.
class ComporEscotilla final : public PuestoTripulacion {
 public:
  ComporEscotilla();

  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Atiende() override;

  Ref<Bicho> saliente;
  int32_t ticks = 0;
  TapaTanque tapa;
};
