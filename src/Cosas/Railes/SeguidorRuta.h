// Takes a vehicle along the rails to a place on them: finds the route, and feeds it to the vehicle's motor.
#pragma once

#include <functional>

#include "Base/utils/ListaCircular.h"
#include "Cosas/Railes/RutaRail.h"
#include "Mundo/Bicho/Mensaje.h"

class Bicho;
enum class MarchaRuta : uint32_t;

// A member of a behaviour, which ticks it and looks at its state.
class SeguidorRuta {
 public:
  enum class Estado : int32_t { Parado, EnMarcha, Llegado, Fallido };

  SeguidorRuta();
  ~SeguidorRuta();
  SeguidorRuta(const SeguidorRuta&) = delete;
  SeguidorRuta& operator=(const SeguidorRuta&) = delete;

  void AsignaVehiculo(Bicho* bicho) { vehiculo = bicho; }  // every ride is refused without a MotorRailes
  Bicho* GetVehiculo() const { return vehiculo; }
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

  // Each ends the ride before it. False when there is no way.
  bool IrAPunto(const PosicionMundo& lugar, float velocidad, bool marchaAtras);    // as near as rails go
  bool IrAArista(AristaRail* arista, float t, float velocidad, bool marchaAtras);  // null changes nothing
  void Detiene();
  void Pausa();
  void Reanuda();

  Estado GetEstado() const { return estado; }
  const RutaRail& GetRuta() const { return ruta; }  // all of it, while it is under way
  bool HaAcabado() const { return estado == Estado::Llegado || estado == Estado::Fallido; }

  // To the vehicle, while there is one.
  void Manda(CodigoMensaje codigo, ParametroMensaje parametro = {}) const;
  void Anuncia(MarchaRuta marcha) const;

 private:
  bool Empieza(std::optional<RutaRail> hallada, float velocidad);
  void DaTramo();

  Ref<Bicho> vehiculo;
  Estado estado = Estado::Parado;
  RutaRail ruta;
  uint32_t dados = 0;  // how many stretches of the route the motor has been given
  float crucero = 0;
};

// The followers that are taking a vehicle somewhere.
void CadaSeguidorEnMarcha(const std::function<void(const SeguidorRuta&)>& f);
