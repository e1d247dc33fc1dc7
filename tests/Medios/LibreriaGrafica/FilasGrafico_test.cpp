// Every row routine against one that handles a pixel at a time, on random rows.
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>
#include <random>
#include <vector>

#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/GraficoRLE16.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

namespace {

enum Clase { kPixels8, kPixels16, kRLE, kRLE16, kRaster };

constexpr int kAncho = 700, kFilas = 4, kNivel = 11;

class Juez {
 public:
  explicit Juez(Clase c) : clase(c), azar(static_cast<unsigned>(c) + 1) {
    for (uint16_t& p : paleta) p = static_cast<uint16_t>(azar());
    for (int y = 0; y < kFilas; ++y) Sortea(y);
    Construye();
  }

  void Compara(unsigned modo, bool escalada, bool conMascara) {
    const RutinaFila rutina = grafico->GetRutinaFila(modo, escalada, conMascara);
    ASSERT_EQ(rutina != nullptr, Existe(modo, escalada, conMascara));
    if (!rutina) return;
    for (int vez = 0; vez < 60; ++vez) {
      const int fila = Hasta(kFilas - 1), paso = escalada ? 1 + Hasta(vez % 2 ? 70000 : 300000) : 1 << 16;
      const int x = Hasta(kAncho + (escalada ? 9 : -1)), cuenta = escalada ? Hasta(900) : Hasta(kAncho - x);
      const int inicio = escalada ? (x << 16) + Hasta(0xFFFF) : x;

      std::vector<uint8_t> mascara(std::max(kAncho - x, 0));
      for (size_t i = 0; i < mascara.size(); ++i) mascara[i] = i && Hasta(9) ? mascara[i - 1] : Hasta(2);
      std::vector<uint16_t> sale(cuenta + 20);
      for (uint16_t& p : sale) p = static_cast<uint16_t>(azar());
      std::vector<uint16_t> espera = sale;

      for (int i = 0; i < cuenta; ++i) {
        const int64_t columna = escalada ? (inicio + int64_t{i} * paso) >> 16 : x + i;
        if (columna >= kAncho) break;
        uint16_t& d = espera[10 + (modo == 0 ? cuenta - 1 - i : i)];
        d = Pixel(modo, escalada, conMascara ? mascara[columna - x] : -1, clases[fila][columna],
                  colores[fila][columna], d);
      }
      rutina(*grafico, {sale.data() + 10, cuenta, fila, inicio, paso, paleta.data(), mascara.data(), kNivel});
      ASSERT_EQ(sale, espera) << "row " << fila << " from " << inicio << " step " << paso << " count "
                              << cuenta;
    }
  }

 private:
  int Hasta(int maximo) { return static_cast<int>(azar() % (static_cast<unsigned>(maximo) + 1)); }
  bool ConPaleta() const { return clase == kPixels8 || clase == kRLE; }

  void Sortea(int y) {
    const bool tramos = clase != kPixels8 && clase != kPixels16;
    for (int x = 0; x < kAncho;) {
      auto c = tramos ? static_cast<ClaseTramo>(Hasta(2)) : ClaseTramo::Lleno;
      if (clase == kRLE16 && c == ClaseTramo::Borde) c = ClaseTramo::Lleno;
      for (int n = 1 + Hasta(Hasta(5) ? 12 : 400); n > 0 && x < kAncho; --n, ++x) {
        clases[y].push_back(c);
        indices[y].push_back(static_cast<uint8_t>(azar()));
        colores[y].push_back(ConPaleta() ? paleta[indices[y][x]] : static_cast<uint16_t>(azar()));
      }
    }
  }

  template <class G, class Pixel>
  void Comprime(const std::vector<Pixel>* filas) {
    auto g = std::make_unique<G>();
    g->Empieza(kAncho);
    for (int y = 0; y < kFilas; ++y) g->AnadeFila(filas[y].data(), clases[y].data());
    grafico = std::move(g);
  }
  void Construye() {
    if (clase == kRLE) return Comprime<GraficoRLE>(indices);
    if (clase == kRLE16) return Comprime<GraficoRLE16>(colores);
    if (clase == kRaster) return Comprime<BufferRaster>(colores);
    auto g = std::make_unique<GraficoPixels>();
    ASSERT_TRUE(g->Crea(kAncho, kFilas, clase == kPixels8 ? 8 : 16));
    for (int y = 0; y < kFilas; ++y) {
      if (clase == kPixels8)
        std::copy(indices[y].begin(), indices[y].end(), g->Fila<uint8_t>(y));
      else
        std::copy(colores[y].begin(), colores[y].end(), g->Fila<uint16_t>(y));
    }
    grafico = std::move(g);
  }

  bool Existe(unsigned modo, bool escalada, bool conMascara) const {
    if (modo == 0) return clase == kRLE && !escalada && !conMascara;
    return modo <= (clase == kRLE16 ? 5u : 6u);
  }

  template <class F>
  static uint16_t PorCanal(uint16_t s, uint16_t d, F f) {
    return static_cast<uint16_t>(f(s >> 11, d >> 11, 31) << 11 | f(s >> 5 & 63, d >> 5 & 63, 63) << 5 |
                                 f(s & 31, d & 31, 31));
  }
  static uint16_t Mitad(uint16_t s, uint16_t d) {
    return PorCanal(s, d, [](int a, int b, int) { return a / 2 + b / 2; });
  }
  static uint16_t Media(uint16_t s, uint16_t d) {
    return PorCanal(s, d, [](int a, int b, int) { return (a + b) / 2; });
  }

  uint16_t Pixel(unsigned modo, bool escalada, int mascara, ClaseTramo c, uint16_t s, uint16_t d) const {
    const bool borde = c == ClaseTramo::Borde;
    if (c == ClaseTramo::Transparente || mascara == 2) return d;
    if (mascara == 1 && escalada && ConPaleta() && (modo == 3 || modo == 4 || (modo == 1 && borde))) return d;
    switch (modo) {
      case 2: return PorCanal(s, d, [](int a, int b, int) { return std::max(b - a, 0); });
      case 3: return Mitad(s, d);
      case 4: return clase == kPixels16 && mascara < 0 ? Media(s, d) : Mitad(s, d);
      case 5: return PorCanal(s, d, [](int a, int b, int m) { return std::min(a + b, m); });
      case 6:
        return PorCanal(borde ? Media(s, d) : s, d,
                        [](int a, int b, int) { return (a * kNivel + b * (32 - kNivel)) / 32; });
      default: return borde || mascara == 1 ? Mitad(s, d) : s;
    }
  }

  Clase clase;
  std::mt19937 azar;
  std::array<uint16_t, 256> paleta;
  std::vector<ClaseTramo> clases[kFilas];
  std::vector<uint8_t> indices[kFilas];
  std::vector<uint16_t> colores[kFilas];
  std::unique_ptr<Grafico> grafico;
};

}  // namespace

TEST(FilasGrafico, EveryRoutineDrawsWhatOnePixelAtATimeDoes) {
  for (const Clase clase : {kPixels8, kPixels16, kRLE, kRLE16, kRaster}) {
    Juez juez(clase);
    for (unsigned i = 0; i < 4 * 8; ++i) {
      SCOPED_TRACE(testing::Message() << "class " << clase << " mode " << i / 4 << (i & 1 ? " scaled" : "")
                                      << (i & 2 ? " masked" : ""));
      juez.Compara(i / 4, i & 1, i & 2);
    }
  }
}
