// One source of particles: how it emits them, and how they fly, fade and die.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class GeneradorAleatorio;

// What particles run into, once each. Points with normal . p + d > 0 are free.
struct PlanoChoque {
  Vector3 normal;  // of length 1
  float d = 0;
  bool mata = false, rebota = false;
  float restitucion = 0;  // how much of its speed against the plane a particle gets back
};

struct PlantillaParticula {
  enum class Mezcla : uint8_t { Opaca, Suma, Alfa };

  // Between birth and death each goes evenly from the one to the other.
  struct Aspecto {
    Rgb color;
    float tamano = 1;
    int alfa = 0;  // of 32
  };
  Aspecto AspectoCon(int vidaRestante) const;

  Aspecto alNacer{}, alMorir{};
  int vida = 1;                           // ticks
  Vector3 aceleracion{}, freno{1, 1, 1};  // added to its velocity each tick, then multiplied into it
  Mezcla mezcla = Mezcla::Suma;
  std::optional<PlanoChoque> choque{};  // for those that are born from now on
};

struct ParametrosCanal {
  static constexpr int kUnaVez = -1;  // as the pause: no more once all particles were out

  Vector3 posicion{}, velocidad{};
  int radio = 0;  // around the position, in which they are born
  int maximo = 0, porTick = 1;
  int pausa = 0;         // ticks, after one that found no free particle
  Vector3 dispersion{};  // of the velocity, half of it to each side
  PlantillaParticula plantilla{};
  int graficos = 0;  // among so many pictures each particle picks one
};

struct Particula {
  void Avanza(const PlantillaParticula& plantilla);

  Vector3 posicion, velocidad;
  int vida = 0;  // ticks left; 0 is dead
  size_t grafico = 0;
  std::optional<PlanoChoque> choque;
};

class CanalEfecto {
 public:
  explicit CanalEfecto(const ParametrosCanal& p);

  void Actualiza(bool emite, GeneradorAleatorio& azar);  // once a tick
  int Vivas() const;
  void Vacia();

  template <class F>
  void ConLasVivas(F f) const {
    for (const Particula& p : particulas)
      if (p.vida > 0) f(p);
  }

  ParametrosCanal parametros;

 private:
  void Emite(GeneradorAleatorio& azar);
  Particula Nace(GeneradorAleatorio& azar) const;

  std::vector<Particula> particulas;
  int espera = 0;
};
