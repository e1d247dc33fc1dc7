#include "Medios/EngineGrafico/MascaraCompuesta.h"

#include <algorithm>
#include <cstring>

namespace {

// Puts a row of the piece over what others hide already; x is the row's column at which the bytes begin.
// Answers whether one run hides all of it.
bool Combina(std::span<const PiezaMascara::Tramo> tramos, int x, std::span<uint8_t> bytes) {
  const int cuenta = static_cast<int>(bytes.size());
  for (const PiezaMascara::Tramo& t : tramos) {
    const int desde = std::max(t.desde - x, 0), fin = std::min(t.fin - x, cuenta);
    if (desde >= fin) continue;
    const auto trozo = bytes.subspan(static_cast<size_t>(desde), static_cast<size_t>(fin - desde));
    if (t.valor == kOculto) {
      std::memset(trozo.data(), kOculto, trozo.size());
      if (fin - desde == cuenta) return true;
    } else {
      for (uint8_t& b : trozo) b = std::max<uint8_t>(b, t.valor);
    }
  }
  return false;
}

}  // namespace

void MascaraCompuesta::Vacia() {
  MascaraGrafica::Vacia();
  piezas.clear();
}

void MascaraCompuesta::AnadePiezas(std::span<const PiezaMascara> otras, const Rect& r) {
  for (const PiezaMascara& p : otras)
    if (SeSolapan(p.Sitio(), r)) AnadePieza(p);
}

bool MascaraCompuesta::FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivelPedido) {
  if (cuenta <= 0) return false;
  if (piezas.empty()) {
    for (int i = 0; i < cuenta; ++i) bytes[static_cast<size_t>(i)] = i & 1;
    return false;
  }
  const int finura = nivelPedido - nivel;
  if (finura < 0) return false;

  const std::span todos = std::span(bytes).first(static_cast<size_t>(cuenta) << finura);
  std::ranges::fill(todos, kVisible);
  for (const PiezaMascara* p : piezas) {
    const Rect& r = p->Sitio();
    const int y = sitio.y + (fila << finura) - r.y;
    if (y >= 0 && y < r.alto && Combina(p->Fila(y), sitio.x + (x << finura) - r.x, todos)) break;
  }
  if (finura > 0)
    for (size_t i = 0; i < static_cast<size_t>(cuenta); ++i) bytes[i] = bytes[i << finura];
  return false;
}

std::unique_ptr<MascaraGrafica> MascaraCompuesta::TomaRecorte(const Rect& r, int) {
  auto recorte = std::make_unique<MascaraCompuesta>();
  recorte->nivel = nivel;
  recorte->Posiciona(r);
  for (const PiezaMascara* p : piezas)
    if (SeSolapan(p->Sitio(), r)) recorte->AnadePieza(*p);
  return recorte;
}
