// Poses a tank, and plays what is seen of it: tracks, turret, hatch, the shot with its shell, and its end.
#pragma once

#include <array>
#include <span>

#include "Cosas/Vehiculos/AnimacionesVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cosas/Vehiculos/Sacudida.h"

// How far a hatch's lid is open, from 0 to 1. The marks are the ticks at which it begins to open, is open,
// begins to close and is closed.
float CurvaTapa(int32_t tick, const std::array<int32_t, 4>& marcas);

class GestorAnimTanque final : public AnimacionesVehiculo {
 public:
  GestorAnimTanque(const GiroProgresivo& t, const GiroProgresivo& c) : torreta(t), canon(c) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;  // false, and reported, for a wrong TIPO
  bool BuscaNodos() override;
  void Serializa(FlujoMemoria& flujo) override;

  void Actualiza(int32_t nivel) override;
  bool EstaEnReposo() const override;
  void Explota() override { EmpiezaFinal(); }
  void AlSubir(const PasajeroHabitaculo& pasajero, bool animado) override;
  void AlBajar(const SalidaPasajero& salida) override;

  bool EsAnfibio() const { return anfibio; }
  void PonEnAgua(bool si) { enAgua = si; }
  void Flota();  // each tick in the water: it bobs while it lies still
  const Vector3& GetPivoteTorreta() const { return pivoteTorreta; }

  void Dispara(const PosicionMundo& blanco);
  bool Disparando() const { return vaiven == Vaiven::Disparo; }  // until the shell, too, has landed
  void RecibeImpacto(const Vector3& punto);

  void MontaTripulanteExterior(PasajeroHabitaculo& pasajero);  // nothing while another one is out there
  void DesmontaTripulanteExterior();
  void PonTapa(float apertura) { tapaAjena = apertura; }  // for a crew that isn't in a cabin; -1 is open

 private:
  enum class Clase : int32_t { Panzer, T18, Sdk, Tanque97, Anfibio, Tiger };
  enum class Vaiven : int32_t { Ninguno, Disparo, Impacto };
  struct FilaClase;
  static std::span<const FilaClase> Clases();
  const FilaClase& Fila() const;
  bool Flotando() const { return anfibio && enAgua; }

  void Rueda(bool deprisa);
  void Asienta();
  void AvanzaVaiven();
  void LlevaPasajeros() const;
  void EscribePose(bool deprisa) const;
  float Alzada() const { return sacudida.Alzada(inclinacionVaiven); }
  void MueveTapa(const Bicho& quien, IdAnimacion animacion, std::string_view sentido);
  float AperturaTapa() const;
  void AvanzaExplosion();
  Vector3 Boca() const;

  const GiroProgresivo &torreta, &canon;
  Clase clase = Clase::Panzer;
  bool anfibio = false, enAgua = false;
  Vector3 pivoteTorreta;
  Ref<Bicho> tripulante;  // who stands in the turret

  // Left row, right row.
  std::array<std::array<Vector3, 6>, 2> ruedas;
  std::array<std::array<float, 6>, 2> alturas{};
  std::array<float, 3> pesosPlanos{};  // the weights of the pairs of axles, from the middle outwards
  float caidaRuedas = 0, holguraRuedas = 0;
  float avanceLineal = 0, avanceAngular = 0;
  std::array<float, 2> cadenas{};
  Angulo giroRuedas = 0;
  Punto2 inclinacionSuelo;
  float altura = 0;
  Inercia cabeceoEnAgua, alabeoEnAgua;

  Sacudida sacudida;
  Vaiven vaiven = Vaiven::Ninguno;
  int32_t tickVaiven = 0;
  Punto2 direccionVaiven, inclinacionVaiven;
  float retroceso = 0;

  float velocidadObus = 0;
  bool conEfecto = false;
  PosicionMundo caidaObus;  // where the shell lands; without a sector while none flies
  int32_t vueloObus = 0;

  float topeTapa = 0, tapaAjena = 0;
  std::array<int32_t, 4> marcasTapa{};  // it opens, is open, closes, is closed
  int32_t tickTapa = 1;
};
