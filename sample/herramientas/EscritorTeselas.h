// Puts pictures of several sizes to a file of tiles, from which the game reads what is seen.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <limits>
#include <string>
#include <vector>

#include "EscritorBytes.h"
#include "Lienzo.h"
#include "Medios/EngineGrafico/TeselaImagen.h"

// Packs pictures into tiles made of blocks of 8 x 8 pixels, whose brightness and hue are indices
// into tables near the start of the file. Bytes therefore looks through all the pictures for their
// range of hues before it writes anything, and hands that range down through PonNivel and
// PonTesela to PonBloque. Offsets are filled in once the place they point to is reached. There
// must be at least one camera, and the first one's number of levels sets the shape of the offset
// table.
class EscritorTeselas {
 public:
  // A cell that shows the tile of another one once the scenery has changed.
  struct Cambio {
    uint32_t id;
    int columna, fila;
    uint32_t tesela;
  };
  struct Nivel {
    uint32_t zoom = 0;  // 0 for the full size
    int ancho = 0, alto = 0;
    std::vector<Tono> tonos;
    std::vector<Cambio> cambios;
    // Cells are numbered row by row from 0.
    std::vector<size_t> vacias;  // cells left out
  };
  // Each with the same number of levels, or none: it looks as the first one does.
  std::vector<std::vector<Nivel>> camaras;

  std::string Bytes() const {
    const Colores colores(*this);
    EscritorBytes e;
    e.Texto("FCDE", 4);
    e.Entero(0x20000);
    e.Entero(1);
    e.Ceros(32);
    // Filled in after the brightness and hue tables, when the place of the camera table is known.
    const size_t aTabla = e.Hueco();
    for (const auto& banco : kBancos)
      for (int i = 0; i < 16; ++i) e.Pon(Escalon(banco.desde, banco.hasta, i, 15));
    for (const Margen& m : {colores.cb, colores.cr})
      for (int i = 0; i < 32; ++i) e.Pon(Escalon(m.desde, m.hasta, i, 31));

    e.Llena(aTabla, e.bytes.size());
    e.Entero(camaras.size());
    e.Entero(camaras.front().size());
    const size_t aNiveles = e.bytes.size();
    e.Ceros(4 * camaras.size() * camaras.front().size());
    std::vector<size_t> primeros;  // where the first camera's levels are
    // Each camera fills one row of offsets. With five cameras of 3 levels the first one's row
    // starts 12 bytes into the table and the last one's at 0.
    for (size_t i = 0; i < camaras.size(); ++i) {
      // Five cameras begin with the last one.
      size_t hueco = aNiveles + 4 * camaras.front().size() * (camaras.size() == 5 ? (i + 1) % 5 : i);
      // A camera without levels keeps the first one's offsets, so its pictures aren't written
      // again.
      std::vector<size_t> lugares = primeros;
      if (!camaras[i].empty()) lugares.clear();
      for (const Nivel& nivel : camaras[i]) {
        lugares.push_back(e.bytes.size());
        PonNivel(e, nivel, colores);
      }
      if (i == 0) primeros = lugares;
      for (const size_t lugar : lugares) {
        e.Llena(hueco, lugar);
        hueco += 4;
      }
    }
    return e.bytes;
  }

 private:
  struct Margen {
    float desde, hasta;
  };
  struct Yuv {
    float y, cb, cr;
  };

  // Wide ranges of brightness for edges, narrow ones with finer steps for all else.
  static constexpr std::array<Margen, 16> kBancos{{{0, 255},
                                                   {0, 128},
                                                   {32, 160},
                                                   {64, 192},
                                                   {96, 224},
                                                   {127, 255},
                                                   {0, 60},
                                                   {22, 82},
                                                   {44, 104},
                                                   {66, 126},
                                                   {88, 148},
                                                   {110, 170},
                                                   {132, 192},
                                                   {154, 214},
                                                   {176, 236},
                                                   {195, 255}}};

  static uint8_t Escalon(float desde, float hasta, int i, int ultimo) {
    return static_cast<uint8_t>(
        std::lround(desde + (hasta - desde) * static_cast<float>(i) / static_cast<float>(ultimo)));
  }
  // The reverse of Escalon: in the bank from 32 to 160, 100 gives 7.97 of 15 and so step 8, which
  // stands for 100 again. The least width of 1 avoids a division by zero when all hues are the
  // same.
  static uint32_t Cercano(const Margen& m, float v, int ultimo) {
    const float parte = (v - m.desde) / std::max(m.hasta - m.desde, 1.0f);
    return static_cast<uint32_t>(std::clamp(parte, 0.0f, 1.0f) * static_cast<float>(ultimo) + 0.5f);
  }

  static Yuv DeTono(const Tono& t) {
    // With the channels held to 0 to 255 the hues stay between about 0.5 and 255.5, which Escalon
    // rounds into a byte.
    const auto canal = [&](size_t i) { return std::clamp(t[i], 0.0f, 255.0f); };
    const float y = 0.299f * canal(0) + 0.587f * canal(1) + 0.114f * canal(2);
    return {y, 128 + 0.564f * (canal(2) - y), 128 + 0.713f * (canal(0) - y)};
  }

  // The hues that the pictures have.
  struct Colores {
    explicit Colores(const EscritorTeselas& e) {
      for (const auto& camara : e.camaras)
        for (const Nivel& nivel : camara)
          for (const Tono& t : nivel.tonos) {
            const Yuv c = DeTono(t);
            cb = {std::min(cb.desde, c.cb), std::max(cb.hasta, c.cb)};
            cr = {std::min(cr.desde, c.cr), std::max(cr.hasta, c.cr)};
          }
    }
    // Starting at 128, the hue of grey, means that both ranges always hold it.
    Margen cb{128, 128}, cr{128, 128};
  };

  // Beyond the picture its edge goes on.
  struct Pixeles {
    explicit Pixeles(const Nivel& n) : ancho(n.ancho), alto(n.alto) {
      std::ranges::transform(n.tonos, std::back_inserter(valores), DeTono);
    }
    const Yuv& En(int x, int y) const {
      // The last tiles reach past the right and lower borders; in a picture 300 wide, x 310 reads
      // column 299.
      return valores[static_cast<size_t>(std::min(y, alto - 1) * ancho + std::min(x, ancho - 1))];
    }
    int ancho, alto;
    std::vector<Yuv> valores;
  };

  static void PonNivel(EscritorBytes& e, const Nivel& nivel, const Colores& colores) {
    const int columnas = (nivel.ancho + kLadoTesela - 1) / kLadoTesela,
              filas = (nivel.alto + kLadoTesela - 1) / kLadoTesela;
    for (const uint32_t v :
         {nivel.zoom, static_cast<uint32_t>(nivel.ancho), static_cast<uint32_t>(nivel.alto), 0u,
          static_cast<uint32_t>(nivel.cambios.size())})
      e.Entero(v);
    const auto vacia = [&](int celda) {
      return std::ranges::count(nivel.vacias, static_cast<size_t>(celda)) > 0;
    };
    // Counts only the cells that have a tile, in the order in which the tiles are written below:
    // four cells with the second left out give 0, 0xFFFF, 1, 2.
    uint16_t tesela = 0;
    for (int i = 0; i < columnas * filas; ++i) e.Pon(vacia(i) ? uint16_t{0xFFFF} : tesela++);
    // The tile number is written as given, without regard to the cells left out.
    for (const Cambio& c : nivel.cambios) {
      e.Entero(c.id);
      e.Entero(c.columna);
      e.Entero(c.fila);
      e.Entero(c.tesela);
    }
    const Pixeles pixeles(nivel);
    for (int i = 0; i < columnas * filas; ++i)
      if (!vacia(i)) PonTesela(e, pixeles, i % columnas * kLadoTesela, i / columnas * kLadoTesela, colores);
  }

  static void PonTesela(EscritorBytes& e, const Pixeles& pixeles, int x0, int y0, const Colores& colores) {
    e.bytes.append(8, '\xFF');
    for (int y = y0; y < y0 + kLadoTesela; y += 8)
      for (int x = x0; x < x0 + kLadoTesela; x += 8) PonBloque(e, pixeles, x, y, colores);
  }

  static void PonBloque(EscritorBytes& e, const Pixeles& pixeles, int x0, int y0, const Colores& colores) {
    const auto en = [&](int x, int y) -> const Yuv& { return pixeles.En(x0 + x, y0 + y); };
    // Word 0 holds the banks of the four quarters, words 1 to 5 sixteen hues of ten bits, and
    // words 6 to 13 one row of brightness each, four bits a pixel with the leftmost highest.
    std::array<uint32_t, 14> palabras{};
    for (int cuarto = 0; cuarto < 4; ++cuarto) {
      const int qx = cuarto % 2 * 4, qy = cuarto / 2 * 4;
      // The wrong way round, so that the first pixel sets both ends.
      Margen claridad{255, 0};
      for (int i = 0; i < 16; ++i) {
        const float y = en(qx + i % 4, qy + i / 4).y;
        claridad = {std::min(claridad.desde, y), std::max(claridad.hasta, y)};
      }
      const size_t banco = BancoPara(claridad);
      palabras[0] |= static_cast<uint32_t>(banco) << (12 - 4 * cuarto);
      for (int i = 0; i < 16; ++i) {
        const int x = qx + i % 4, y = qy + i / 4;
        palabras[static_cast<size_t>(6 + y)] |= Cercano(kBancos[banco], en(x, y).y, 15) << (28 - 4 * x);
      }
    }
    for (int grupo = 0; grupo < 16; ++grupo) {
      float cb = 0, cr = 0;
      for (int i = 0; i < 4; ++i) {
        // Each hue is the mean of 2 x 2 pixels.
        const Yuv c = en(grupo % 4 * 2 + i % 2, grupo / 4 * 2 + i / 2);
        cb += c.cb / 4;
        cr += c.cr / 4;
      }
      const uint32_t tono = Cercano(colores.cb, cb, 31) << 5 | Cercano(colores.cr, cr, 31);
      for (int bit = 0; bit < 10; ++bit) {
        // Goes bit by bit because a hue can lie across two words: the fourth starts at bit 30,
        // with two bits in word 1 and eight in word 2.
        const int lugar = grupo * 10 + bit;
        palabras[static_cast<size_t>(1 + lugar / 32)] |= (tono >> (9 - bit) & 1) << (31 - lugar % 32);
      }
    }
    for (const uint32_t p : palabras) e.Entero(p);
  }

  // The one with the finest steps that holds them all.
  static size_t BancoPara(const Margen& claridad) {
    size_t mejor = 0;
    float error = std::numeric_limits<float>::max();
    for (size_t i = 0; i < kBancos.size(); ++i) {
      const Margen& b = kBancos[i];
      // The width / 30 is half a step, the most that rounding can miss by. Brightness from 100 to
      // 140 costs 2 in the bank from 88 to 148 but 4.27 in that from 96 to 224. A narrow bank can
      // still win if it falls short by little: 21 to 82 costs 1 + 2 in the one from 22 to 82.
      const float fuera = std::max({b.desde - claridad.desde, claridad.hasta - b.hasta, 0.0f});
      if (const float suyo = fuera + (b.hasta - b.desde) / 30; suyo < error) {
        error = suyo;
        mejor = i;
      }
    }
    return mejor;
  }
};
