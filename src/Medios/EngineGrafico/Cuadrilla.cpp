#include "Medios/EngineGrafico/Cuadrilla.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Hilo.h"

namespace {

constexpr unsigned kMaxNucleos = 4;  // draw a hundred people in two milliseconds

}  // namespace

Cuadrilla::Cuadrilla(unsigned nucleos) : ayudantes(std::clamp(nucleos, 1u, kMaxNucleos) - 1) {}
Cuadrilla::~Cuadrilla() = default;

void Cuadrilla::Reparte(size_t n, const std::function<void(size_t)>& trabajo) {
  while (hilos.size() < ayudantes) {
    std::jthread otro = plataforma::ArrancaHilo([this](const std::stop_token& para) { Ayuda(para); });
    if (otro.joinable())
      hilos.push_back(std::move(otro));
    else
      ayudantes = static_cast<unsigned>(hilos.size());
  }
  {
    const std::lock_guard cerrado(candado);
    tarea = &trabajo;
    total = n;
    siguiente = 0;
  }
  hayTrabajo.notify_all();
  Trabaja();
  // Whoever hasn't woken up by now is no longer waited for.
  std::unique_lock cerrado(candado);
  acabado.wait(cerrado, [this] { return dentro == 0; });
  tarea = nullptr;
}

void Cuadrilla::Trabaja() {
  for (size_t i; (i = siguiente++) < total;) (*tarea)(i);
}

void Cuadrilla::Ayuda(const std::stop_token& para) {
  std::unique_lock cerrado(candado);
  while (hayTrabajo.wait(cerrado, para, [this] { return tarea && siguiente < total; })) {
    ++dentro;
    cerrado.unlock();
    Trabaja();
    cerrado.lock();
    if (--dentro == 0) acabado.notify_one();
  }
}
