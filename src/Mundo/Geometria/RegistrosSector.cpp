#include "Mundo/Geometria/RegistrosSector.h"

#include <algorithm>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/AvisosCaminos.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Sector.h"

static constexpr size_t kEntrada = 12;  // the least that one takes in a saved game

bool RegistroTransfers::Anade(Bicho& transfer) {
  Sector* sector = transfer.GetSector();
  if (!sector || sector->transfer) return false;
  Quita(transfer);
  sector->transfer = &transfer;
  sectores.push_back(sector);
  return true;
}

bool RegistroTransfers::Quita(Bicho& transfer) {
  const auto suyo = std::ranges::find(sectores, &transfer, &Sector::transfer);
  if (suyo == sectores.end()) return false;
  AvisaCambioBichoTransfer(transfer);
  (*suyo)->transfer = nullptr;
  sectores.erase(suyo);
  return true;
}

void RegistroTransfers::Serializa(FlujoMemoria& flujo) {
  sectores.resize(flujo.Cuenta(sectores.size(), kEntrada));
  for (Sector*& sector : sectores) {
    SerializaRef(flujo, sector);
    if (sector) SerializaRef(flujo, sector->transfer);
    if (!sector || !sector->transfer) flujo.Falla("a door without a sector, or a sector without its door");
  }
  std::erase(sectores, nullptr);
}

bool RegistroEscalas::Anade(Bicho& escala, BordeSector& arriba, BordeSector& abajo) {
  if (arriba.escala == &escala && abajo.escala == &escala) return true;
  if (!arriba.PonEscala(escala, abajo)) return false;
  puestas.push_back({&escala, &arriba, &abajo});
  return true;
}

bool RegistroEscalas::Quita(Bicho& escala) {
  for (const Puesta& puesta : puestas) {
    if (puesta.escala != &escala) continue;
    AvisaCambioBichoBorde(escala);
    puesta.arriba->QuitaEscala(*puesta.abajo);
  }
  return std::erase_if(puestas, [&](const Puesta& p) { return p.escala == &escala; });
}

void RegistroEscalas::Serializa(FlujoMemoria& flujo) {
  std::vector<Puesta> todas = puestas;
  todas.resize(flujo.Cuenta(todas.size(), kEntrada));
  for (auto& [escala, arriba, abajo] : todas) {
    SerializaRef(flujo, escala);
    SerializaRef(flujo, arriba);
    SerializaRef(flujo, abajo);
    if (!flujo.Guarda() && !(escala && arriba && abajo && Anade(*escala, *arriba, *abajo)))
      return flujo.Falla("a ladder that can't be put up again");
  }
}

bool RegistroBichosSector::Anade(Sector& sector, Bicho& bicho) {
  if (std::ranges::count(entradas, Entrada{&sector, &bicho})) return false;
  entradas.push_back({&sector, &bicho});
  return true;
}

bool RegistroBichosSector::Quita(Sector& sector, Bicho& bicho) {
  return std::erase(entradas, Entrada{&sector, &bicho});
}

void RegistroBichosSector::Olvida(Bicho& bicho) {
  std::erase_if(entradas, [&](const Entrada& e) { return e.bicho == &bicho; });
}

std::vector<Bicho*> RegistroBichosSector::Lista(const Sector& sector) const {
  std::vector<Bicho*> lista;
  for (const Entrada& entrada : entradas)
    if (entrada.sector == &sector) lista.push_back(entrada.bicho);
  return lista;
}

void RegistroBichosSector::Serializa(FlujoMemoria& flujo) {
  entradas.resize(flujo.Cuenta(entradas.size(), kEntrada));
  for (Entrada& entrada : entradas) {
    SerializaRef(flujo, entrada.sector);
    SerializaRef(flujo, entrada.bicho);
  }
  std::erase_if(entradas, [](const Entrada& e) { return !e.sector || !e.bicho; });
}

void LeeTransfersHermanos(const ElementoNotacion& lista) {
  for (int i = 0; i < lista.NumHijos(); ++i) {
    const ElementoNotacion& par = *lista.GetHijoPorIndice(i);
    if (par.NumHijos() < 2) continue;
    const auto busca = [&par](int cual) {
      const Nombre32 token = par.GetHijoPorIndice(cual)->ComoNombre32();
      mundo->AvisaSiFaltaBicho("TRANSFERS_HERMANOS", token);
      return mundo->BuscaBichoPorToken(token);
    };
    Bicho *uno = busca(0), *otro = busca(1);
    if (!uno || !otro) continue;
    uno->Mensaje(CodigoMensaje::TRANSFER_HERMANO, *otro);
    otro->Mensaje(CodigoMensaje::TRANSFER_HERMANO, *uno);
  }
}
