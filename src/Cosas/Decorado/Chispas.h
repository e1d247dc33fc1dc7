// The sparks of what carries current. They are only seen: nothing in the game depends on them.
#pragma once

#include <array>
#include <memory>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Animadores/EfectoParticulas.h"

class Bicho;

// Whoever touches it is hit, in a shower of sparks; there is one shower at a time.
class Electrocucion {
 public:
  struct Chorro {
    float desde, hasta;  // heights at which the sparks start
    float altura;        // the height of the room that the sparks take up
  };
  void Descarga(Bicho& fuente, Bicho& victima, const Chorro& chorro);

 private:
  GeneradorAleatorio generador;
  std::weak_ptr<EfectoParticulas> enCurso;  // the world ticks it to its end
};

// Five places along a line that flash now and then.
class Chisporroteo {
 public:
  Chisporroteo(const Bicho& fuente, const Vector3& a, const Vector3& b);
  void Actualiza(bool conCorriente);  // once a tick

 private:
  static constexpr size_t kEmisores = 5;
  struct Punto {
    float suelo = 0;
    int32_t cuenta = 0;
    bool encendido = false;
  };
  float Altura();

  EfectoParticulas efecto;
  GeneradorAleatorio generador;
  std::array<Punto, kEmisores> puntos;
  int32_t ticksApagado;
};
