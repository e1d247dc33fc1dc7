#include "Medios/EngineGrafico/CargaDinamica.h"

#include <algorithm>
#include <iterator>

#include "Base/utils/Informe.h"

CargaDinamica::CargaDinamica(bool conHilo) {
  if (conHilo) hilo = std::jthread([this](const std::stop_token& para) { Trabaja(para); });
}

CargaDinamica::~CargaDinamica() = default;

void CargaDinamica::Pide(RanuraTesela& ranura, std::shared_ptr<const ImagenDinamica> imagen, uint64_t lugar) {
  Cancela(ranura);
  ranura.peticion = ++ultimoNumero;
  ranura.fallida = false;
  esperadas.emplace(ranura.peticion, &ranura);
  nuevas.push_back({.numero = ranura.peticion, .imagen = std::move(imagen), .lugar = lugar, .tesela = {}});
}

// A read that is under way goes on, but nobody waits for its number any more.
void CargaDinamica::Cancela(RanuraTesela& ranura) {
  if (ranura.Espera()) esperadas.erase(ranura.peticion);
  ranura.peticion = 0;
}

void CargaDinamica::ActualizaFrame() {
  std::vector<Lectura> llegadas;
  {
    std::unique_lock cerrado(candado);
    std::erase_if(cola, [this](const Lectura& l) { return !esperadas.contains(l.numero); });
    for (Lectura& l : nuevas)
      if (esperadas.contains(l.numero)) cola.push_back(std::move(l));
    nuevas.clear();
    std::ranges::stable_sort(cola, {},
                             [this](const Lectura& l) { return esperadas.at(l.numero)->prioridad; });
    while (!hilo.joinable() && !cola.empty()) LeeSiguiente(cerrado);
    llegadas.swap(leidas);
  }
  hayTrabajo.notify_one();
  for (Lectura& l : llegadas) Entrega(l);
}

void CargaDinamica::Entrega(Lectura& lectura) {
  const auto it = esperadas.find(lectura.numero);
  if (it == esperadas.end()) return;
  if (!lectura.tesela && !lectura.repetida) {
    lectura.repetida = true;
    nuevas.push_back(std::move(lectura));
    return;
  }
  RanuraTesela& ranura = *it->second;
  esperadas.erase(it);
  ranura.peticion = 0;
  ranura.fallida = !lectura.tesela;
  ranura.bytes = std::move(lectura.tesela);
  ranura.pixeles = {};
  if (ranura.fallida && ultimaFallida != lectura.imagen.get()) {
    ultimaFallida = lectura.imagen.get();
    Informa(Gravedad::Error, "%s: a part of the picture can't be read", ultimaFallida->Fichero().c_str());
  }
}

void CargaDinamica::Trabaja(const std::stop_token& para) {
  std::unique_lock cerrado(candado);
  while (hayTrabajo.wait(cerrado, para, [this] { return !cola.empty(); }) && !para.stop_requested())
    LeeSiguiente(cerrado);
}

void CargaDinamica::LeeSiguiente(std::unique_lock<std::mutex>& cerrado) {
  Lectura lectura = std::move(cola.front());
  cola.pop_front();
  cerrado.unlock();
  lectura.tesela = std::make_unique<TeselaCodificada>();
  if (!lectura.imagen->LeeTesela(lectura.lugar, *lectura.tesela)) lectura.tesela.reset();
  cerrado.lock();
  leidas.push_back(std::move(lectura));
}
