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
  const auto ultimo =
      std::find_if(cola.rbegin(), cola.rend(), [&](const Puesto& p) { return p.ruta == ruta; });
  return ultimo == cola.rend() || ultimo->estado == Estado::Escrito ? nullptr : &ultimo->bytes;
}

void EscritorAparte::Espera(std::string_view ruta) {
  std::unique_lock guarda(cerrojo);
  acabado.wait(guarda, [&] {
    return std::ranges::none_of(cola, [&](const Puesto& p) { return p.Falta() && p.ruta == ruta; });
  });
}

bool EscritorAparte::EntregaUno(bool espera) {
  std::unique_lock guarda(cerrojo);
  if (cola.empty()) return false;
  if (espera) acabado.wait(guarda, [this] { return !cola.front().Falta(); });
  if (cola.front().Falta()) return false;
  const Puesto hecho = std::move(cola.front());
  cola.pop_front();
  guarda.unlock();
  const bool escrito = hecho.estado == Estado::Escrito;
  if (escrito)
    perdidos.erase(hecho.ruta);
  else if (espera)
    perdidos.insert(hecho.ruta);
  if (hecho.despues) hecho.despues(escrito);
  return true;
}

void EscritorAparte::Entrega() {
  while (EntregaUno(false)) {
  }
}

std::set<std::string> EscritorAparte::EntregaTodo() {
  while (EntregaUno(true)) {
  }
  return perdidos;
}
