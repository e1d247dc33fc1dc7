#include "Medios/LibreriaGrafica/FuenteSimple.h"

#include <algorithm>
#include <cstdlib>

#include "Base/utils/LectorBytes.h"

bool FuenteSimple::Lee(std::span<const uint8_t> bytes) {
  if (LeeFichero(bytes)) return true;
  glifos.clear();
  mapa.fill(kSinGlifo);
  espaciado = 2;
  PonTamano(32);
  return false;
}

// Little-endian: the data block's size, the characters in a field of 260 bytes, spacing, line height (0:
// derived); then for each character its record of 16 bytes, for each the offset of its image, and the data
// block.
bool FuenteSimple::LeeFichero(std::span<const uint8_t> bytes) {
  LectorBytes lector(bytes);
  const uint32_t tamDatos = lector.U32();
  const std::string_view juego = lector.Texto(260);
  espaciado = lector.I32();
  altoLinea = lector.I32();
  if (std::abs(int64_t{espaciado}) > kMaximo || std::abs(int64_t{altoLinea}) > kMaximo) return false;

  glifos.assign(juego.size(), {});
  for (Registro& glifo : glifos) {
    glifo.ancho = lector.I32();
    glifo.alto = lector.I32();
    glifo.arriba = lector.I32();
    glifo.presente = lector.U32() & 0xFF;
    if (std::min(glifo.ancho, glifo.alto) < 0 ||
        std::max({int64_t{glifo.ancho}, int64_t{glifo.alto}, std::abs(int64_t{glifo.arriba})}) > kMaximo)
      glifo = {};
  }
  for (Registro& glifo : glifos) glifo.sitio = lector.U32();
  const auto bloque = lector.Toma(tamDatos);
  if (lector.Fallo() || !LeeDatos(bloque)) return false;

  mapa.fill(kSinGlifo);
  for (size_t i = 0; i < std::min<size_t>(juego.size(), kSinGlifo); ++i)
    mapa[static_cast<uint8_t>(juego[i])] = static_cast<uint8_t>(i);
  minusculas = std::any_of(&mapa['a'], &mapa['z'] + 1, [](uint8_t g) { return g != kSinGlifo; });
  const bool comun = std::all_of(glifos.begin(), glifos.end(),
                                 [this](const Registro& g) { return g.arriba == glifos[0].arriba; });
  baseComun = comun && !glifos.empty() ? glifos[0].arriba : kSinBase;
  if (altoLinea == 0) {
    const int alto = MideTexto(0, 0, juego).alto;
    altoLinea = alto + alto / 4;
  }
  return true;
}

Fuente::Glifo FuenteSimple::GetGlifo(unsigned codigo) const {
  const uint8_t indice = mapa[codigo & 0xFF];
  if (indice == kSinGlifo) return {};
  return glifos[indice];
}

void FuenteSimple::CuelgaDeY() {
  const int sobre = baseComun != kSinBase ? baseComun : -MideTexto(0, 0, "Hx").y;
  for (Registro& glifo : glifos) glifo.arriba -= sobre;
  if (baseComun != kSinBase) baseComun = 0;
}

int FuenteSimple::IndiceVisible(unsigned codigo) const {
  const uint8_t indice = mapa[codigo & 0xFF];
  return indice != kSinGlifo && glifos[indice].presente ? indice : -1;
}
