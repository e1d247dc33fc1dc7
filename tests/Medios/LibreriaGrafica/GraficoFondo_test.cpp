// Background pictures with surfaces against a version that handles a pixel at a time.
#include <gtest/gtest.h>

#include <array>
#include <random>

#include "Medios/LibreriaGrafica/GraficoPixelsPlanos.h"
#include "Medios/LibreriaGrafica/GraficoPlanos.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

namespace {

constexpr int kAncho = 300, kAlto = 6, kPlanos = 3;

class Escena {
 public:
  Escena() {
    for (auto& t : texeles) t = static_cast<uint8_t>(azar());
    for (auto& c : colores) c = static_cast<uint16_t>(azar());
    for (PlanoFondo& p : planos) Sortea(p);
    SorteaTramos([](int clase) { return clase < 2 ? clase + 1 : clase < 3 ? 3 : 0; });
    Construye(soloPlanos, false);
    SorteaTramos([](int clase) { return std::array{1, 2, 130, 129}[static_cast<size_t>(clase)]; });
    Construye(conPixeles, true);
  }

  template <class G>
  void Compara(const G& g, unsigned modo, bool escalada) {
    const RutinaFila rutina = g.GetRutinaFila(modo, escalada, true);
    constexpr bool pixeles = std::is_same_v<G, GraficoPixelsPlanos>;
    ASSERT_EQ(rutina != nullptr, modo >= 1 && modo <= 5 && !(pixeles && (modo == 2 || modo == 5)));
    if (!rutina) return;
    for (int vez = 0; vez < 50; ++vez) {
      const int fila = Hasta(kAlto - 1), x = Hasta(kAncho - 1),
                paso = escalada ? 1000 + Hasta(150000) : 1 << 16;
      const int cuenta = escalada ? Hasta(400) : Hasta(kAncho - x);
      const int inicio = escalada ? (x << 16) + Hasta(0xFFFF) : x;
      std::vector<uint16_t> sale(static_cast<size_t>(cuenta) + 20);
      for (uint16_t& p : sale) p = static_cast<uint16_t>(azar());
      auto espera = sale;
      const auto planosFila = ColoresPlanos(g, fila);
      for (int i = 0; i < cuenta; ++i) {
        const int64_t columna = escalada ? (inicio + int64_t{i} * paso) >> 16 : x + i;
        if (columna >= kAncho) break;
        const auto c = static_cast<size_t>(columna);
        uint16_t& d = espera[static_cast<size_t>(10 + i)];
        const int clase = clases[pixeles][static_cast<size_t>(fila)][c], plano = planosFila[c];
        const uint16_t propio = colores[indices[static_cast<size_t>(fila)][c]];
        if constexpr (pixeles) {
          const bool exacta = (modo == 3) != escalada;
          if (clase <= 2)
            d = modo == 1 ? propio : exacta ? op565::Media().Uno(propio, d) : op565::Mitad().Uno(propio, d);
          if (plano >= 0 && clase == 2) d = op565::Mitad().Uno(static_cast<uint16_t>(plano), d);
          if (plano >= 0 && clase == 130) d = static_cast<uint16_t>(plano);
        } else if (plano >= 0 && (clase == 1 || clase == 2)) {
          const auto p = static_cast<uint16_t>(plano);
          const bool copia = modo == (clase == 1 ? 5 : 2) || (modo == 1 && clase == 1);
          const bool mezcla = modo == 3 || modo == 4 || (modo == 1 && clase == 2);
          if (copia || mezcla) d = copia ? p : op565::Mitad().Uno(p, d);
        }
      }
      rutina(g, {sale.data() + 10, cuenta, fila, inicio, paso, colores.data(), nullptr, 32});
      ASSERT_EQ(sale, espera) << "row " << fila << " from " << inicio << " step " << paso << " count "
                              << cuenta;
    }
  }

  GraficoPlanos soloPlanos;
  GraficoPixelsPlanos conPixeles;

 private:
  int Hasta(int maximo) { return static_cast<int>(azar() % (static_cast<unsigned>(maximo) + 1)); }

  void Sortea(PlanoFondo& p) {
    p.texeles = texeles.data();
    p.colores = colores.data();
    p.primeraFila = 1;
    for (int i = 0; i < 4; ++i) {
      const auto f = [&] { return static_cast<float>(Hasta(2000)) / 7 - 90; };
      p.caras.push_back({{f(), f(), f()},
                         {3, f(), f()},
                         i % 2 != 0,
                         f(),
                         f(),
                         f(),
                         f(),
                         Hasta(400000) - 200000,
                         Hasta(90000)});
    }
    for (int y = 1; y < kAlto; ++y) {
      p.filas.push_back(static_cast<uint32_t>(p.tramos.size()));
      for (int x = Hasta(60) - 20; x < kAncho;) {
        const int fin = x + 1 + Hasta(50);
        p.tramos.push_back(
            {static_cast<uint16_t>(Hasta(3)), static_cast<int16_t>(x), static_cast<int16_t>(fin)});
        x = fin + (Hasta(1) ? 0 : Hasta(40));
      }
    }
    p.filas.push_back(static_cast<uint32_t>(p.tramos.size()));
  }

  // The rows' runs, each of one class.
  template <class F>
  void SorteaTramos(const F& clase) {
    for (int y = 0; y < kAlto; ++y) {
      tramos[y].clear();
      for (int x = 0; x < kAncho;) {
        const int n = std::min(1 + Hasta(70), kAncho - x);
        tramos[y].push_back({clase(Hasta(3)), n});
        x += n;
      }
    }
  }

  template <class G>
  void Construye(G& g, bool conIndices) {
    std::vector<uint8_t> tabla, datos;
    for (size_t y = 0; y < kAlto; ++y) {
      for (int i = 0; i < 4; ++i) tabla.push_back(static_cast<uint8_t>(datos.size() >> (8 * i)));
      size_t x = 0;
      indices[y].resize(kAncho);
      for (const auto& [clase, n] : tramos[y]) {
        datos.push_back(static_cast<uint8_t>(clase));
        datos.push_back(static_cast<uint8_t>(n));
        if (conIndices) datos.push_back(0);
        for (int i = 0; i < n; ++i, ++x) {
          clases[conIndices][y].push_back(clase);
          if (!conIndices || clase & 0x80) continue;
          indices[y][x] = static_cast<uint8_t>(azar());
          datos.push_back(indices[y][x]);
        }
      }
    }
    ASSERT_TRUE(g.Carga(kAncho, kAlto, tabla, datos));
    for (const PlanoFondo& p : planos) g.planos.push_back(&p);
  }

  // The colour that the surfaces give each column of a row, or -1.
  template <class G>
  std::vector<int> ColoresPlanos(const G& g, int fila) {
    std::vector<int> salida(kAncho, -1);
    for (const GraficoFondo::Tramo& run : g.Fila(fila)) {
      struct Estado {
        int columna = -1;
        uint32_t u = 0, v = 0;
      } estados[kPlanos];
      for (int x = run.desde; x < run.fin; ++x)
        for (size_t i = 0; i < kPlanos && salida[static_cast<size_t>(x)] < 0; ++i)
          for (const PlanoFondo::Tramo& t : planos[i].Fila(fila)) {
            if (x < t.desde || x >= t.fin) continue;
            const PlanoFondo::Cara& cara = planos[i].caras[t.cara];
            Estado& e = estados[i];
            if (e.columna != x) {
              const auto borde = cara.En(fila);
              e.u = static_cast<uint32_t>(static_cast<int64_t>(borde.u * 65536) +
                                          int64_t{cara.du} * (x - t.desde));
              e.v = static_cast<uint32_t>(static_cast<int64_t>(borde.v * 65536) +
                                          int64_t{cara.dv} * (x - t.desde));
            }
            salida[static_cast<size_t>(x)] = colores[texeles[(e.v >> 16 & 255) * 256 + (e.u >> 16 & 255)]];
            e = {x + 1, e.u + static_cast<uint32_t>(cara.du), e.v + static_cast<uint32_t>(cara.dv)};
          }
    }
    return salida;
  }

  std::mt19937 azar{5};
  std::array<uint8_t, 65536> texeles;
  std::array<uint16_t, 256> colores;
  std::array<PlanoFondo, kPlanos> planos;
  std::vector<std::pair<int, int>> tramos[kAlto];
  std::vector<int> clases[2][kAlto];
  std::vector<uint8_t> indices[kAlto];
};

}  // namespace

TEST(GraficoFondo, EveryRoutineDrawsWhatOnePixelAtATimeDoes) {
  Escena escena;
  for (unsigned i = 0; i < 14; ++i) {
    SCOPED_TRACE(testing::Message() << "mode " << i / 2 << (i % 2 ? " scaled" : ""));
    escena.Compara(escena.soloPlanos, i / 2, i % 2);
    escena.Compara(escena.conPixeles, i / 2, i % 2);
  }
  EXPECT_EQ(GraficoPlanos().GetRutinaFila(1, false, false), nullptr);
}
