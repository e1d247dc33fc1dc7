// The base of the managers that pose a vehicle's model each tick and play its destruction.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Cosas/Armas/Explosion.h"
#include "Cosas/Vehiculos/Carroceria.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Ruidos/TipoSonido.h"

class GestorEstadosVehiculo;

inline constexpr TipoSonido kEstallido = TipoSonido::EXB2;
inline constexpr int32_t kTopeTicks = 1000000;  // of any count that a vehicle keeps

class AnimacionesVehiculo {
 public:
  virtual ~AnimacionesVehiculo() = default;

  virtual bool LeerDefinicion(const ElementoNotacion& definicion);  // GESTOR_ANIMACIONES
  void PonDueno(Bicho* bicho, GestorEstadosVehiculo& motor) { dueno = bicho, estados = &motor; }
  virtual bool BuscaNodos() = 0;  // once it has an owner; false, and reported, for a model that lacks one
  virtual void Serializa(FlujoMemoria& flujo);

  virtual void Actualiza(int32_t nivel) = 0;  // once a tick, with the level of speed asked for
  virtual bool EstaEnReposo() const = 0;
  virtual void Explota() = 0;
  bool Explotando() const { return explotando; }
  void Mece(bool si) {  // the vehicle rocks on the water
    if (si)
      mamboleo.Empieza();
    else
      mamboleo.Termina();
  }

  // --- Told by the passenger manager ---
  virtual void AlSubir(const PasajeroHabitaculo&, bool /*animado*/) {}
  virtual void AlBajar(const SalidaPasajero&) {}
  // Pitch and roll, in radians, for those who climb in or out; none where they stay upright.
  virtual std::optional<Punto2> GetInclinaciones() const { return {}; }

 protected:
  bool BuscaNodo(std::string_view nombre, Vector3& pivote) const;  // true for an owner without a model
  void Estalla(TipoSonido sonido, EfectoExplosion efecto = EfectoExplosion::Vehiculo) const;
  int32_t PonRestos() const;  // the wreck's model; answers the ticks that its animation takes
  // An end that puts on the wreck's model at FRAME_INICIO, and is over when that has played.
  void EmpiezaFinal();
  bool FinalEnSuInicio() const { return tickFinal == 0; }
  // The wreck is put on in the next step.
  bool TocanRestos() const { return tickFinal == tickRestos && cambiaModelo; }
  bool AvanzaFinal();  // true, and no longer exploding, when it is over

  Bicho* dueno = nullptr;  // owns the behaviour that owns these two
  GestorEstadosVehiculo* estados = nullptr;

  enum class Modo : int32_t { Railes, Libre, Ninguno };
  Modo modo = Modo::Ninguno;
  LecturaMotor motor;
  Volante volante;
  Inercia cabeceo, alabeo;
  Mamboleo mamboleo;
  float radioRuedas = 0;
  Punto2 inclinacionFija;  // degrees of pitch and roll that the model always has
  bool cambiaModelo = false, explotando = false;

 private:
  std::string modeloRestos;
  IdAnimacion animacionRestos = kSinAnimacion;
  int32_t tickRestos = 0, tickFinal = 0, ticksRestos = 0;
};

// Puts somebody who rides in the vehicle at a point of its scenario. He has no sector of his own.
void LlevaA(Bicho& pasajero, const Bicho& vehiculo, const Vector3& punto, Angulo rumbo);
