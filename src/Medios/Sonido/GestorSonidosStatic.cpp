#include "Medios/Sonido/GestorSonidosStatic.h"

#include <algorithm>

#include "Medios/Sonido/GestorDatosSonido.h"

GestorSonidosStatic* gestorSonidosStatic = nullptr;

namespace {

struct CategoriaCanales {
  size_t primero, cuantos;
};
constexpr std::array<CategoriaCanales, 4> kCategorias{{{8, 8}, {0, 2}, {2, 2}, {4, 4}}};

constexpr float kAudible = 0.05f;  // a quieter loop gives its channel up
constexpr float kFlojo = 0.1f;     // and a quieter one than this yields it to a new sound

template <class Lista, class Prueba>
auto* Primero(Lista&& lista, Prueba prueba) {
  const auto i = std::ranges::find_if(lista, prueba);
  return i == lista.end() ? nullptr : &*i;
}

auto Es(uint32_t manejador) {
  return [manejador](const auto& sonido) { return manejador && sonido.manejador == manejador; };
}

}  // namespace

// --- Channels ---

std::span<GestorSonidosStatic::CanalEstatico> GestorSonidosStatic::Canales(CategoriaSonido categoria) {
  const auto [primero, cuantos] = kCategorias[static_cast<size_t>(categoria)];
  return std::span(ahora.canales).subspan(primero, cuantos);
}

GestorSonidosStatic::CanalEstatico* GestorSonidosStatic::CanalLibre(CategoriaSonido categoria) {
  return Primero(Canales(categoria), [](const CanalEstatico& c) { return !c.buffer; });
}

GestorSonidosStatic::CanalEstatico* GestorSonidosStatic::EligeCanal(CategoriaSonido categoria) {
  if (CanalEstatico* libre = CanalLibre(categoria)) return libre;
  return Primero(Canales(categoria), [](const CanalEstatico& c) { return c.bucle && c.volumen < kFlojo; });
}

GestorSonidosStatic::CanalEstatico* GestorSonidosStatic::BuscaCanal(uint32_t manejador) {
  return Primero(ahora.canales, Es(manejador));
}

GestorSonidosStatic::PeticionSonido* GestorSonidosStatic::Busca(uint32_t manejador) {
  if (CanalEstatico* canal = BuscaCanal(manejador)) return canal;
  return Primero(ahora.enEspera, Es(manejador));
}

void GestorSonidosStatic::Ocupa(CanalEstatico& canal, PeticionSonido peticion, size_t posicion) {
  canal = {};
  auto buffer = dispositivo.CreaBufferEstatico(*peticion.muestra, peticion.bucle);
  if (!buffer) return;
  buffer->SetVolumen(peticion.volumen);
  buffer->SetPan(peticion.pan);
  buffer->SetFrecuencia(peticion.frecuencia);
  buffer->SetPosicion(posicion);
  if (!peticion.pausado) buffer->Reanuda();
  canal = {std::move(peticion), std::move(buffer)};
}

void GestorSonidosStatic::Libera(CanalEstatico& canal) {
  const auto puede = [categoria = canal.categoria](const PeticionSonido& p) {
    return p.categoria == categoria && p.volumen >= kAudible;
  };
  canal = {};
  if (PeticionSonido* siguiente = Primero(ahora.enEspera, puede)) SacaDeEspera(*siguiente, canal);
}

void GestorSonidosStatic::SacaDeEspera(PeticionSonido& peticion, CanalEstatico& canal) {
  Ocupa(canal, peticion);
  std::erase_if(ahora.enEspera, Es(peticion.manejador));
}

// --- Sounds ---

uint32_t GestorSonidosStatic::Reproduce(uint32_t id, const AjustesSonido& ajustes, size_t posicionInicial) {
  auto muestra = dispositivo.callado ? nullptr : datos.DaMuestra(id);
  CanalEstatico* const canal = EligeCanal(ajustes.categoria);
  if (!muestra || (!canal && !ajustes.bucle)) return 0;
  const PeticionSonido peticion{ajustes, std::move(muestra), manejadores.Siguiente()};
  if (!canal) {
    ahora.enEspera.push_back(peticion);
  } else {
    if (canal->buffer) ahora.enEspera.push_back(*canal);
    Ocupa(*canal, peticion, posicionInicial);
  }
  return peticion.manejador;
}

void GestorSonidosStatic::Para(uint32_t manejador) {
  if (CanalEstatico* canal = BuscaCanal(manejador)) Libera(*canal);
  std::erase_if(ahora.enEspera, Es(manejador));
}

void GestorSonidosStatic::SetVolumen(uint32_t manejador, float volumen) {
  PeticionSonido* const sonido = Busca(manejador);
  if (!sonido) return;
  sonido->volumen = volumen;
  if (CanalEstatico* canal = BuscaCanal(manejador)) {
    canal->buffer->SetVolumen(volumen);
    if (volumen >= kAudible || !canal->bucle) return;
    ahora.enEspera.push_back(*canal);
    Libera(*canal);
  } else if (CanalEstatico* libre = CanalLibre(sonido->categoria); libre && volumen >= kAudible) {
    SacaDeEspera(*sonido, *libre);
  }
}

void GestorSonidosStatic::SetPan(uint32_t manejador, float pan) {
  if (PeticionSonido* sonido = Busca(manejador)) sonido->pan = pan;
  if (CanalEstatico* canal = BuscaCanal(manejador)) canal->buffer->SetPan(pan);
}

void GestorSonidosStatic::SetFrecuencia(uint32_t manejador, float factor) {
  if (PeticionSonido* sonido = Busca(manejador)) sonido->frecuencia = factor;
  if (CanalEstatico* canal = BuscaCanal(manejador)) canal->buffer->SetFrecuencia(factor);
}

void GestorSonidosStatic::Pausa(uint32_t manejador) {
  Actualiza();  // one that has just ended would begin again when it is resumed
  if (PeticionSonido* sonido = Busca(manejador)) sonido->pausado = true;
  if (CanalEstatico* canal = BuscaCanal(manejador)) canal->buffer->Pausa();
}

void GestorSonidosStatic::Reanuda(uint32_t manejador) {
  PeticionSonido* const sonido = Busca(manejador);
  if (!sonido || !sonido->pausado) return;
  sonido->pausado = false;
  if (CanalEstatico* canal = BuscaCanal(manejador)) canal->buffer->Reanuda();
}

bool GestorSonidosStatic::Existe(uint32_t manejador) const {
  return Canal(manejador) >= 0 || std::ranges::any_of(ahora.enEspera, Es(manejador));
}

bool GestorSonidosStatic::SuenaMuestra(uint32_t id) const {
  const auto es = [id](const PeticionSonido& p) { return p.muestra && p.muestra->identificador == id; };
  return std::ranges::any_of(ahora.canales, es) || std::ranges::any_of(ahora.enEspera, es);
}

int GestorSonidosStatic::Canal(uint32_t manejador) const {
  const CanalEstatico* canal = Primero(ahora.canales, Es(manejador));
  return canal ? static_cast<int>(canal - ahora.canales.data()) : -1;
}

size_t GestorSonidosStatic::CanalesLibres(CategoriaSonido categoria) const {
  const auto [primero, cuantos] = kCategorias[static_cast<size_t>(categoria)];
  return static_cast<size_t>(std::ranges::count_if(std::span(ahora.canales).subspan(primero, cuantos),
                                                   [](const CanalEstatico& c) { return !c.buffer; }));
}

void GestorSonidosStatic::Actualiza() {
  for (CanalEstatico& canal : ahora.canales)
    if (canal.buffer && !canal.pausado && !canal.buffer->Suena()) Libera(canal);
}

// --- All of them at once ---

void GestorSonidosStatic::GuardaEstado() {
  Actualiza();
  for (CanalEstatico& canal : ahora.canales)
    if (canal.buffer) canal.buffer->Pausa();
  pilaEstados.push_back(std::move(ahora));
  ParaTodo();
}

void GestorSonidosStatic::RestauraEstado() {
  ParaTodo();
  if (pilaEstados.empty()) return;
  ahora = std::move(pilaEstados.back());
  pilaEstados.pop_back();
  for (CanalEstatico& canal : ahora.canales)
    if (canal.buffer && !canal.pausado) canal.buffer->Reanuda();
}

void GestorSonidosStatic::ParaYDescartaTodo() {
  ParaTodo();
  pilaEstados.clear();
}
