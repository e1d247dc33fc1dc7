/*
 * Builds small picture libraries with the sample's own writer, loads them, and checks lookup,
 * drawing and the handling of damaged data. Muestra supplies one good library; the tests of damage
 * change or cut its bytes at known offsets, expecting either that the whole load fails or that a
 * single row turns transparent. Others cover the bank that shares loaded libraries, a library made
 * from a JPEG, and the cursors of the sample data.
 */
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

#include "../../../sample/herramientas/EscritorGRL.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/BancoGRL.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"

namespace {

class LibreriaGraficaTest : public Entorno {
 protected:
  // A row of 600 opaque pixels between two transparent ones, under names of more and of 32 characters.
  static std::string Muestra() {
    // The three entries store the same picture and differ in name and palette: palette 0, none,
    // and a number 7 that doesn't exist. "Uno" and "uno" are the same name to a search.
    GraficoRLE g;
    std::vector<uint8_t> indices(602, 1);
    std::vector<ClaseTramo> clases(602, ClaseTramo::Lleno);
    clases.front() = clases.back() = ClaseTramo::Transparente;
    g.Empieza(602);
    for (int y = 0; y < 2; ++y) g.AnadeFila(indices.data(), clases.data());
    g.puntoX = -3;
    g.puntoY = 1;
    EscritorGRL escritor;
    escritor.AnadePaleta("Base", {{0, 0, 0}, {255, 255, 255}});
    escritor.AnadeGrafico("Uno", g, 0);
    escritor.AnadeGrafico("TREINTA_Y_DOS_CARACTERES_JUSTOS_", g, 0, EscritorGRL::kSinPaleta);
    escritor.AnadeGrafico("uno", g, 7);
    return escritor.Bytes();
  }
  static bool Lee(LibreriaGrafica& l, const std::string& b) {
    return l.CargaBytes({reinterpret_cast<const uint8_t*>(b.data()), b.size()}, "test");
  }
};

}  // namespace

TEST_F(LibreriaGraficaTest, FindsPicturesByNameWithTheirPalettes) {
  Pon("DATA/A.GRL", Muestra());
  LibreriaGrafica l;
  ASSERT_TRUE(l.Carga("DATA\\a.grl"));
  EXPECT_EQ(l.NumGraficos(), 3);
  // Of equal names the first wins, so index 2 can't be reached by name.
  EXPECT_EQ(l.IndiceGrafico("UNO"), 0);
  // The search compares 32 characters, and what follows them is ignored.
  EXPECT_EQ(l.IndiceGrafico("treinta_y_dos_caracteres_justos_y_mas"), 1);
  EXPECT_EQ(l.BuscaGrafico("DOS"), nullptr);
  ASSERT_TRUE(l.BuscaPaleta("BASE"));
  EXPECT_EQ(l.BuscaPaleta("BASE")->Colores()[1], (Rgb{255, 255, 255}));
  EXPECT_EQ(l.GetGrafico(0)->paleta, l.BuscaPaleta("BASE"));
  EXPECT_EQ(l.GetGrafico(1)->paleta, nullptr);
  EXPECT_EQ(l.GetGrafico(2)->paleta, nullptr);  // the palette it names isn't there

  const Grafico& g = *l.GetGrafico(0);
  EXPECT_TRUE(g.EsTransparente(0, 0));
  EXPECT_FALSE(g.EsTransparente(600, 1));
  EXPECT_TRUE(g.EsTransparente(601, 0));
  // Beyond the edges counts as transparent, so callers may ask about any position.
  EXPECT_TRUE(g.EsTransparente(600, 2));
  EXPECT_TRUE(g.EsTransparente(-1, 0));
  Superficie s(610, 2);
  l.CalculaPaletas();
  AreaDibujo(s).PintaGrafico(0, 1, &g);
  // 600 opaque pixels in each of two rows. The end pointer Fila(2) relies on the surface's rows
  // being contiguous.
  EXPECT_EQ(std::count(s.Fila(0), s.Fila(2), 0xFFFF), 1200);
  // The picture's point is (-3, 1), so drawing at (0, 1) puts its corner at (3, 0); column 0 is
  // transparent, and the first white pixel falls on 4.
  EXPECT_EQ(s.Fila(0)[4], 0xFFFF);
  // Starting at column 599, two columns are opaque, 601 is transparent and 602 is outside. The
  // nines show that the last two are really overwritten with 0.
  std::vector<uint8_t> indices(4, 9);
  static_cast<const GraficoRLE&>(g).DecodificaFila(indices, 0, 599);
  EXPECT_EQ(indices, (std::vector<uint8_t>{1, 1, 0, 0}));

  // A header of zeros is a valid library without entries, and loading it discards the previous
  // contents.
  EXPECT_TRUE(Lee(l, std::string(24, '\0')));
  EXPECT_EQ(l.NumGraficos(), 0);
}

TEST_F(LibreriaGraficaTest, RefusesWhatLeavesTheFile) {
  const std::string bueno = Muestra();
  LibreriaGrafica l;
  EXPECT_FALSE(Lee(l, bueno.substr(0, 20)));
  EXPECT_FALSE(Lee(l, bueno.substr(0, bueno.size() - 1)));
  EXPECT_FALSE(l.Carga("DATA\\NO.GRL"));
  // One field changed at a time: counts, and of the first picture its data, kind, width and height.
  for (const size_t campo : {8, 12, 24 + 32, 24 + 44, 24 + 48, 24 + 52}) {
    std::string malo = bueno;
    // Fields are little-endian, so this sets the highest byte and makes the value huge yet
    // positive when read as signed.
    malo[campo + 3] = 0x7F;
    malo[campo] = 0x7F;
    EXPECT_FALSE(Lee(l, malo)) << campo;
    // A load that fails leaves nothing half loaded behind.
    EXPECT_EQ(l.NumGraficos() + l.NumPaletas(), 0);
  }
}

TEST_F(LibreriaGraficaTest, ARowThatLeavesItsDataIsTransparent) {
  std::string bytes = Muestra();
  // The first picture's row table, behind the palette's colours.
  const size_t primera = 24 + 3 * 64 + 44 + 2 * 3 + 4;
  // Changes the start of row 1, the second entry of the table, to at least 0x7F7F, far past the
  // data. The library still loads and row 0 is unharmed.
  bytes[primera + 4] = 0x7F;
  bytes[primera + 5] = 0x7F;
  LibreriaGrafica l;
  ASSERT_TRUE(Lee(l, bytes));
  EXPECT_FALSE(l.GetGrafico(0)->EsTransparente(300, 0));
  EXPECT_TRUE(l.GetGrafico(0)->EsTransparente(300, 1));
  Superficie s(610, 2);
  // The scaled drawing reads rows along another call, and it must leave the broken one out too.
  AreaDibujo(s).PintaGraficoF(0, 1, 1.01f, l.GetGrafico(0));
  EXPECT_EQ(s.Fila(1)[300], 0);
}

// A small file whose rows all share the same long bytes would keep the program busy for a minute.
TEST(GraficoRLE, RowsThatShareTooMuchAreTransparent) {
  constexpr int kLado = Grafico::kLadoMaximo;
  // Zeros make every row start at offset 0 and so read the same bytes.
  const std::vector<uint8_t> tabla(4 * kLado);
  std::vector<uint8_t> datos(64000);  // empty runs, then the longest ones
  datos.resize(datos.size() + 2 * kLado, 255);
  GraficoRLE g;
  ASSERT_TRUE(g.Carga(kLado, kLado, tabla, datos));
  EXPECT_FALSE(g.Fila(0).empty());
  // Row 0 is accepted, but by the last row the shared bytes have been counted too often, and it is
  // left empty.
  EXPECT_TRUE(g.Fila(kLado - 1).empty());
}

TEST_F(LibreriaGraficaTest, TheBankLoadsEachLibraryOnce) {
  Pon("DATA/A.GRL", Muestra());
  Pon("DATA/MALA.GRL", "no");
  BancoGRL banco;
  LibreriaGrafica* const a = banco.CargaLibreria("DATA\\A.GRL");
  ASSERT_TRUE(a);
  // The same file under another case gives the same object instead of a second copy.
  EXPECT_EQ(banco.CargaLibreria("data\\a.grl"), a);
  EXPECT_EQ(banco.CargaLibreria("DATA\\MALA.GRL"), nullptr);
  EXPECT_EQ(banco.BuscaGrafico("uno"), a->GetGrafico(0));
  EXPECT_EQ(banco.BuscaGrafico("nada"), nullptr);
}

TEST_F(LibreriaGraficaTest, IsMadeOfAJpegPicture) {
  std::filesystem::copy(CarpetaPruebas() + "/../../fuzz/corpus/ImagenJPEG/colour", carpeta / "FOTO.JPG");
  // 256 colours of three bytes, all the same grey, so that whichever index a pixel gets its colour
  // is known.
  Pon("PALETA.PAL", std::string(768, '\x40'));
  LibreriaGrafica l;
  ASSERT_TRUE(l.CargaImagen("FOTO.JPG", "JPG"));
  Grafico* g = l.BuscaGrafico("jpg");
  ASSERT_TRUE(g);
  EXPECT_EQ(g->paleta, nullptr);
  Superficie s(g->Ancho(), g->Alto());
  AreaDibujo(s).PintaGrafico(0, 0, g);
  EXPECT_NE(s.Fila(0)[0], 0);

  ASSERT_TRUE(l.CargaImagen("FOTO.JPG", "JPG", "PALETA.PAL"));
  // Looked up again because the second load replaced the pictures, and the old pointer went with
  // them.
  g = l.BuscaGrafico("JPG");
  EXPECT_EQ(g->paleta->Colores()[255], (Rgb{0x40, 0x40, 0x40}));
  AreaDibujo(s).PintaGrafico(0, 0, g);
  EXPECT_EQ(s.Fila(0)[0], Color565(0x40, 0x40, 0x40));
  // This file is no JPEG, and the failure empties the library.
  EXPECT_FALSE(l.CargaImagen("PALETA.PAL", "JPG"));
  EXPECT_EQ(l.NumGraficos(), 0);
}

TEST_F(LibreriaGraficaTest, TheSampleHasItsPointers) {
  ficheros.Inicia(CarpetaMuestra());
  LibreriaGrafica cursores, mundo;
  ASSERT_TRUE(cursores.Carga("DATA\\INTERFAZ\\CURSORES.GRL"));
  for (const char* nombre : {"FLECHA", "ANDAR", "PROHIBIDO", "ESPERA", "MIRA"})
    EXPECT_TRUE(cursores.BuscaGrafico(nombre)) << nombre;
  ASSERT_TRUE(mundo.Carga("DATA\\INTERFAZ\\CURMUNDO.GRL"));
  EXPECT_EQ(mundo.IndiceGrafico("CURMUNDO14"), 14);
}
