// Plays a static gun: its shells and bursts, its gunner at his place, and its end.
#pragma once

#include <span>

#include "Cosas/Armas/CondicionesAccion.h"
#include "Cosas/Vehiculos/AnimacionesVehiculo.h"
#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cosas/Vehiculos/Rafaga.h"

// What sets the five kinds of gun apart.
struct ClaseCanion {
  static const ClaseCanion* Busca(std::string_view nombre);  // TIPO_EXACTO; these two: null for no gun
  static const ClaseCanion* Busca(TipoVehiculo tipo);

  bool DeRafagas() const { return bocas.empty(); }

  std::string_view nombre;
  TipoVehiculo tipo;
  Ataque ataque, ataqueEnemigo;  // the second makes no noise that would alarm his comrades
  IdAnimacion gestoArtillero;
  std::span<const Vector3> bocas;  // the muzzles, where it flashes
  float elevacion;                 // the angle of the flashes, in degrees
  bool aTierra;                    // else it fires into the air: at any distance, and nothing comes down
};

class GestorAnimCanionEstatico final : public AnimacionesVehiculo {
 public:
  enum class Tiro : int32_t { Ninguno, Esperando, Fuera };

  GestorAnimCanionEstatico(const GiroProgresivo& r, const TipoVehiculo& t) : rotador(r), tipo(t) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool BuscaNodos() override;  // it needs none, but takes its place in the order of drawing
  void Serializa(FlujoMemoria& flujo) override;

  void Actualiza(int32_t nivel) override;
  bool EstaEnReposo() const override { return tiro == Tiro::Ninguno && !explotando && rotador.Quieto(); }
  void Explota() override;

  // A shell leaves at the mark MOV_CANION of the gunner's animation.
  void Dispara(const PosicionMundo& blanco);
  void ParaDisparo();  // a shell that has left still lands
  Tiro GetTiro() const { return tiro; }
  bool DisparoFuera() const { return estallado || !Clase().aTierra; }

  Bicho* Artillero() const;
  void SientaArtillero(PasajeroHabitaculo& pasajero) const;
  void LevantaArtillero(Bicho& bicho, int32_t plaza) const;

 private:
  const ClaseCanion& Clase() const { return *ClaseCanion::Busca(tipo); }
  void Coloca(Bicho& bicho, const PlazaHabitaculo& plaza) const;
  void AvanzaObus();
  void AvanzaRafaga();
  void Fogonazos() const;

  const GiroProgresivo& rotador;
  const TipoVehiculo& tipo;
  Rafaga rafaga;
  float velocidadObus = 0;
  bool conEfecto = false, elevado = true;

  Tiro tiro = Tiro::Ninguno;
  PosicionMundo caida;
  int32_t ticksGesto = 0;  // left of the gunner's animation, or for a burst of the gun's own
  int32_t marca = -1;      // none: nothing waits for the gunner
  int32_t vuelo = 0;       // ticks left
  bool estallado = false;
};
