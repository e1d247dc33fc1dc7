#include "Medios/LibreriaGrafica/Fuente.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <span>
#include <string>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/ConfiguracionFuentes.h"
#include "Jugador/Aplicacion/FuentesAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"

using namespace std::string_literals;

namespace {

std::string Le(int32_t valor, int bytes = 4) {
  std::string s;
  for (; bytes > 0; --bytes, valor >>= 8) s += static_cast<char>(valor);
  return s;
}

struct Glifo {
  char letra;
  int ancho, alto, arriba;
  std::string pixeles;  // digits; empty: only a width
};

// A single-colour font: 1 pixel between characters.
std::string Fnm(const std::vector<Glifo>& glifos, int altoLinea = 0) {
  std::string juego, registros, sitios, datos;
  for (const Glifo& g : glifos) {
    juego += g.letra;
    registros += Le(g.ancho) + Le(g.alto) + Le(g.arriba) + Le(!g.pixeles.empty());
    sitios += Le(static_cast<int32_t>(datos.size()));
    for (const char c : g.pixeles) datos += static_cast<char>(c - '0');
  }
  juego.resize(260);
  return Le(static_cast<int32_t>(datos.size())) + juego + Le(1) + Le(altoLinea) + registros + sitios + datos;
}

// Two colours; a glyph of 3 x 2: an edge and two full pixels; one full pixel in the middle.
std::string Fnc() {
  const std::string tramos = "\0\1\1\2\1\2"s + "\1\0\1\2\0\1"s;
  const std::string datos = Le(3) + "\0\0\0\xFF\xFF\xFF\x80\0\0"s + Le(12) + Le(0) + Le(6) + tramos;
  std::string juego = "AB";
  juego.resize(260);
  const std::string registro = Le(3) + Le(2) + Le(1);
  return Le(static_cast<int32_t>(datos.size())) + juego + Le(1) + Le(0) + registro + Le(1) + registro +
         Le(0) + Le(13) + Le(13) + datos;
}

const std::vector<Glifo> kGlifos = {{'A', 3, 2, 1, "210012"}, {'B', 2, 3, 1, "222222"}, {' ', 4, 0, 1, ""}};

class Fuentes : public Entorno {
 protected:
  std::unique_ptr<Fuente> Haz(const std::string& bytes, const char* nombre = "F.FNM") {
    Pon(nombre, bytes);
    return Fuente::Crea(nombre);
  }
  // What the text paints on black, one digit for each distinct pixel value given.
  static std::string Pinta(const Fuente& fuente, int x, int y, std::string_view texto, unsigned modo = 1,
                           uint16_t fondo = 0) {
    Superficie s(8, 4);
    for (int i = 0; i < 4; ++i) std::fill_n(s.Fila(i), 8, fondo);
    AreaDibujo(s).TextoFuente(fuente, x, y, 0xFFFF, texto, modo);
    std::string dibujo;
    for (int i = 0; i < 4; ++i) {
      for (int j = 0; j < 8; ++j) {
        const uint16_t p = s.Fila(i)[j];
        dibujo += p == fondo    ? '.'
                  : p == 0xFFFF ? '#'
                  : p == 0x7BEF ? '+'
                  : p == 0xF800 ? 'r'
                  : p == 0      ? 'o'
                                : '?';
      }
      dibujo += '\n';
    }
    return dibujo;
  }
};

TEST_F(Fuentes, MeasureTextsWithTheirCodes) {
  const auto fuente = Haz(Fnm(kGlifos));
  EXPECT_EQ(fuente->AnchoTexto("AB\nA"), 7);
  EXPECT_EQ(fuente->AnchoTexto("A\nAB"), 7);
  EXPECT_EQ(fuente->AnchoTexto("a\t999 ?"), 4 + 5 + 1) << "no small letters here; ? has no glyph";
  EXPECT_EQ(fuente->AnchoTexto("A\t99"), 4) << "a colour code cut short ends the text";
  EXPECT_EQ(fuente->AnchoTexto(""), 0);
  EXPECT_EQ(fuente->AltoTexto("A\nB"), 3);
  EXPECT_EQ(fuente->BaseComun(), 1);
  EXPECT_EQ(fuente->AltoLinea(), 3) << "3 and a quarter";
  EXPECT_EQ(fuente->MideTexto(5, 10, "A\nB"), (Rect{5, 9, 4, 6}));
  EXPECT_EQ(Haz(Fnm({{'A', 1, 1, 0, "2"}, {'b', 1, 1, 2, "2"}}, 9))->BaseComun(), Fuente::kSinBase);
}

TEST_F(Fuentes, DrawEachPixelByItsModeWithinTheArea) {
  const auto fuente = Haz(Fnm(kGlifos, 2));
  EXPECT_EQ(Pinta(*fuente, 0, 1, "Ab"), "#+..##..\n.+#.##..\n....##..\n........\n");
  EXPECT_EQ(Pinta(*fuente, 0, 1, "A", 3), "+.......\n..+.....\n........\n........\n");
  EXPECT_EQ(Pinta(*fuente, 0, 1, "A", 5), "#+......\n.+#.....\n........\n........\n");
  EXPECT_EQ(Pinta(*fuente, 0, 1, "A", 2, 0xFFFF).substr(0, 8), "o?......");
  EXPECT_EQ(Pinta(*fuente, -2, 2, "A\t900A"), "........\n..r?....\n#..?r...\n........\n");
  EXPECT_EQ(Pinta(*fuente, 6, 0, "A\nA"),
            ".......+\n"
            "......#+\n"
            ".......+\n........\n");
}

TEST_F(Fuentes, WithoutAFileMeasureButDrawNothing) {
  testing::internal::CaptureStderr();
  const auto fuente = Fuente::Crea("DATA\\NO.FNM");
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("DATA\\NO.FNM"));
  ASSERT_TRUE(fuente);
  EXPECT_EQ(fuente->AnchoTexto("AB"), 4);
  EXPECT_EQ(fuente->AltoLinea(), 32);
  EXPECT_EQ(Pinta(*fuente, 0, 1, "AB"), Pinta(*fuente, 0, 1, ""));
  EXPECT_FALSE(Fuente::Crea("FONT.TTF"));
  EXPECT_FALSE(Fuente::Crea("FONT"));
}

TEST_F(Fuentes, LeaveOutGlyphsThatLieOutsideTheirFile) {
  std::string bytes = Fnm(kGlifos);
  bytes[272 + 3 * 16 + 4] = 7;  // B now ends beyond the block
  const auto fuente = Haz(bytes);
  EXPECT_EQ(fuente->AnchoTexto("AB"), 7);
  EXPECT_EQ(Pinta(*fuente, 0, 1, "BA"), Pinta(*fuente, 3, 1, "A"));
  testing::internal::CaptureStderr();
  EXPECT_EQ(Haz(bytes.substr(0, bytes.size() - 1))->GetGlifo('A').ancho, 0);
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("damaged"));
}

TEST_F(Fuentes, OfTwoBytesShareTheirGlyphsAndHalveThem) {
  // A4A2 in GB2312 order: 4 x 2 pixels, a clear bit is ink.
  const std::string glifo = "\4\2\1\x7F\xEF";
  const std::string bytes = Le(1, 2) + Le(32, 2) + Le(5) + "\xA2\xA4" + Le(0) + glifo;
  const std::string texto = "\xA4\xA2";
  testing::internal::CaptureStderr();
  EXPECT_EQ(Fuente::Crea("NO.BFT")->GetGlifo(0xA4A2).ancho, 0);
  testing::internal::GetCapturedStderr();

  const auto una = Haz(bytes, "F.BFT"), otra = Fuente::Crea("NO.BFT");
  EXPECT_EQ(otra->AnchoTexto(texto + "\n" + texto + "\xA4"), 4 + 2);
  EXPECT_EQ(otra->AltoLinea(), 32);
  EXPECT_EQ(Pinta(*una, 0, 32, texto), "#.......\n...#....\n........\n........\n");
  EXPECT_EQ(Pinta(*una, -3, 32, texto), "........\n#.......\n........\n........\n");
  otra->PonTamano(16);
  EXPECT_EQ(Pinta(*otra, 0, 16, texto), "##......\n........\n........\n........\n");
}

// A1A1 is the blank, which A2A1 A1A2 isn't, though it has these two bytes in its middle.
TEST_F(Fuentes, LinesOfTwoByteCharactersBreakAtTheirOwnBlank) {
  ConfiguracionFuentes configuracion;
  configuracion.idiomaOriental = true;
  configuracion.espacioIdeograficoAlto = configuracion.espacioIdeograficoBajo = 0xA1;
  configuracionFuentes = &configuracion;
  plataforma::PonTextoOriental(true);
  const auto fuente = Haz(Le(1, 2) + Le(32, 2) + Le(5) + "\xA2\xA4" + Le(0) + "\4\2\1\x7F\xEF", "F.BFT");
  const std::string x = "\xA4\xA2", blanco = "\xA1\xA1", raro = "\xA2\xA1\xA1\xA2";
  EXPECT_THAT(PartirTexto(x + blanco + x + blanco + x + " " + raro, *fuente, 16),
              testing::ElementsAre(x + blanco + x, x + " " + raro));
  plataforma::PonTextoOriental(false);
  configuracionFuentes = nullptr;
}

TEST_F(Fuentes, HaveGlyphsWithColoursOfTheirOwn) {
  const auto fuente = Haz(Fnc(), "F.FNC");
  EXPECT_EQ(fuente->AnchoTexto("AB"), 8);
  EXPECT_EQ(Pinta(*fuente, 0, 1, "B\t900A"), "....+#?.\n.....?..\n........\n........\n");
}

TEST_F(Fuentes, OfTheGameHangFromTheirYWhereverTheirFilesHaveTheLine) {
  Pon("DATA/FONTS/FONT_14.FNM", Fnm(kGlifos));
  Pon("DATA/FONTS/FONT_26.FNM", Fnm({{'H', 1, 3, 3, "222"}, {'x', 1, 2, 2, "22"}}));
  Pon("DATA/FONTS/FONT_12_COLOR.FNC", Fnc());
  FuentesAplicacion fuentes;
  testing::internal::CaptureStderr();
  fuentes.Carga(false);
  testing::internal::GetCapturedStderr();  // the others are missing
  EXPECT_EQ(Pinta(*fuentes.fuente14, 0, 0, "A"), "#+......\n.+#.....\n........\n........\n");
  EXPECT_EQ(Pinta(*fuentes.fuente26, 0, 0, "Hx"), "#.......\n#.#.....\n#.#.....\n........\n");
  EXPECT_EQ(Pinta(*fuentes.fuenteColor12, 0, 0, "A"), "+#?.....\n.?......\n........\n........\n");
}

TEST_F(Fuentes, AColourLastsOverABrokenLineAndLeavesTheOutlineBlack) {
  const auto fuente = Haz(Fnm(kGlifos));
  EXPECT_THAT(PartirTexto("A \t900B A", *fuente, 8), testing::ElementsAre("A", "\t900B", "\t900A"));
  Superficie s(4, 5);
  for (int y = 0; y < 5; ++y) std::fill_n(s.Fila(y), 4, 0xFFFF);
  panel::Rotula(AreaDibujo(s), *fuente, 1, 2, 0xFFFF, "\t900B");
  EXPECT_THAT(std::span(s.Fila(2), 4), testing::ElementsAre(0, 0xF800, 0xF800, 0));
}

TEST_F(Fuentes, OfTheSampleCanWriteWhatPlayersRead) {
  ficheros.Inicia(CarpetaMuestra());
  for (const char* nombre : {"FONT_14.FNM", "FONT_26.FNM", "FONT_8.FNM", "FONT_8_LIBRETA.FNM", "FONT_6.FNM",
                             "FONT_CHAT.FNM", "FONT_12_COLOR.FNC", "FONT_19_COLOR.FNC"}) {
    SCOPED_TRACE(nombre);
    const auto fuente = Fuente::Crea("DATA\\FONTS\\"s + nombre);
    std::string letras = "\xC1\xC9\xCD\xD3\xDA\xD1\xDC\xE1\xE9\xED\xF3\xFA\xF1\xFC\xE7\xDF\xBF\xA1\x80";
    for (char c = '!'; c <= '~'; ++c) letras += c;
    for (const char c : letras) {
      Superficie s(40, 40);
      AreaDibujo(s).TextoFuente(*fuente, 0, 0, 0xFFFF, {&c, 1});
      const uint16_t* const pixeles = s.Fila(0);
      EXPECT_TRUE(std::any_of(pixeles, pixeles + 40 * 40, [](uint16_t p) { return p != 0; })) << c;
    }
    EXPECT_EQ(fuente->BaseComun(), 0) << "texts hang from their y";
    EXPECT_LE(fuente->GetGlifo('A').alto, fuente->AltoLinea());
  }
}

TEST(TextoDepuracion, FollowsColoursAndLines) {
  Superficie s(40, 40);
  const AreaDibujo area(s, {4, 4, 36, 36});
  const auto hay = [&](int x, int y, uint16_t color) {
    for (int i = 0; i < 16; ++i)
      for (int j = 0; j < 8; ++j)
        if (s.Fila(4 + y + i)[4 + x + j] == color) return true;
    return false;
  };
  area.TextoDepuracion(10, 0, 0xFFFF, 1, "%c\n\t900%s\t9", 'A', "BC");
  EXPECT_TRUE(hay(10, 0, 0xFFFF));
  EXPECT_TRUE(hay(10, 0, 1)) << "the shadow";
  EXPECT_TRUE(hay(0, 16, 0xF800)) << "the next line begins at the left edge";
  EXPECT_TRUE(hay(8, 16, 0xF800));
  EXPECT_FALSE(hay(18, 0, 0xF800));
}

}  // namespace
