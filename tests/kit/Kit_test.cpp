#include <dlfcn.h>
#include <gmock/gmock.h>

#include <fstream>

#include "Base/utils/Enganches.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/FuenteColor.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Medios/Sonido/LectorWav.h"
#include "Programa/EntornoPrograma.h"
#include "kit/Kernel/Diccionarios.h"
#include "kit/Kernel/GlifoFnt.h"
#include "kit/Kernel/Parches.h"
#include "kit/Kernel/Subtitulos.h"

using testing::ElementsAre;

namespace {

using Bytes = std::vector<uint8_t>;
namespace fs = std::filesystem;

constexpr uint16_t kCodigo = 0xA1B0;
const std::string kPar = "\xB0\xA1", kSinGlifo = "\xFA\xA1";

// That character's record, the 846th, leads to the glyph; all others to an empty one.
Bytes Fnt(uint8_t codificacion, uint8_t ancho, uint8_t alto, const Bytes& datos, bool conCabecera = true) {
  const size_t indice = !conCabecera ? 0 : codificacion == 2 ? 1056 : 32;
  Bytes f(indice + 45684 + 4);
  if (conCabecera) f[0] = 0x20, f[1] = codificacion == 2;
  f[conCabecera ? 2 : 45684 + 2] = codificacion;
  f[indice + 846 * 6 + 2] = 4;
  for (const size_t b : {datos.size() & 0xFF, datos.size() >> 8, size_t{ancho}, size_t{alto}})
    f.push_back(static_cast<uint8_t>(b));
  f.insert(f.end(), datos.begin(), datos.end());
  return f;
}

// What is drawn on a surface, as the smallest rectangle around it.
std::array<int, 4> Caja(const Superficie& s) {
  std::array<int, 4> c{s.Ancho(), s.Alto(), 0, 0};
  for (int y = 0; y < s.Alto(); ++y)
    for (int x = 0; x < s.Ancho(); ++x)
      if (s.Fila(y)[x])
        c = {std::min(c[0], x), std::min(c[1], y), std::max(c[2], x + 1), std::max(c[3], y + 1)};
  return c;
}

class Kit : public EntornoPrograma {
 protected:
  void Pon(const std::string& nombre, const auto& bytes) {
    std::ofstream(carpeta / nombre, std::ios::binary)
        .write(reinterpret_cast<const char*>(bytes.data()), std::ssize(bytes));
  }
};

}  // namespace

TEST(GlifoFnt, ReadsEachEncoding) {
  const struct {
    Bytes fichero, pixeles;
  } casos[] = {
      {Fnt(1, 3, 2, {0x45, 0x3F}), {0, 0, 0, 0, 0, 252}},
      {Fnt(1, 1, 1, {2}, false), {8}},
      {Fnt(2, 5, 1, {3, 7, 0, 2, 5, 6}), {7, 7, 7, 5, 6}},
      {Fnt(3, 9, 2, {0x80, 0x80, 0x40, 0}), {255, 0, 0, 0, 0, 0, 0, 0, 255, 0, 255, 0, 0, 0, 0, 0, 0, 0}},
      {Fnt(1, 2, 1, {0x7F, 1}), {0, 0}}};
  for (const auto& c : casos) {
    const auto glifo = kit::ReadFntGlyph(c.fichero, kCodigo);
    ASSERT_TRUE(glifo);
    EXPECT_EQ(glifo->pixeles, c.pixeles);
    EXPECT_EQ(glifo->paleta.size(), &c == &casos[2] ? 1024u : 0u);
    EXPECT_FALSE(kit::ReadFntGlyph(std::span(c.fichero).first(c.fichero.size() - 1), kCodigo));
  }
  for (const int codigo : {0xA1A0, 0xFFB0, 0xA1AA, 0xA1F8})
    EXPECT_FALSE(kit::ReadFntGlyph(casos[0].fichero, static_cast<uint16_t>(codigo))) << codigo;
  EXPECT_FALSE(kit::ReadFntGlyph(Fnt(4, 1, 1, {1}), kCodigo));
}

TEST_F(Kit, TheArchiveServesItsFilesByNameOrHashAndNoLooseOneInTheirPlace) {
  Bytes archivo = {'x', 'a', 'b', 'c', 'd', 'e'};
  kit::Revuelve(archivo, 0);
  Pon("VrelFile.pak", archivo);
  Pon("far", std::string("loose"));
  const kit::PakEntry indice[] = {{"One.dic", 1, 2}, {"", 3, 3, kit::PakNameHash("hidden")}, {"far", 5, 2}};
  kit::PakArchive pak(carpeta / "", indice);
  EXPECT_EQ(kit::ComoTexto(pak.Lee("one.DIC").value()), "ab");
  EXPECT_EQ(kit::ComoTexto(pak.Lee("hidden").value()), "cde");
  EXPECT_FALSE(pak.Lee("far"));
}

TEST_F(Kit, DictionariesTranslateAndRememberFiftyTexts) {
  Pon("VrelBrev2.dic",
      std::string(";Go\r\n=>no\r\nGo  \r\n=>Ve(:0x0a:)ya \r\nLine(:0x0A:)\r\n=>\r\nLost\r\nA\r\n=>B\r\n"));
  Pon("other.dic", std::string("Go\r\n=>Anda\r\n"));
  kit::PakArchive pak(carpeta / "");
  kit::Diccionarios d(pak);
  EXPECT_EQ(d.TranslateText("gO "), "=>Ve\nya");
  EXPECT_EQ(d.TranslateText("Line\n"), "=>");
  for (const char* texto : {"Line", "Lost", "A", ";Go"}) EXPECT_FALSE(d.TranslateText(texto)) << texto;
  EXPECT_EQ(d.TranslateOrMark("a" + kPar), "=>a" + kPar);
  EXPECT_EQ(d.TranslateOrMark("gO", "other.dic"), "=>Ve\nya");
  for (int i = 0; i < 50; ++i) d.TranslateText(std::to_string(100 + i));
  EXPECT_EQ(d.TranslateText("gO", "other.dic"), "=>Anda");
}

TEST(Subtitulos, ShowEachLineInItsTimeCentredAndBroken) {
  const Bytes dobles(568176), simples(5568);  // all ink
  const std::string diccionario = "B.wav,0\r\nA.WAV 3\r\n=>150,420," + std::string(40, 'a') +
                                  "\r\n=>420,500," + std::string(10, 'a') + " " + std::string(36, 'a') +
                                  "\r\n=>500,600," + kPar + "\r\n";
  kit::Subtitulos s(dobles, simples);
  const auto en = [&](int ms) {
    Superficie frame(640, 480);
    s.Draw({frame.Fila(0), 640 * 480}, 640, 7 + ms);
    return Caja(frame);
  };
  ASSERT_TRUE(s.Start(diccionario, "a.wav", 7));
  EXPECT_EQ(en(1499)[2], 0);
  EXPECT_THAT(en(1500), ElementsAre(20, 390, 621, 419));
  EXPECT_THAT(en(4200), ElementsAre(50, 390, 591, 449));
  s.SetEscala(-1);
  EXPECT_THAT(en(5000), ElementsAre(307, 392, 331, 416));
  s.SetEscala(0.99f);
  EXPECT_THAT(en(5000), ElementsAre(307, 477, 331, 480));
  EXPECT_FALSE(s.Start(diccionario, "B.wav", 7));
  EXPECT_EQ(en(5000)[2], 0);
}

TEST(Parches, WriteOnlyIntoTheProgramAndStopAtTheFirstThatFails) {
  static const volatile uint8_t kFijo[8] = {1};
  auto* const sitio = const_cast<uint8_t*>(kFijo);
  uint8_t enPila = 0;
  const uint8_t nuevo = 9;
  const kit::MemModifyEntry lista[] = {
      {sitio + 7, &nuevo, 1}, {sitio, sitio + 7, 5}, {&enPila, &nuevo, 1}, {sitio + 6, &nuevo, 1}, {}};
  EXPECT_EQ(kit::ApplyMemModifyList(lista), 2u);
  EXPECT_THAT(Bytes(kFijo, kFijo + 8), ElementsAre(0xE8, 2, 0, 0, 0, 0, 0, 9));

  void* original = nullptr;
  // It has no idle bytes.
  EXPECT_FALSE(kit::InstallDetour({reinterpret_cast<void*>(&Caja), sitio, &original}));
}

// This process stays patched afterwards.
TEST_F(Kit, LoadedIntoTheGameItDrawsPairsAndSubtitlesAndLeavesTheRestAlone) {
  const fs::path hechas = fs::path(CarpetaMuestra()) / "../kit";
  for (const char* nombre : {"VrelKernel.so", "VrelTarget.so", "VrelKernel2.so"})
    fs::copy(hechas / nombre, carpeta);
  for (const kit::PakEntry& e : kit::kIndice)
    Pon(std::string(e.nombre), Bytes(e.nombre.ends_with("FON") ? e.tamano : 0));
  Pon("BRV2SUBM.fnt", Fnt(1, 13, 10, Bytes(130, 0x3F)));
  Pon("VrelFilm.dic", std::string("OUTPUT\\DICHO.wav,1\r\n=>0,99999,ab\r\n"));
  const std::string orden = "'" + (hechas / "haz_kit").string() + "' " + carpeta.string() + " " +
                            (carpeta / kit::kArchivo).string();
  ASSERT_EQ(std::system(orden.c_str()), 0);
  Pon("OUTPUT/DICHO.WAV",
      std::string_view("RIFF\x26\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x22\x56\0\0\x22\x56\0\0\1\0\x08\0"
                       "data\2\0\0\0ab",
                       46));
  ASSERT_TRUE(Arranca());

  const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
  const auto escrito = [&](const std::string& texto) {
    Superficie s(100, 60);
    AreaDibujo(s).TextoFuente(fuente, 10, 30, 0xFFFF, texto);
    return s;
  };
  const Superficie llano = escrito("Occur \xE9t\xE9");
  ASSERT_TRUE(dlopen((carpeta / "VrelKernel.so").c_str(), RTLD_NOW)) << dlerror();
  EXPECT_EQ(escrito("Occur \xE9t\xE9"), llano);

  EXPECT_EQ(fuente.AnchoTexto("ab" + kPar + "d"), fuente.AnchoTexto("abccd"));
  const int arriba = 30 - fuente.GetGlifo('c').arriba - 1 + 3;
  EXPECT_THAT(Caja(escrito(kPar)), ElementsAre(10, arriba, 23, arriba + 10));
  EXPECT_EQ(Caja(escrito(kSinGlifo))[2], 0);
  EXPECT_THAT(PartirTexto("a " + kPar + kPar + kPar, fuente, fuente.AnchoTexto("a ccc")),
              ElementsAre("a " + kPar, kPar + kPar));

  // A font of pictures, 22 high: the glyph stands in the middle of that.
  struct Letras final : FuenteSimple {
    Letras() {
      paleta.Reserva(64, 1);
      for (Rgb& color : paleta.Colores()) color = {255, 255, 255};
      paleta.CalculaFilaRGB(0, 1, 1, 1);
      letra.Empieza(1);
      letra.paleta = &paleta;
      const uint8_t color = 1;
      const ClaseTramo clase = ClaseTramo::Lleno;
      for (int y = 0; y < 22; ++y) letra.AnadeFila(&color, &clase);
    }
    bool LeeDatos(std::span<const uint8_t>) override { return false; }
    void PintaCaracter(const AreaDibujo& area, int x, int y, unsigned, uint16_t,
                       unsigned modo) const override {
      enganche::PintaLetra(area, x, y, letra, modo);
    }
    PaletaGrafica paleta;
    GraficoRLE letra;
  } letras;
  Superficie conGlifo(100, 60), sinGlifo(100, 60);
  AreaDibujo(conGlifo).TextoFuente(letras, 10, 10, 0, kPar);
  AreaDibujo(sinGlifo).TextoFuente(letras, 10, 10, 0, kSinGlifo);
  EXPECT_THAT(Caja(conGlifo), ElementsAre(10, 10, 23, 25));
  EXPECT_THAT(Caja(sinGlifo), ElementsAre(10, 9, 13, 20));

  DispositivoGrafico& pantalla = ventanaPrincipal->dispositivo;
  const auto presentado = [&] {
    pantalla.Trasera().Limpia(0, 0, 0);
    pantalla.Presenta();
    return Caja(pantalla.Frontal());
  };
  LectorWav lector;
  ASSERT_TRUE(lector.Abre("OUTPUT\\dicho"));
  EXPECT_TRUE(LectorWav().Abre("OUTPUT\\dicho"));  // another one comes and goes meanwhile
  EXPECT_THAT(presentado(), ElementsAre(305, 390, 336, 419));
  lector = {};
  EXPECT_EQ(presentado()[2], 0);
}
