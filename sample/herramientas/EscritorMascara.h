// The two codings of a piece of scenery's outline, from one byte a pixel: 0 visible, 1 edge, 2 hidden.
#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "EscritorBytes.h"

// Turns a mask into bytes in two ways. MascaraEnTramos codes each row alone as run lengths, while
// MascaraDelta takes eight rows at a time, tries spans and blocks on them and keeps one. In both a
// table of offsets comes first and counts from its own end, so the rows are gathered apart and
// joined to it last.
struct MascaraEnBytes {
  int ancho = 0, alto = 0;
  std::vector<uint8_t> valores;  // row by row
  std::span<const uint8_t> Fila(int y) const {
    return std::span(valores).subspan(static_cast<size_t>(y) * static_cast<size_t>(ancho),
                                      static_cast<size_t>(ancho));
  }
};

// Count bytes that take turns: visible, edge, hidden, edge. A longer run goes on after three empty ones.
inline std::string MascaraEnTramos(const MascaraEnBytes& m) {
  // Each pixel must be 0, 1 or 2, as x moves on only when a turn matches. 300 visible pixels give
  // 255, 0, 0, 0, 45.
  constexpr std::array<uint8_t, 4> turnos{0, 1, 2, 1};
  EscritorBytes tabla;
  std::string filas;
  for (int y = 0; y < m.alto; ++y) {
    tabla.Entero(filas.size());
    const auto fila = m.Fila(y);
    size_t turno = 0;
    for (size_t x = 0; x < fila.size(); turno = (turno + 1) % 4) {
      size_t n = 0;
      while (x < fila.size() && fila[x] == turnos[turno] && n < 255) ++x, ++n;
      filas.push_back(static_cast<char>(n));
    }
  }
  return tabla.bytes + filas;
}

// Groups of eight rows, each as hidden spans that move from row to row, or as blocks of 8 x 8 pixels where
// that is shorter or the only way.
class MascaraDelta {
 public:
  explicit MascaraDelta(const MascaraEnBytes& mascara) : m(mascara) {
    EscritorBytes tabla;
    std::string grupos;
    // A height that is a multiple of 8 gets one more entry, which points to the end: 16 rows give
    // three entries, as 20 do.
    for (int y = 0; y / 8 <= m.alto / 8; y += 8) {
      tabla.Entero(grupos.size());
      if (y >= m.alto) break;
      const std::string bloques = Bloques(y), segmentos = Segmentos(y);
      grupos += !segmentos.empty() && segmentos.size() <= bloques.size() ? segmentos : bloques;
    }
    bytes = tabla.bytes + grupos;
  }
  std::string bytes;

 private:
  struct Segmento {
    int desde, fin;
    bool izquierdo, derecho;  // its first and last pixels are edges
    bool operator==(const Segmento&) const = default;
  };

  static constexpr size_t kMaxSegmentos = 6;

  std::vector<Segmento> Parte(int y) const {
    std::vector<Segmento> salida;
    const auto fila = m.Fila(y);
    for (int x = 0; x < m.ancho;) {
      const auto en = [&](int i) { return i < m.ancho ? fila[static_cast<size_t>(i)] : 0; };
      if (en(x) == 0) {
        ++x;
        continue;
      }
      Segmento s{x, x, en(x) == 1, false};
      if (s.izquierdo) ++x;
      while (en(x) == 2) ++x;
      // A lone edge pixel counts as the first one only: 0 1 2 2 1 gives desde 1 and fin 5 with
      // both edges, 0 1 0 gives 1 and 2 with just izquierdo.
      if (en(x) == 1 && x > s.desde) s.derecho = true, ++x;
      s.fin = x;
      salida.push_back(s);
    }
    return salida;
  }

  // Empty when the group doesn't fit this coding.
  std::string Segmentos(int primera) const {
    const int filas = std::min(8, m.alto - primera);
    std::vector<std::vector<Segmento>> partes;
    for (int i = 0; i < filas; ++i) {
      partes.push_back(Parte(primera + i));
      if (partes.back().size() > kMaxSegmentos) return {};
    }
    // desde and fin have ten bits each in the long record, and fin can equal the width.
    if (m.ancho > 1023) return {};

    // What the reader has at each moment.
    struct Estado {
      // Each row is foreseen by moving the spans of the row before, and only what differs is
      // written. Eight rows with the same single span take 6 bytes.
      int desde = 0, fin = 0, mueveDesde = 0, mueveFin = 0;
      bool izquierdo = false, derecho = false;
    };
    std::array<Estado, kMaxSegmentos> estado;
    size_t cuantos = 0;
    std::string salida(1, '\0');
    for (int i = 0; i < filas; ++i) {
      const auto& fila = partes[static_cast<size_t>(i)];
      for (size_t j = 0; j < cuantos; ++j) {
        estado[j].desde += estado[j].mueveDesde;
        estado[j].fin += estado[j].mueveFin;
      }
      const auto* sigue = i + 1 < filas && partes[static_cast<size_t>(i) + 1].size() == fila.size()
                              ? &partes[static_cast<size_t>(i) + 1]
                              : nullptr;
      std::string registros;
      uint8_t control = 0;
      const bool otros = i == 0 || fila.size() != cuantos;
      for (size_t j = 0; j < fila.size(); ++j) {
        const Segmento& s = fila[j];
        // The move leads to the next row, cut to 7 pixels so that adding 7 fits four bits. It is 0
        // in the last row or where the number of spans changes.
        const int dDesde = sigue ? std::clamp((*sigue)[j].desde - s.desde, -7, 7) : 0;
        const int dFin = sigue ? std::clamp((*sigue)[j].fin - s.fin, -7, 7) : 0;
        Estado& e = estado[j];
        const Estado nuevo{s.desde, s.fin, dDesde, dFin, s.izquierdo, s.derecho};
        const bool aqui = e.desde == s.desde && e.fin == s.fin;
        const bool igual = aqui && e.mueveDesde == dDesde && e.mueveFin == dFin &&
                           e.izquierdo == s.izquierdo && e.derecho == s.derecho;
        if (igual && !otros) continue;
        control |= static_cast<uint8_t>(2 << j);
        const int masDesde = dDesde - e.mueveDesde, masFin = dFin - e.mueveFin;
        const uint32_t bordes = (s.derecho ? 4u : 0u) | (s.izquierdo ? 8u : 0u);
        // The short record alters the moves by -1, 0 or 1 and has bit 0 clear, where the long one
        // sets it. Both edges, masFin 0 and masDesde 1 give 12 + 16 + 128 = 156.
        if (!otros && aqui && std::abs(masDesde) <= 1 && std::abs(masFin) <= 1) {
          registros.push_back(static_cast<char>(bordes | static_cast<uint32_t>(masFin + 1) << 4 |
                                                static_cast<uint32_t>(masDesde + 1) << 6));
        } else {
          const uint32_t largo = 1 | bordes | static_cast<uint32_t>(dFin + 7) << 4 |
                                 static_cast<uint32_t>(dDesde + 7) << 8 | static_cast<uint32_t>(s.fin) << 12 |
                                 static_cast<uint32_t>(s.desde) << 22;
          for (int k = 0; k < 4; ++k) registros.push_back(static_cast<char>(largo >> 8 * k));
        }
        e = nuevo;
      }
      // Odd means a new number of spans, all of them written: 3 spans give 7. Even marks the
      // changed ones: the first and third give 2 + 8 = 10.
      if (otros) control = static_cast<uint8_t>(fila.size() * 2 + 1);
      cuantos = fila.size();
      if (!otros && registros.empty()) continue;
      // The first row is always written, so this byte is always odd; Bloques leaves its lowest two
      // bits clear, which tells the codings apart.
      salida[0] = static_cast<char>(salida[0] | 1 << i);
      salida.push_back(static_cast<char>(control));
      salida += registros;
    }
    return salida;
  }

  std::string Bloques(int primera) const {
    const int filas = std::min(8, m.alto - primera);
    // Two bits a block after one empty slot: 640 pixels have 80 blocks in slots 1 to 80, which
    // take 21 bytes.
    std::string cabecera(static_cast<size_t>((m.ancho / 8 + 1) / 4 + 1), '\0'), explicitos;
    for (int x = 0; x < m.ancho; x += 8) {
      const int ancho = std::min(8, m.ancho - x);
      const uint8_t primero = m.Fila(primera)[static_cast<size_t>(x)];
      bool uniforme = true;
      // Two bytes a row, the leftmost pixel lowest. Places beyond the mask stay 0 and don't count
      // for uniforme.
      std::string pixeles(16, '\0');
      for (int y = 0; y < filas; ++y)
        for (int i = 0; i < ancho; ++i) {
          const uint8_t v = m.Fila(primera + y)[static_cast<size_t>(x + i)];
          uniforme &= v == primero;
          char& b = pixeles[static_cast<size_t>(2 * y + i / 4)];
          b = static_cast<char>(b | v << i % 4 * 2);
        }
      const size_t ranura = static_cast<size_t>(x / 8 + 1);
      char& b = cabecera[ranura / 4];
      // 0 to 2 fills the whole block; 3 says that its 16 bytes follow the header, in the order of
      // the blocks.
      b = static_cast<char>(b | (uniforme ? primero : 3) << ranura % 4 * 2);
      if (!uniforme) explicitos += pixeles;
    }
    return cabecera + explicitos;
  }

  const MascaraEnBytes& m;
};
