#include "Medios/EngineGrafico/RejillaRects.h"

#include <gtest/gtest.h>

#include "Base/utils/GeneradorAleatorio.h"

TEST(RejillaRects, FindsEachOneThatMeetsARectangleOnce) {
  GeneradorAleatorio azar("RECTS");
  for (const int lado : {40, 900, 30000}) {
    const auto uno = [&] {
      const auto hasta = [&](int n) { return static_cast<int>(azar.Siguiente() % n); };
      return Rect{hasta(lado) - lado / 2, hasta(lado) - lado / 2, hasta(lado / 3), hasta(lado / 3)};
    };
    std::vector<Rect> rects(60);
    std::ranges::generate(rects, uno);
    const RejillaRects rejilla(rects);
    for (int vez = 0; vez < 200; ++vez) {
      const Rect r = vez == 0 ? Rect{-(1 << 30), -(1 << 30), INT32_MAX, INT32_MAX} : uno();
      std::vector<int> veces(rects.size()), esperadas;
      rejilla.Busca(r, [&](size_t i) { ++veces[i]; });
      for (const Rect& otro : rects)
        esperadas.push_back(otro.ancho && otro.alto && r.ancho && r.alto && SeSolapan(otro, r));
      ASSERT_EQ(veces, esperadas) << lado;
    }
  }
  RejillaRects().Busca({0, 0, 9, 9}, [](size_t) { FAIL(); });
}
