// The pieces from which the pose of any vehicle is worked out: its motion, steering, lean, bobbing and
// ground.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "Mundo/Suelo/Geometria.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class ModeloArticulado;

// These work in degrees.
inline constexpr float kRadianesPorGrado = static_cast<float>(mates::kPi / 180);
constexpr float EnGrados(Angulo a) {
  return static_cast<float>(static_cast<int32_t>(a) / mates::kUnidadesPorGrado);
}
float TangenteDeGrados(float grados);

// What the motor did in this tick.
struct LecturaMotor {
  void Toma(const Bicho& vehiculo);
  void Serializa(FlujoMemoria& flujo);

  Punto2 velocidad;
  Punto2 propia, aceleracion;  // in the vehicle's frame: x ahead, y to the left
  float rapidez = 0, factor = 0;
  float giro = 0;    // how the heading turned
  float deriva = 0;  // the direction of the motion against the heading, -180 to 180
};

// The steering wheel, and the front wheels that follow it.
class Volante {
 public:
  void Lee(const ElementoNotacion& definicion);
  void Serializa(FlujoMemoria& flujo);
  // On rails it shows how fast the vehicle turns; else how far the motion lags behind the heading.
  void Actualiza(const LecturaMotor& motor, bool railes, bool deprisa);

  float AnguloRuedas(bool deprisa) const;
  float Rodadura(bool deprisa) const;  // the share of the way driven that steered wheels roll

  float posicion = 0.5f;  // 0 is the full lock to the left, 1 that to the right

 private:
  float giroDeTope = 0, paso = 0;
  std::array<float, 2> derivaDeTope{}, topeRuedas{};  // slow and fast
};

// How the body leans about one axis while the speed changes.
struct Inercia {
  void Lee(const ElementoNotacion& definicion, std::string_view eje);  // "LONGITUDINAL", "TRANSVERSAL_AGUA"
  void Serializa(FlujoMemoria& flujo);
  void Sigue(float aceleracion);  // by steps
  void Salta(float aceleracion);  // by steps as it leans further, and back at once

  float maximo = 0, paso = 0, factor = 0;
  float angulo = 0;
  bool moviendose = false;
};

// Rocking on the water: three waves, for pitch, roll and heave. They run at any level of detail, since they
// are part of the simulation.
class Mamboleo {
 public:
  void Lee(const ElementoNotacion& definicion);
  void LeeDeBuque(const ElementoNotacion& definicion);  // a ship has keys of its own, and no defaults
  void Serializa(FlujoMemoria& flujo);

  void Empieza();                        // each wave from level, unless it still runs
  void Termina() { sostenido = false; }  // each wave runs on until it is level
  void Avanza();                         // once a tick
  bool Sostenido() const { return sostenido; }

  float Cabeceo() const { return Inclinacion(ondas[0]); }
  float Alabeo() const { return Inclinacion(ondas[1]); }
  float Altura() const { return Elevacion(ondas[2]); }
  // Only the highest level of detail shows it, on the vehicle and on whoever sits in it.
  void OcultaEn(ModeloArticulado& modelo) const;

 private:
  struct Onda {
    float brazo = 0, altura = 0;
    Angulo paso = 0, fase = 0;
    bool corre = false;
  };
  static float Elevacion(const Onda& onda);
  static float Inclinacion(const Onda& onda);

  std::array<Onda, 3> ondas;
  bool sostenido = false;
};

// Of a body that is rolled about its length, then pitched.
Vector3 Inclinado(const Vector3& p, Punto2 grados);

// --- The ground under the wheels, in the vehicle's own frame and against its height ---
Vector3 SueloBajoRueda(const Bicho& vehiculo, Punto2 rueda, float radio);
geometria::Plano PlanoMedio(const Vector3& a, const Vector3& b, const Vector3& c, const Vector3& d);
geometria::Plano Suma(const geometria::Plano& p, float pesoP, const geometria::Plano& q, float pesoQ);
Punto2 CabeceoYAlabeo(const geometria::Plano& suelo);  // pitch and roll of a body that rests on that ground

// Lets a vehicle's picture be kept from the eighth tick on in which nothing about it has changed.
class DibujoQuieto {
 public:
  void Actualiza(Bicho& vehiculo, bool enReposo);  // it sees for itself whether it has moved or turned
  void Serializa(FlujoMemoria& flujo);             // the animator saves what comes of it

 private:
  Vector3 posicion;
  Angulo rumbo = 0;
  int32_t ticks = 0;
};
