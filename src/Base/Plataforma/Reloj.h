// The clock: a counter of microseconds, exact waits, and the local date.
#pragma once

#include <cstdint>

namespace plataforma {

constexpr int64_t kFrecuencia = 1'000'000;  // counts a second: differences fit 32 bits for half an hour

int64_t Cuenta();
uint32_t Milisegundos();  // wraps around
// How long the machine has slept since its start, in which Cuenta stands still.
int64_t Dormido();
void EsperaHasta(int64_t cuenta);

struct Fecha {
  int ano, mes, dia, hora, minuto, segundo;
};
Fecha FechaLocal();                  // now
Fecha FechaLocal(int64_t segundos);  // since 1970

// Tests: a clock moved by hand, on which waits end at once; null: the real one.
void PonReloj(int64_t (*cuenta)());

}  // namespace plataforma
