#include "Base/utils/EscritorAparte.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Hilo.h"

void EscritorAparte::Encarga(Encargo encargo) {
  {
    const std::lock_guard guarda(cerrojo);
    std::erase_if(cola,
                  [&](const Puesto& p) { return p.estado == Estado::Espera && p.ruta == encargo.ruta; });
    cola.push_back({std::move(encargo)});
    if (std::exchange(trabaja, true)) return;
  }
  hilo = plataforma::ArrancaHilo([this] { Trabaja(); });
  if (!hilo.joinable()) Trabaja();
}

void EscritorAparte::Trabaja() {
  std::unique_lock guarda(cerrojo);
  for (;;) {
    const auto p = std::ranges::find(cola, Estado::Espera, &Puesto::estado);
    if (p == cola.end()) break;
    p->estado = Estado::Escribiendo;
    guarda.unlock();
    const bool escrito = escribe(*p);
    guarda.lock();
    p->estado = escrito ? Estado::Escrito : Estado::Fallido;
    acabado.notify_all();
  }
  trabaja = false;
}

const std::string* EscritorAparte::EnCamino(std::string_view ruta) {
  const std::lock_guard guarda(cerrojo);
  for (auto p = cola.rbegin(); p != cola.rend(); ++p)
    if (p->EnCamino() && p->ruta == ruta) return &p->bytes;
  return nullptr;
}

void EscritorAparte::Espera(std::string_view ruta) {
  std::unique_lock guarda(cerrojo);
  acabado.wait(guarda, [&] {
    return std::ranges::none_of(cola, [&](const Puesto& p) { return p.EnCamino() && p.ruta == ruta; });
  });
}

bool EscritorAparte::EntregaUno(std::vector<std::string>* perdidos) {
  std::unique_lock guarda(cerrojo);
  if (cola.empty()) return false;
  if (perdidos) acabado.wait(guarda, [this] { return !cola.front().EnCamino(); });
  if (cola.front().EnCamino()) return false;
  const Puesto hecho = std::move(cola.front());
  cola.pop_front();
  guarda.unlock();
  const bool escrito = hecho.estado == Estado::Escrito;
  if (!escrito && perdidos) perdidos->push_back(hecho.ruta);
  if (hecho.despues) hecho.despues(escrito);
  return true;
}

void EscritorAparte::Entrega() {
  while (EntregaUno(nullptr)) {
  }
}

std::vector<std::string> EscritorAparte::EntregaTodo() {
  std::vector<std::string> perdidos;
  while (EntregaUno(&perdidos)) {
  }
  return perdidos;
}
