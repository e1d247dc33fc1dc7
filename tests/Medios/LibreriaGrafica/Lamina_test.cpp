// Everything that draws, on one sheet: lamina.bmp in the build folder. Each cell is held against a checksum
// of how it looked when somebody last found it right.
#include <array>
#include <cmath>
#include <functional>

#include "Base/utils/Crc32.h"
#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Captura.h"
#include "Medios/LibreriaGrafica/EfectoLupa.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/ImagenArlc.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Medios/LibreriaGrafica/Tramo.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"

namespace {

// Size of a cell on the sheet, with its title strip at the top of that height.
constexpr int kColumnas = 7, kAncho = 116, kAlto = 104, kTitulo = 16;

// Bands at a slant, with an edge between what shows and what is hidden.
struct Bandas : MascaraGrafica {
  void Posiciona(const Rect&) override {}
  bool FilaMascara(int fila, int x, int cuenta, FilaDeMascara& bytes, int) override {
    for (int i = 0; i < cuenta; ++i) {
      // The pattern repeats every 20 pixels and moves one pixel left per row, which makes the
      // slant. Adding 4096 keeps the remainder from going negative for positions somewhat left of
      // or above zero. Of each 20, 0 to 10 show, 11 and 12 are edge, 13 to 17 are hidden, 18 and
      // 19 are edge again.
      const int d = (x + i + fila + 4096) % 20;
      bytes[static_cast<size_t>(i)] = d < 11 ? kVisible : d < 13 || d > 17 ? kBorde : kOculto;
    }
    return false;
  }
  // The scale is ignored, so the bands stay equally wide on enlarged pictures.
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& bytes, float) override {
    return FilaMascara(fila, x, cuenta, bytes, 0);
  }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect&, int) override {
    // The pattern depends on nothing but the coordinates, so a fresh object does for any cut-out.
    // The caller owns it.
    return std::make_unique<Bandas>();
  }
};

class Lamina : public Entorno {
 protected:
  // Prepares what the cells share. The checksums cover the landscape and the texture colours as
  // well, so changing a formula or the sample's cursors changes the expected sums.
  Lamina() {
    ficheros.Inicia(CarpetaMuestra());
    cursores.Carga("DATA\\INTERFAZ\\CURSORES.GRL");
    reloj = cursores.BuscaGrafico("ESPERA");
    paisaje.Crea(kAncho, kAlto, 16);
    for (int y = 0; y < kAlto; ++y)
      for (int x = 0; x < kAncho; ++x) {
        // ola swings between -20 and 20; cuadro is 0 or 14 in a chequerboard of 8 x 8 squares.
        const int ola = static_cast<int>(20 * mates::Seno(x * 0.12) * mates::Seno(y * 0.15)),
                  cuadro = (x / 8 + y / 8) % 2 * 14;
        paisaje.Fila<uint16_t>(y)[x] = Color565(40 + x + ola, 150 - y + ola + cuadro, 60 + y + cuadro);
      }
    // 256 texels to a row: squares of 8 x 8 add 128, a diagonal ramp adds 0 to 127, so the sum
    // fits a byte. Texel 2056, at column 8 of row 8, gets 0 + (8 + 8) / 2 = 8.
    for (size_t i = 0; i < texeles.size(); ++i)
      texeles[i] = static_cast<uint8_t>((i % 256 / 8 + i / 2048) % 2 * 128 + (i % 256 + i / 256) / 2 % 128);
    // Red rises and blue falls along the table, while green jumps from 167 down to 122 at entry
    // 128.
    for (int i = 0; i < 256; ++i)
      tonos[static_cast<size_t>(i)] = Color565(i, i < 128 ? 40 + i : 250 - i, 255 - i);
  }

  using Pinta = std::function<void(const AreaDibujo&)>;
  // A title, the checksum expected for the finished cell, and the function that draws it over the
  // landscape.
  struct Celda {
    const char* titulo;
    uint32_t suma;
    Pinta pinta;
  };

  // The picture as it is and enlarged, the latter between two of its pixels.
  Pinta Modo(unsigned modo, MascaraGrafica* mascara = nullptr, int nivel = 32) {
    // The arguments are captured by value but the mask as a bare pointer, and reloj is read
    // through this when the cell is drawn. Both fixture and mask must therefore outlive the
    // function.
    return [=, this](const AreaDibujo& a) {
      const OpcionesGrafico o{.modo = modo, .nivel = nivel, .mascara = mascara};
      a.PintaGrafico(22, 44, reloj, o);
      a.PintaGraficoF(76.3f, 44.6f, 2.7f, reloj, o);
    };
  }

  // Quads at a slant in the four modes.
  Pinta Poligonos(
      const std::function<void(const AreaDibujo&, const std::array<EsquinaTextura, 4>&, unsigned)>& f) {
    return [=](const AreaDibujo& a) {
      // Modes 1 and 2 go in the upper row, 3 and 5 in the lower one. Texture coordinates run from
      // 0 to 63, the extent of the 64 x 64 texture.
      for (const unsigned modo : {1u, 2u, 3u, 5u}) {
        const float x = modo == 1 || modo == 3 ? 4 : 60, y = modo < 3 ? 4 : 46;
        f(a, {{{x + 8, y, 0, 0}, {x, y + 30, 0, 63}, {x + 40, y + 38, 63, 63}, {x + 50, y + 6, 63, 0}}},
          modo);
      }
    };
  }

  // Puts together a layered picture in memory: a background of 80 x 60 and over it one element, a
  // shaded disc of 32 x 32.
  static std::string Capas() {
    const auto campos = [](std::string& s, auto... v) {
      (s.append(reinterpret_cast<const char*>(&v), sizeof v), ...);
    };
    std::string s = "rlcA", filas, tramos;
    campos(s, 80, 60, 1);
    for (int i = 0; i < 80 * 60; ++i) campos(s, Color565(60 + i % 80, 50, 90 + i / 80 * 2));
    s += "rlcS" + std::string("SOL") + std::string(29, '\0');
    campos(s, 1, 24.0f, 14.0f);
    for (int y = 0; y < 32; ++y) {
      // Half the width of a disc of radius 16 at this row, rounded down. Row 0 gives 3, so it
      // skips 13, draws 6 and skips 13; row 15 gives 15, so it skips 1, draws 30 and skips 1. The
      // three counts come to 32 each time.
      const int medio = static_cast<int>(std::sqrt(256 - (y - 15.5) * (y - 15.5)));
      // Taken before the row's runs are added, so this is where they start, counted from the end
      // of the row table.
      campos(filas, static_cast<uint32_t>(tramos.size()));
      campos(tramos, static_cast<uint8_t>(16 - medio), static_cast<uint8_t>(2 * medio));
      for (int x = 0; x < 2 * medio; ++x) campos(tramos, Color565(255, 230 - 4 * y, 80));
      campos(tramos, static_cast<uint8_t>(16 - medio));
    }
    s += "rlc ";
    // The size covers the row table and the runs together.
    campos(s, 32, 32, 0, static_cast<int>(filas.size() + tramos.size()));
    return s + filas + tramos;
  }

  LibreriaGrafica cursores;
  // Points to a picture found in cursores, so it holds for as long as that library keeps its
  // contents.
  Grafico* reloj;
  GraficoPixels paisaje;
  std::array<uint8_t, 65536> texeles;
  std::array<uint16_t, 256> tonos;
  Bandas bandas;
};

}  // namespace

TEST_F(Lamina, LooksAsItDid) {
  // Only points at the fixture's arrays, and the cells that use it capture it by reference, so it
  // has to stay in scope until the loop below is over.
  const Textura textura{texeles.data(), tonos.data(), 64, 64};
  const auto texto = [](const char* fuente, const char* palabras) {
    return [=](const AreaDibujo& a) {
      const auto f = Fuente::Crea(std::string("DATA\\FONTS\\") + fuente);
      a.TextoFuente(*f, 5, 24, 0xFFFF, palabras);
      a.TextoFuente(*f, 5, 60, 0xFFE0, palabras, 3);
    };
  };
  // Writes a line of text first, so that the lens has fine detail to bend, and hands a new lens to
  // each cell.
  const auto lupa = [](auto pinta) {
    return [=](const AreaDibujo& a) {
      a.EscribeDepuracion(2, 30, 0xFFFF, 0, "Texto bajo lupa");
      EfectoLupa l(71);
      pinta(l, a);
    };
  };
  // The index of a cell gives its place on the sheet: number 9 goes in column 2 of row 1.
  const Celda celdas[] = {
      {"copy", 0xF0C37969, Modo(1)},
      {"mirrored", 0x69E2998F,
       [&](const AreaDibujo& a) { a.PintaGrafico(50, 44, cursores.BuscaGrafico("FLECHA"), {.modo = 0}); }},
      {"subtract", 0x3B71A434, Modo(2)},
      {"half", 0x24C46D83, Modo(3)},
      {"add", 0xA56DAF38, Modo(5)},
      {"level 10", 0x89B20F20, Modo(6, nullptr, 10)},
      {"level 22", 0x5CCF705B, Modo(6, nullptr, 22)},
      {"copy, mask", 0xF7A2111A, Modo(1, &bandas)},
      {"subtr., mask", 0x87007CB9, Modo(2, &bandas)},
      {"half, mask", 0x71A96A78, Modo(3, &bandas)},
      {"add, mask", 0xB693CE2C, Modo(5, &bandas)},
      {"level, mask", 0x5E42F06C, Modo(6, &bandas, 16)},
      {"silhouette", 0x5428431E,
       [&](const AreaDibujo& a) {
         a.PintaColorMascaraF(4, 4, 1, 50, 78, 0xF800, &bandas, 3);
         a.PintaColorMascaraF(60, 4, 1.7f, 30, 46, 0x001F, &bandas);
       }},
      {"shades", 0xC6453797,
       [&](const AreaDibujo& a) {
         // A copy, because changing the number of rows on the cursor's own palette would alter the
         // other cells that draw it.
         PaletaGrafica sombras = *reloj->paleta;
         sombras.PonNumFilas(32);
         // Shades 2, 6, 10 and so on to 30, four to a line: i = 5 draws row 22 at x 42, y 60.
         for (unsigned i = 0; i < 8; ++i)
           a.PintaGrafico(14 + static_cast<int>(i % 4) * 28, i < 4 ? 20 : 60, reloj,
                          {.fila = 2 + i * 4, .paleta = &sombras});
       }},
      {"font 14", 0x291C2934, texto("FONT_14.FNM", "Pat\xEDo n\xBA 7")},
      {"font 26", 0x877E153D, texto("FONT_26.FNM", "Brisa")},
      {"colour font", 0xF4B57749, texto("FONT_19_COLOR.FNC", "Misi\xF3n")},
      {"own font", 0x5F74CFD2,
       [](const AreaDibujo& a) { a.EscribeDepuracion(4, 20, 0xFFFF, 0, "abc \t911ABC\nXYZ {12}"); }},
      {"fills", 0x6845686C,
       [](const AreaDibujo& a) {
         int x = 4;
         // Bars 24 wide at 4, 32, 60 and 88; the comma moves x on after each one.
         for (const unsigned modo : {kSolido, kResta, kMitad, kSuma})
           a.RellenaRect({x, 6, 24, 70}, 0xC618, modo), x += 28;
       }},
      {"lines", 0xB8FB0A4F,
       [](const AreaDibujo& a) {
         // The ends at -5 and 95 lie above and below the drawing area, so the lines have to be
         // clipped.
         for (int i = 0; i < 10; ++i) a.Linea(58, 44, i * 12, i % 2 ? -5 : 95, 0xFFFF);
         a.MarcoGrueso({4, 4, 108, 80}, 0xFFE0, 3, kSuma);
         a.Elipse(58, 50, 40, 20, 16, 0xF800);
       }},
      {"outside", 0xFC4CF5D6,
       [](const AreaDibujo& a) {
         a.RellenaExterior({20, 16, 70, 50}, 0x2104, kMitad);
       }},
      {"polygons", 0x1A3BC43C, Poligonos([](const AreaDibujo& a, const auto& e, unsigned modo) {
         const Punto2 p[] = {{e[0].x, e[0].y}, {e[1].x, e[1].y}, {e[2].x, e[2].y}, {e[3].x, e[3].y}};
         a.RellenaPoligono(p, 0xA514, modo);
       })},
      {"textured", 0xAB1EA7BF, Poligonos([&](const AreaDibujo& a, const auto& e, unsigned modo) {
         a.RellenaPoligonoTexturado(e, textura, 0, modo);
       })},
      {"smooth", 0xCDDB2289, Poligonos([&](const AreaDibujo& a, const auto& e, unsigned modo) {
         a.RellenaPoligonoTexturado(e, textura, 1, modo);
       })},
      {"text., mask", 0x4898003C, Poligonos([&](const AreaDibujo& a, const auto& e, unsigned modo) {
         a.RellenaPoligonoTexturado(e, textura, 0, modo, {&bandas, {}});
       })},
      {"wave", 0xC1D24358, [&](const AreaDibujo& a) { a.PintaGraficoOndaF(0, 0, 1, 20, 0x0010, &paisaje); }},
      {"fade", 0xC2F2BD0D,
       [](const AreaDibujo& a) {
         a.Parte({20, 10, 76, 60}).FundeColor(0.7f, 0x8000);
       }},
      {"layers", 0xEDBC5C6A,
       [](const AreaDibujo& a) {
         const std::string bytes = Capas();
         ImagenArlc capas;
         // Leaves just this function when it fails; the cell is still summed and then reported as
         // different.
         ASSERT_TRUE(capas.Carga({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "layers"));
         capas.Pinta(a, {18, 12});
       }},
      {"lens", 0xE92E3736, lupa([](EfectoLupa& l, const AreaDibujo& a) {
         // The lens has to be computed before it is painted.
         l.CalculaLente(1.2f, 0.8f);
         l.Pinta(a, 58, 44);
       })},
      {"red lens", 0xEAF00073, lupa([](EfectoLupa& l, const AreaDibujo& a) {
         l.CalculaLente(1.2f, 0.8f);
         l.Pinta(a, 40, 50, true);
       })},
      {"binoculars", 0xD5C74F9E, lupa([](EfectoLupa& l, const AreaDibujo& a) {
         l.CalculaLenteAsimetrica(0.9f, 1.1f, 0.8f);
         l.PintaPrismaticos(a, 58, 44);
       })},
  };

  // Rounded up, so that a last row that isn't full has room: 31 cells make 5 rows.
  constexpr int kFilas = (static_cast<int>(std::size(celdas)) + kColumnas - 1) / kColumnas;
  Superficie hoja(kColumnas * kAncho, kFilas * kAlto);
  for (int i = 0; i < static_cast<int>(std::size(celdas)); ++i) {
    const Celda& celda = celdas[i];
    // Two pixels less each way leave a gap between neighbours.
    const AreaDibujo todo(hoja, {i % kColumnas * kAncho, i / kColumnas * kAlto, kAncho - 2, kAlto - 2});
    const AreaDibujo area = todo.Parte({0, kTitulo, kAncho, kAlto});
    todo.EscribeDepuracion(1, 0, 0xFFFF, 0, celda.titulo);
    // The landscape goes down first, as the blending modes need something to blend with.
    area.PintaGrafico(0, 0, &paisaje);
    celda.pinta(area);

    GraficoPixels foto;
    // Taken from the area below the title, so a title can be reworded without touching its
    // checksum.
    area.CapturaArea(foto);
    // Sums the pixels as one block from row 0 on, which requires the rows of foto to follow each
    // other without gaps.
    const size_t bytes = sizeof(uint16_t) * static_cast<size_t>(foto.Ancho() * foto.Alto());
    const uint32_t suma = ActualizaCrc(0, {foto.Fila<uint8_t>(0), bytes});
    // Doesn't stop the test: the remaining cells are still drawn and the sheet still written, and
    // the message gives the new sum in the form the table uses.
    EXPECT_EQ(suma, celda.suma) << celda.titulo << " is 0x" << std::hex << suma;
  }
  EXPECT_TRUE(EscribeBMP(CarpetaMuestra() + "../lamina.bmp", hoja));
}
