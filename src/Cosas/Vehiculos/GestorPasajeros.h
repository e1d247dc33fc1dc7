// Shows a vehicle's passengers climbing in and out, seats them, and has its engine follow its driver.
#pragma once

#include <vector>

#include "Cosas/Vehiculos/AnimacionesVehiculo.h"
#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"
#include "Mundo/Suelo/FormaSimple.h"

// The cabin decides who may come and where he sits; this takes over from its messages. Once he sits, the
// animation manager carries him along.
class GestorPasajeros {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion);  // false, and reported, for a wrong TIPO
  // Also after it was loaded. The vehicle has a cabin.
  void AsignaDueno(Bicho* bicho, AnimacionesVehiculo& animaciones, GestorEstadosVehiculo& estados);
  void Serializa(FlujoMemoria& flujo);

  void AlEntrarPasajero(const EntradaPasajero& entrada);
  void AlSalirPasajero(const SalidaPasajero& salida);
  void AcabaSalida(const Bicho& bicho);  // ends the way out of somebody: he is there at once
  void Actualiza();                      // once a tick
  void Centra() const;                   // after the animation manager has put them on their seats
  bool SinMovimientos() const { return subiendo.empty() && bajando.empty(); }

 private:
  struct Transito {
    Ref<Bicho> bicho;
    int32_t plaza = 0;
    IdAnimacion animacion = kSinAnimacion;
    int32_t ticks = 0;    // played
    Colocacion fin = {};  // where a way out ends
  };

  bool AlVolante(const PlazaHabitaculo& plaza) const;
  void Sienta(PasajeroHabitaculo& pasajero, IdAnimacion subida);
  void Acompana(Bicho& bicho) const;
  std::vector<Transito> Avanza(std::vector<Transito>& lista) const;  // answers those that have ended
  void SaltaAlAgua(const Transito& salto) const;
  void Apea(const Transito& bajada) const;
  void Suelta(Bicho& bicho, int32_t plaza) const;

  Bicho* dueno = nullptr;  // owns the behaviour that owns these three
  AnimacionesVehiculo* animaciones = nullptr;
  GestorEstadosVehiculo* estados = nullptr;

  TipoVehiculo tipo = TipoVehiculo::Willis;
  bool enElCentro = false;
  bool empezado = false;  // before its first tick everybody is seated at once
  std::vector<Transito> subiendo, bajando;
};
