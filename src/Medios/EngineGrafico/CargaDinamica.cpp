/*
 * Each request travels under a number. Pide enters it in esperadas and nuevas, ActualizaFrame
 * moves it to cola, LeeSiguiente reads it into leidas, and Entrega gives the result to the slot.
 * The mutex guards cola and leidas; the rest is touched by the main thread alone.
 */
#include "Medios/EngineGrafico/CargaDinamica.h"

#include <algorithm>
#include <chrono>
#include <iterator>

#include "Base/Plataforma/Hilo.h"
#include "Base/utils/Informe.h"

CargaDinamica::CargaDinamica(bool conHilo) {
  if (conHilo) hilo = plataforma::ArrancaHilo([this](const std::stop_token& para) { Trabaja(para); });
}

CargaDinamica::~CargaDinamica() = default;

void CargaDinamica::Pide(RanuraTesela& ranura, std::shared_ptr<const ImagenDinamica> imagen, uint64_t lugar) {
  Cancela(ranura);
  ranura.peticion = ++ultimoNumero;
  // The number was raised before use, so it starts at 1; 0 marks a slot that isn't waiting.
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
    // Cancelled requests must go before the sort, whose at() would throw for a number no longer
    // awaited.
    std::erase_if(cola, [this](const Lectura& l) { return !esperadas.contains(l.numero); });
    for (Lectura& l : nuevas)
      if (esperadas.contains(l.numero)) cola.push_back(std::move(l));
    nuevas.clear();
    // Priorities are read afresh each frame, so a waiting tile that comes into view overtakes the
    // others. Equal ones keep their order.
    std::ranges::stable_sort(cola, {},
                             [this](const Lectura& l) { return esperadas.at(l.numero)->prioridad; });
    while (!hilo.joinable() && !cola.empty()) LeeSiguiente(cerrado);
    llegadas.swap(leidas);
  }
  hayTrabajo.notify_one();
  // Delivery takes these out of esperadas, so the wait below doesn't count them again.
  for (Lectura& l : llegadas) Entrega(l);
  for (Lectura& l : EsperaLasQueSeVen()) Entrega(l);
}

bool CargaDinamica::SeVe(const Lectura& lectura) const {
  const auto it = esperadas.find(lectura.numero);
  return it != esperadas.end() && it->second->prioridad == RanuraTesela::Prioridad::SeVe;
}

// A view that has jumped would else have nothing to show for a frame. Most reads take less than this.
std::vector<CargaDinamica::Lectura> CargaDinamica::EsperaLasQueSeVen() {
  constexpr std::chrono::milliseconds kPaciencia{8};
  const auto faltan = std::ranges::count_if(
      esperadas, [](const auto& e) { return e.second->prioridad == RanuraTesela::Prioridad::SeVe; });
  std::vector<Lectura> llegadas;
  if (faltan == 0 || !hilo.joinable()) return llegadas;
  std::unique_lock cerrado(candado);
  // With 3 visible tiles missing, it ends once 3 such reads are in leidas, or after 8 ms with
  // whatever has come.
  hayLecturas.wait_for(cerrado, kPaciencia, [&] {
    return std::ranges::count_if(leidas, [this](const Lectura& l) { return SeVe(l); }) >= faltan;
  });
  llegadas.swap(leidas);
  return llegadas;
}

void CargaDinamica::Entrega(Lectura& lectura) {
  const auto it = esperadas.find(lectura.numero);
  if (it == esperadas.end()) return;
  // A first failure is queued again under the same number while the slot goes on waiting; a second
  // one marks it as failed.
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
  // These pointed to the former tile's unpacked pixels; null makes the owner unpack the new one.
  ranura.pixeles = {};
  if (ranura.fallida && ultimaFallida != lectura.imagen.get()) {
    ultimaFallida = lectura.imagen.get();
    Informa(Gravedad::Error, "%s: a part of the picture can't be read", ultimaFallida->Fichero().c_str());
  }
}

void CargaDinamica::Trabaja(const std::stop_token& para) {
  std::unique_lock cerrado(candado);
  // The wait can return true after a stop request if work is queued, hence the second test.
  while (hayTrabajo.wait(cerrado, para, [this] { return !cola.empty(); }) && !para.stop_requested())
    LeeSiguiente(cerrado);
}

void CargaDinamica::LeeSiguiente(std::unique_lock<std::mutex>& cerrado) {
  Lectura lectura = std::move(cola.front());
  cola.pop_front();
  // Reading without the lock lets the main thread queue and collect meanwhile; the request has
  // already left cola, which may change.
  cerrado.unlock();
  lectura.tesela = std::make_unique<TeselaCodificada>();
  if (!lectura.imagen->LeeTesela(lectura.lugar, *lectura.tesela)) lectura.tesela.reset();
  cerrado.lock();
  leidas.push_back(std::move(lectura));
  hayLecturas.notify_one();
}
