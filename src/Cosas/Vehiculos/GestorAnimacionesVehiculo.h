// Poses a car, a lorry or a small boat by what its motor did, and keeps its passengers on the moving body.
#pragma once

#include <array>

#include "Cosas/Vehiculos/AnimacionesVehiculo.h"
#include "Cosas/Vehiculos/GestorEstadosVehiculo.h"

class GestorAnimacionesVehiculo final : public AnimacionesVehiculo {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;  // false, and reported, for a wrong TIPO
  bool BuscaNodos() override;
  void Serializa(FlujoMemoria& flujo) override;

  void Actualiza(int32_t nivel) override;
  bool EstaEnReposo() const override;
  void Explota() override;
  void AlSubir(const PasajeroHabitaculo& pasajero, bool animado) override;
  std::optional<Punto2> GetInclinaciones() const override;

 private:
  // Only for the eye: the body swings out about a point of its model while the motor goes on as it would.
  struct Derrape {
    enum class Estado : int32_t { SinDerrapar, Derrapando, Corrigiendo };
    bool activo = false;
    Punto2 ejeIzquierda, ejeDerecha;
    int32_t umbral = 0, espera = 0;  // ticks of a fast bend before it begins, and of none before it ends
    float maximo = 0, velocidad = 0, correccion = 0;

    Estado estado = Estado::SinDerrapar;
    bool aLaDerecha = false;
    int32_t cuenta = 0;
    float angulo = 0;
  };

  size_t NumRuedas() const;
  bool EsBarca() const { return tipo == TipoVehiculo::Zodiac || tipo == TipoVehiculo::LanchaMotora; }
  Bicho* Conductor() const;
  Punto2 Inclinacion() const;  // the lean of the body, in degrees

  void Rueda(bool deprisa);
  void Asienta();
  void Rema();
  void AvanzaExplosion();
  void LlevaPasajeros() const;
  void EscribePose(bool deprisa) const;

  void AvanzaDerrape(int32_t nivel);
  void SigueDerrapando(bool enCurva, float paso);
  void TerminaDerrape();
  template <class F>
  void CadaModelo(const F& f) const;  // calls f for the vehicle's model and those of its passengers

  TipoVehiculo tipo = TipoVehiculo::Willis;
  std::array<Vector3, 6> ruedas;  // in the order in which the model takes their heights
  std::array<float, 6> alturas{};
  Angulo giroRuedas = 0;
  Punto2 inclinacionSuelo;
  float altura = 0;
  Derrape derrape;
  bool paladaDada = false;  // at the frame that the rower still shows
  int32_t retardoRestos = 0, ticksExplosion = 0;
};
