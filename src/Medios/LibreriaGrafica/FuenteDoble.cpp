#include "Medios/LibreriaGrafica/FuenteDoble.h"

#include <algorithm>
#include <bitset>
#include <vector>

#include "Base/utils/LectorBytes.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

struct FuenteDoble::Tablas {
  struct Imagen {
    int ancho, alto, paso;  // paso: bytes a row
    const uint8_t* bits;    // most significant first; a clear bit is ink
  };
  // None for a character without a glyph.
  const Imagen* Busca(unsigned codigo) const {
    const int32_t i = codigo < indice.size() ? indice[codigo] : -1;
    return i < 0 ? nullptr : &imagenes[i];
  }

  std::bitset<256> iniciales;   // lead bytes
  std::vector<int32_t> indice;  // character to image, -1: none
  std::vector<Imagen> imagenes;
  std::vector<uint8_t> bloque;
};

std::weak_ptr<const FuenteDoble::Tablas> FuenteDoble::comunes;

bool FuenteDoble::TomaComunes() { return (tablas = comunes.lock()) != nullptr; }

// Little-endian: number of glyphs, line height, the data block's size; for each glyph its character and
// offset; the data block, in which a glyph is its width, height, bytes a row and rows.
bool FuenteDoble::Lee(std::span<const uint8_t> bytes) {
  LectorBytes lector(bytes);
  const unsigned cuantos = lector.U16();
  const int alto = lector.U16();
  const uint32_t tamDatos = lector.U32();
  LectorBytes entradas(lector.Toma(6 * cuantos));
  const auto datos = lector.Toma(tamDatos);
  if (lector.Fallo() || alto > kMaximo) return false;

  auto nuevas = std::make_shared<Tablas>();
  nuevas->bloque.assign(datos.begin(), datos.end());
  nuevas->indice.assign(0x10000, -1);
  for (unsigned i = 0; i < cuantos; ++i) {
    const uint16_t codigo = entradas.U16();
    nuevas->iniciales.set(codigo >> 8);
    LectorBytes glifo(nuevas->bloque);
    glifo.Ve(entradas.U32());
    const int ancho = glifo.U8(), filas = glifo.U8(), paso = glifo.U8();
    const auto bits = glifo.Toma(static_cast<size_t>(filas) * paso);
    const bool entero = !glifo.Fallo() && ancho <= paso * 8;
    nuevas->indice[codigo] = entero ? static_cast<int32_t>(nuevas->imagenes.size()) : -1;
    if (entero) nuevas->imagenes.push_back({ancho, filas, paso, bits.data()});
  }
  comunes = tablas = std::move(nuevas);
  PonTamano(alto);
  return true;
}

bool FuenteDoble::EsByteInicial(uint8_t c) const { return tablas && tablas->iniciales[c]; }

Fuente::Glifo FuenteDoble::GetGlifo(unsigned codigo) const {
  const auto* imagen = tablas ? tablas->Busca(codigo) : nullptr;
  if (!imagen) return {};
  const int parte = AMitad() ? 2 : 1;
  return {imagen->ancho / parte, imagen->alto / parte, baseComun};
}

void FuenteDoble::PintaCaracter(const AreaDibujo& area, int x, int y, unsigned codigo, uint16_t color,
                                unsigned) const {
  const Glifo glifo = GetGlifo(codigo);
  const auto visible = area.Recorta({x, y - glifo.arriba, glifo.ancho, glifo.alto});
  if (!visible) return;
  const auto& imagen = *tablas->Busca(codigo);
  const auto tinta = [&](int columna, int fila) {
    return !(imagen.bits[fila * imagen.paso + columna / 8] >> (7 - columna % 8) & 1);
  };
  for (int i = 0; i < visible.r.alto; ++i) {
    uint16_t* destino = area.GetSuperficie()->Fila(visible.r.y + i) + visible.r.x;
    for (int j = 0; j < visible.r.ancho; ++j) {
      const int columna = visible.saltaX + j, fila = visible.saltaY + i;
      // At half size a pixel has ink when any of the four it stands for has.
      const bool hay = AMitad() ? tinta(2 * columna, 2 * fila) || tinta(2 * columna + 1, 2 * fila) ||
                                      tinta(2 * columna, 2 * fila + 1) || tinta(2 * columna + 1, 2 * fila + 1)
                                : tinta(columna, fila);
      if (hay) destino[j] = color;
    }
  }
}
