#include "Medios/EngineGrafico/MascaraProfundidad.h"

#include <algorithm>
#include <cmath>

#include "Medios/EngineGrafico/BloqueProfundidad.h"

// From a column on, both in 16.16.
void MascaraProfundidad::Llena(int y, int64_t x, int64_t paso, int cuenta, FilaDeMascara& bytes) const {
  std::fill_n(bytes.begin(), cuenta, kVisible);
  const std::span<const uint16_t> fila = bloque.Profundidad(y);
  const float umbral = pie.fondo + pie.alLado * static_cast<float>((x >> 16) - pie.columna) -
                       (y < pie.fila ? pie.subiendo * static_cast<float>(pie.fila - y)
                                     : pie.bajando * static_cast<float>(y - pie.fila));
  auto limite = static_cast<int64_t>(umbral * 65536);
  const auto alLado = static_cast<int64_t>(pie.alLado * static_cast<float>(paso));
  x -= int64_t{bloque.Sitio().x} << 16;
  // 65535 is the emptiness behind the mesh, which hides nothing.
  for (int i = 0; i < cuenta; ++i, x += paso, limite += alLado)
    if (const auto columna = static_cast<size_t>(x >> 16); columna < fila.size())
      bytes[static_cast<size_t>(i)] =
          fila[columna] < std::min<int64_t>(limite >> 16, 65535) ? kOculto : kVisible;
}

bool MascaraProfundidad::FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int nivelPedido) {
  const int finura = nivelPedido - nivel;
  if (finura >= 0)
    Llena(sitio.y + (fila << finura), int64_t{sitio.x + (x << finura)} << 16, int64_t{1} << (16 + finura),
          cuenta, bytes);
  return false;
}

bool MascaraProfundidad::FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float escala) {
  Llena(sitio.y + fila, int64_t{sitio.x + x} << 16, std::llround(escala * 65536), cuenta, bytes);
  return false;
}

std::unique_ptr<MascaraGrafica> MascaraProfundidad::TomaRecorte(const Rect& r, int umbral) {
  auto recorte = std::make_unique<MascaraProfundidad>(*this);
  recorte->Posiciona(r);
  if (umbral != 0) recorte->pie.fondo = static_cast<float>(umbral);
  return recorte;
}
