#include "Base/Plataforma/Reloj.h"

#include <atomic>
#include <chrono>
#include <ctime>
#include <thread>

namespace plataforma {

namespace {

using Micros = std::chrono::microseconds;

std::atomic<int64_t (*)()> relojAjeno = nullptr;

// A sleeping thread wakes up a little late, so the last stretch is waited out awake.
constexpr Micros kDespierto{100};

int64_t CuentaReal() {
  return std::chrono::duration_cast<Micros>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

int64_t Cuenta() {
  const auto ajeno = relojAjeno.load();
  return ajeno ? ajeno() : CuentaReal();
}

uint32_t Milisegundos() { return static_cast<uint32_t>(Cuenta() / (kFrecuencia / 1000)); }

int64_t Dormido() {
  timespec t{};
  clock_gettime(CLOCK_BOOTTIME, &t);
  return t.tv_sec * kFrecuencia + t.tv_nsec * kFrecuencia / 1'000'000'000 - CuentaReal();
}

void EsperaHasta(int64_t cuenta) {
  if (relojAjeno.load()) return;
  std::this_thread::sleep_until(std::chrono::steady_clock::time_point(Micros(cuenta) - kDespierto));
  while (CuentaReal() < cuenta) {
  }
}

Fecha FechaLocal() { return FechaLocal(std::time(nullptr)); }

Fecha FechaLocal(int64_t segundos) {
  const std::time_t cuando = segundos;
  std::tm t{};
  localtime_r(&cuando, &t);
  return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec};
}

void PonReloj(int64_t (*cuenta)()) { relojAjeno = cuenta; }

}  // namespace plataforma
