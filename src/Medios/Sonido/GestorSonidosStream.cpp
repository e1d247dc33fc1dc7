#include "Medios/Sonido/GestorSonidosStream.h"

#include <algorithm>
#include <utility>

#include "Base/Plataforma/Reloj.h"
#include "Medios/Sonido/GestorDatosSonido.h"

GestorSonidosStream* gestorSonidosStream = nullptr;

uint32_t GestorSonidosStream::Abre(std::string_view nombre, bool bucle, float volumen, size_t inicio) {
  if (canales.size() == kCanales || dispositivo.callado) return 0;
  CanalStream canal;
  if (!canal.lector.Abre(datos.CarpetaStreams() + std::string(nombre))) return 0;
  const CabeceraWav& c = canal.lector.Cabecera();
  if (inicio >= c.longitud && !bucle) return 0;
  inicio %= c.longitud;
  inicio -= inicio % c.formato.Bloque();

  constexpr size_t kPagina = 1024;
  canal.mitad = (c.formato.Bloque() * static_cast<size_t>(c.formato.hz) + kPagina - 1) / kPagina * kPagina;
  canal.buffer = dispositivo.CreaBufferStream(c.formato, 2 * canal.mitad);
  if (!canal.buffer) return 0;
  canal.id = ids.Siguiente();
  canal.bucle = bucle;
  canal.porTocar = c.longitud - inicio;
  canal.lector.Situa(inicio);
  Rellena(canal, 0);
  Rellena(canal, 1);
  canal.buffer->SetVolumen(volumen);
  canal.buffer->Reanuda();
  return canales.emplace_back(std::move(canal)).id;
}

int64_t GestorSonidosStream::Duracion(std::string_view nombre) const {
  LectorWav lector;
  if (!lector.Abre(datos.CarpetaStreams() + std::string(nombre))) return 0;
  const CabeceraWav& c = lector.Cabecera();
  return static_cast<int64_t>(c.longitud / c.formato.Bloque()) * plataforma::kFrecuencia / c.formato.hz;
}

// A short loop goes round more than once in a half.
void GestorSonidosStream::Rellena(CanalStream& canal, size_t cualMitad) {
  LectorWav& lector = canal.lector;
  const CabeceraWav& c = lector.Cabecera();
  bloque.resize(canal.mitad);
  for (std::span resto(bloque); !resto.empty();) {
    if (canal.bucle && lector.Posicion() >= c.longitud) lector.Situa(c.inicioBucle);
    const size_t n = canal.bucle ? std::min(resto.size(), c.longitud - lector.Posicion()) : resto.size();
    lector.Lee(resto.first(n));
    resto = resto.subspan(n);
  }
  canal.buffer->Escribe(cualMitad * canal.mitad, bloque);
}

bool GestorSonidosStream::Sigue(CanalStream& canal) {
  const size_t cursor = canal.buffer->GetPosicion();
  if (cursor / canal.mitad != canal.mitadesTocadas % 2) Rellena(canal, canal.mitadesTocadas++ % 2);
  return canal.bucle || canal.mitadesTocadas * canal.mitad + cursor % canal.mitad < canal.porTocar;
}

void GestorSonidosStream::Actualiza() {
  std::erase_if(canales, [this](CanalStream& canal) { return !Sigue(canal); });
}

GestorSonidosStream::CanalStream* GestorSonidosStream::Busca(uint32_t id) {
  const auto canal = std::ranges::find(canales, id, &CanalStream::id);
  return canal == canales.end() ? nullptr : &*canal;
}

void GestorSonidosStream::Para(uint32_t id) {
  std::erase_if(canales, [id](const CanalStream& canal) { return canal.id == id; });
}

void GestorSonidosStream::Pausa(uint32_t id) {
  CanalStream* const canal = Busca(id);
  if (!canal) return;
  canal->pausado = true;
  canal->buffer->Pausa();
}

void GestorSonidosStream::Reanuda(uint32_t id) {
  CanalStream* const canal = Busca(id);
  if (!canal) return;
  canal->pausado = false;
  canal->buffer->Reanuda();
}

void GestorSonidosStream::SetVolumen(uint32_t id, float volumen) {
  if (CanalStream* canal = Busca(id)) canal->buffer->SetVolumen(volumen);
}

void GestorSonidosStream::GuardaEstado() {
  for (CanalStream& canal : canales) canal.buffer->Pausa();
  pilaEstados.push_back(std::exchange(canales, {}));
}

void GestorSonidosStream::RestauraEstado() {
  ParaTodo();
  if (pilaEstados.empty()) return;
  canales = std::move(pilaEstados.back());
  pilaEstados.pop_back();
  for (CanalStream& canal : canales)
    if (!canal.pausado) canal.buffer->Reanuda();
}

void GestorSonidosStream::ParaYDescartaTodo() {
  ParaTodo();
  pilaEstados.clear();
}
