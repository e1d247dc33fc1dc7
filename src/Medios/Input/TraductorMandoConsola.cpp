#include "Medios/Input/TraductorMandoConsola.h"

#include <algorithm>
#include <charconv>
#include <string>
#include <utility>

#include "Base/Plataforma/Sistema.h"
#include "Base/utils/Informe.h"
#include "Medios/Input/DispositivoRaton.h"

namespace {

constexpr int kTipos = 4;

struct Cruz {
  bool arriba, abajo, izquierda, derecha;
};

Cruz DeEjes(int x, int y) { return {y == 0, y == 0xFFFF, x == 0, x == 0xFFFF}; }

Cruz DeHat(uint32_t hat) {
  const uint32_t octavo = hat / 4500;  // clockwise from up; large when centred
  return {octavo <= 1 || octavo == 7, octavo >= 3 && octavo <= 5, octavo >= 5 && octavo <= 7,
          octavo >= 1 && octavo <= 3};
}

// From the end of an axis at 0 to its middle -127 to 0, from there to its other end 0 to 128.
int Analogico(int valor, int minimo, int centro, int maximo) {
  const int d = valor - centro;
  return std::clamp(d < 0 ? d * 127 / (centro - minimo) : d * 128 / (maximo - centro), -127, 128);
}

// The right stick does what the cross does.
EstadoMando ReduceConocido(const plataforma::Mando& m) {
  constexpr int kMedio = 32768, kLejos = kMedio / 2;
  EstadoMando e;
  std::copy_n(m.boton, e.boton.size(), e.boton.begin());
  const int dx = m.eje[2] - kMedio, dy = m.eje[3] - kMedio;
  e.boton[4] |= dy < -kLejos;
  e.boton[5] |= dy > kLejos;
  e.boton[6] |= dx < -kLejos;
  e.boton[7] |= dx > kLejos;
  e.x = Analogico(m.eje[0], 0, kMedio, 65535);
  e.y = Analogico(m.eje[1], 0, kMedio, 65535);
  return e;
}

int LeeTipo() {
  const std::string ajuste = plataforma::Ajuste("TipoMando").value_or("");
  int tipo = -1;
  std::from_chars(ajuste.data(), ajuste.data() + ajuste.size(), tipo);
  return tipo < kTipos ? tipo : -1;
}

}  // namespace

TraductorMandoConsola::TraductorMandoConsola() : tipo(LeeTipo()) {}

EstadoMando TraductorMandoConsola::Reduce(const plataforma::Mando& m, int tipo) {
  if (tipo < 0 || tipo >= kTipos) return {};
  constexpr int kBotones[kTipos][6] = {
      {2, 1, 0, 3, 4, 6}, {0, 3, 1, 2, 5, 4}, {3, 1, 0, 2, 5, 4}, {3, 0, 2, 1, 5, 4}};
  const int* b = kBotones[tipo];
  const auto boton = [&](int n) { return m.boton[n] != 0; };

  EstadoMando e;
  for (int i = 0; i < 4; ++i) e.boton[i] = boton(b[i]);
  e.boton[8] = boton(8) || (tipo != 3 && boton(9));
  e.boton[9] = boton(b[4]);
  e.boton[10] = boton(b[5]);

  const auto direcciones = [&](Cruz c) {
    e.boton[4] = c.arriba;
    e.boton[5] = c.abajo;
    e.boton[6] = c.izquierda;
    e.boton[7] = c.derecha;
  };
  // Pads with a single cross: it gives directions while one button is held, else it moves, faster with
  // another.
  const auto unaCruz = [&](Cruz c, bool comoBotones, bool deprisa) {
    if (comoBotones) return direcciones(c);
    const int paso = deprisa ? 128 : 64;
    e.x = (c.derecha - c.izquierda) * paso;
    e.y = (c.abajo - c.arriba) * paso;
  };
  switch (tipo) {
    case 0: unaCruz(DeEjes(m.eje[0], m.eje[1]), boton(5), boton(7)); break;
    case 1: unaCruz(DeHat(m.hat[0]), boton(7), boton(6)); break;
    case 2:
      direcciones(DeEjes(m.eje[6], m.eje[3]));
      e.x = Analogico(m.eje[0], 3200, 32511, 55000);
      e.y = Analogico(m.eje[1], 6900, 32511, 60000);
      break;
    case 3:
      direcciones(DeHat(m.hat[0]));
      e.x = Analogico(m.eje[0], 33300, 49280, 65000);
      e.y = Analogico(m.eje[1], 33100, 50000, 65000);
      break;
  }
  return e;
}

void TraductorMandoConsola::Actualiza() {
  plataforma::Mando mando;
  const bool conocido = tipo < 0 && plataforma::LeeMandoConocido(mando);
  const bool otro = !conocido && plataforma::LeeMando(mando);
  if (otro && tipo < 0 && !std::exchange(avisado, true))
    Informa(Gravedad::Aviso,
            "This pad isn't known: start the game with BREVANTOS_TIPOMANDO=0, 1, 2 or 3, whichever fits it");
  hayMando = conocido || (otro && tipo >= 0);
  const EstadoMando ahora = conocido ? ReduceConocido(mando) : hayMando ? Reduce(mando, tipo) : EstadoMando();
  const EstadoMando antes = std::exchange(estado, ahora).value_or(ahora);
  for (size_t i = 0; i < ahora.boton.size(); ++i)
    if (ahora.boton[i] != antes.boton[i]) dispositivoRaton->RecibeMando(static_cast<int>(i), ahora.boton[i]);
}
