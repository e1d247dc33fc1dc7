#include "Medios/EngineGrafico/MascaraCompuesta.h"

#include <gmock/gmock.h>

#include "../../../sample/herramientas/EscritorMascara.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;

std::span<const uint8_t> Bytes(const std::string& s) {
  return {reinterpret_cast<const uint8_t*>(s.data()), s.size()};
}

std::vector<uint8_t> Fila(MascaraGrafica& m, int y, int x, int n, int nivel = 0) {
  FilaDeMascara bytes;
  bytes.fill(99);
  if (m.FilaMascara(y, x, n, bytes, nivel)) return std::vector<uint8_t>(static_cast<size_t>(n), kOculto);
  return {bytes.begin(), bytes.begin() + n};
}

// Letters: . visible, o edge, X hidden.
MascaraEnBytes Dibujo(std::vector<std::string_view> filas) {
  MascaraEnBytes m{static_cast<int>(filas[0].size()), static_cast<int>(filas.size()), {}};
  for (const std::string_view f : filas)
    for (const char c : f) m.valores.push_back(c == 'X' ? 2 : c == 'o' ? 1 : 0);
  return m;
}

PiezaMascara Pieza(const MascaraEnBytes& m, int x, int y) {
  return PiezaMascara::DeTramos({x, y, m.ancho, m.alto}, Bytes(MascaraEnTramos(m))).value();
}

TEST(PiezaMascara, BothCodingsGiveTheSamePixels) {
  // Slanted edges, steep and flat, thin lines, many gaps, noise; heights that end within a group of rows.
  GeneradorAleatorio azar("mascaras");
  const auto forma = [&](int tipo, int x, int y, int w) -> uint8_t {
    const int izquierda = tipo == 0   ? y
                          : tipo == 1 ? y * 30
                          : tipo == 2 ? 70 - y
                                      : 3,
              derecha = w - (tipo == 1 ? 1 : y % 5);
    if (tipo == 3) return x % 9 < 4 ? 2 : 0;
    if (tipo == 4) return static_cast<uint8_t>(azar.Siguiente() % 3);
    if (tipo == 5) return y % 3 == 0;
    return x < izquierda || x >= derecha ? 0 : x == izquierda || x == derecha - 1 ? 1 : 2;
  };
  for (int tipo = 0; tipo < 6; ++tipo)
    for (const int ancho : {1, 8, 77, 300, 1100}) {
      MascaraEnBytes m{ancho, 43, {}};
      for (int y = 0; y < m.alto; ++y)
        for (int x = 0; x < ancho; ++x) m.valores.push_back(forma(tipo, x, y, ancho));
      const Rect r{0, 0, m.ancho, m.alto};
      const auto tramos = PiezaMascara::DeTramos(r, Bytes(MascaraEnTramos(m)));
      const auto delta = PiezaMascara::DeDelta(r, Bytes(MascaraDelta(m).bytes));
      ASSERT_TRUE(tramos && delta);
      for (const PiezaMascara* p : {&*tramos, &*delta}) {
        MascaraCompuesta mascara;
        mascara.AnadePieza(*p);
        for (int y = 0; y < m.alto; ++y)
          ASSERT_THAT(Fila(mascara, y, 0, ancho), ElementsAreArray(m.Fila(y)))
              << tipo << " " << ancho << " " << y;
      }
    }
}

TEST(PiezaMascara, RowsThatLeaveTheirDataAreVisible) {
  const MascaraEnBytes m = Dibujo({"XXXX", "XXXX", "XXXX"});
  std::string bytes = MascaraEnTramos(m);
  bytes[4] = 100;  // the second row lies nowhere
  const auto pieza = PiezaMascara::DeTramos({0, 0, 4, 3}, Bytes(bytes));
  ASSERT_TRUE(pieza);
  EXPECT_EQ(pieza->Fila(0).size(), 1u);
  EXPECT_TRUE(pieza->Fila(1).empty());
  EXPECT_EQ(pieza->Fila(2).size(), 1u);

  EXPECT_FALSE(PiezaMascara::DeTramos({0, 0, 4, 300}, Bytes(bytes)));
  EXPECT_FALSE(PiezaMascara::DeTramos({0, 0, -4, 3}, Bytes(bytes)));
  EXPECT_FALSE(PiezaMascara::DeDelta({0, 0, 4, 3000}, Bytes(bytes)));
}

TEST(MascaraCompuesta, TheMostHiddenWins) {
  const PiezaMascara a = Pieza(Dibujo({"ooXX", "...."}), 10, 20), b = Pieza(Dibujo({"XooX"}), 11, 20);
  PiezaMascara apagada = Pieza(Dibujo({"XXXXXXXX"}), 8, 20);
  apagada.activa = false;

  MascaraCompuesta mascara;
  EXPECT_FALSE(mascara.TienePiezas());
  EXPECT_THAT(Fila(mascara, 0, 0, 5), ElementsAre(0, 1, 0, 1, 0));
  for (const PiezaMascara* p : std::initializer_list<const PiezaMascara*>{&a, &b, &apagada})
    mascara.AnadePieza(*p);
  mascara.Posiciona({9, 19, 8, 3});
  EXPECT_THAT(Fila(mascara, 0, 0, 8), ElementsAre(0, 0, 0, 0, 0, 0, 0, 0));
  EXPECT_THAT(Fila(mascara, 1, 0, 8), ElementsAre(0, 1, 2, 2, 2, 2, 0, 0));
  EXPECT_THAT(Fila(mascara, 1, 1, 3), ElementsAre(1, 2, 2));
  EXPECT_THAT(Fila(mascara, 2, 0, 8), ElementsAre(0, 0, 0, 0, 0, 0, 0, 0));

  // Every second pixel of every second row.
  mascara.Posiciona({9, 18, 8, 4});
  EXPECT_THAT(Fila(mascara, 1, 0, 4, 1), ElementsAre(0, 2, 2, 0));

  // A cut-out takes its own place.
  const auto recorte = mascara.TomaRecorte({12, 20, 2, 1}, 0);
  EXPECT_THAT(Fila(*recorte, 0, 0, 2), ElementsAre(2, 2));
  EXPECT_FALSE(mascara.TomaRecorte({0, 0, 5, 5}, 0)->TienePiezas());
}

// Rows that are hidden from end to end are part of the silhouette too.
TEST(MascaraCompuesta, ShowsTheSilhouetteOfWhatItHides) {
  const PiezaMascara muro = Pieza(Dibujo({"XXXX", "..XX"}), 0, 0);
  MascaraCompuesta mascara;
  mascara.AnadePieza(muro);
  mascara.Posiciona({0, 0, 4, 2});
  Superficie hoja(4, 2);
  AreaDibujo(hoja).PintaColorMascaraF(0, 0, 1, 4, 2, 7, &mascara);
  EXPECT_THAT(std::vector<uint16_t>(hoja.Fila(0), hoja.Fila(0) + 8), ElementsAre(7, 7, 7, 7, 0, 0, 7, 7));
}

}  // namespace
