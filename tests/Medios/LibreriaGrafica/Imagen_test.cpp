/*
 * Writes tiny picture files in memory, one builder per format, and checks that the readers turn
 * them into the expected size, depth, pixels and palette. Le, Be, Ceros and Paleta supply the
 * fields, and Bmp, Pcx, Iff and Targa arrange them around pixel data that each case spells out by
 * hand. JPEG pictures come from libjpeg itself, so their pixels are compared with a tolerance. The
 * last tests go the other way: they write a surface as a BMP, read it back, and make the disk
 * refuse a file halfway.
 */
#include "Medios/LibreriaGrafica/Imagen.h"

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <string>

// Needs <cstdio> before it.
#include <jpeglib.h>

#include "Medios/LibreriaGrafica/Captura.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Entorno.h"

namespace {

// Lowest byte first; bits above the requested bytes are dropped. A negative number arrives as its
// two's complement, which is how a BMP height of -2 gets into its header.
std::string Le(uint32_t valor, int bytes) {
  std::string s;
  for (; bytes > 0; --bytes, valor >>= 8) s += static_cast<char>(valor);
  return s;
}
std::string Be(uint32_t valor, int bytes) {
  const std::string s = Le(valor, bytes);
  return {s.rbegin(), s.rend()};
}
std::string Ceros(size_t n) { return std::string(n, '\0'); }
// The span only points into the string, so the string has to outlive the call that reads it.
std::span<const uint8_t> Bytes(const std::string& s) {
  return {reinterpret_cast<const uint8_t*>(s.data()), s.size()};
}

// Colour i of every palette here: red i, green 2 i, blue 3 i.
std::string Paleta(int colores, const char* orden) {
  // The letters of orden give the order of the bytes, and a letter other than r, g or b gives a
  // zero. Values keep their low byte: blue of colour 100 is 300, stored as 44.
  std::string s;
  for (int i = 0; i < colores; ++i)
    for (const char* c = orden; *c; ++c)
      s += static_cast<char>(*c == 'r' ? i : *c == 'g' ? 2 * i : *c == 'b' ? 3 * i : 0);
  return s;
}

// Rows must come already padded to four bytes and, for a positive height, bottom row first.
std::string Bmp(int ancho, int alto, int bits, int compresion, const std::string& pixeles) {
  const std::string paleta = bits <= 8 ? Paleta(1 << bits, "bgr0") : "";
  // Pixels begin after 14 + 40 bytes of headers and four bytes per palette colour: 54 + 1024 =
  // 1078 at 8 bits.
  const uint32_t sitio = 54 + static_cast<uint32_t>(paleta.size());
  return "BM" + Ceros(8) + Le(sitio, 4) + Le(40, 4) + Le(ancho, 4) + Le(alto, 4) + Le(1, 2) + Le(bits, 2) +
         Le(compresion, 4) + Ceros(20) + paleta + pixeles;
}

// The header stores the last column and row instead of the size, hence the - 1. A palette of 256
// colours goes behind the pixels, announced by 0x0C; the 16 colours in the header serve the
// shallower pictures.
std::string Pcx(int ancho, int alto, int bits, int planos, int bytesLinea, const std::string& pixeles) {
  return "\x0A\x05\x01" + Le(bits, 1) + Ceros(4) + Le(ancho - 1, 2) + Le(alto - 1, 2) + Ceros(4) +
         Paleta(16, "rgb") + Ceros(1) + Le(planos, 1) + Le(bytesLinea, 2) + Ceros(60) + pixeles +
         (bits == 8 ? "\x0C" + Paleta(256, "rgb") : "");
}

// Chunk lengths are big-endian and leave out the padding byte that an odd body gets. The FORM
// length counts what follows it, padding included.
std::string Iff(int ancho, int alto, bool comprimida, const std::string& cuerpo) {
  const std::string trozos = "PBM BMHD" + Be(20, 4) + Be(ancho, 2) + Be(alto, 2) + Ceros(4) + "\x08" +
                             Ceros(1) + Le(comprimida, 1) + Ceros(9) + "CMAP" + Be(768, 4) +
                             Paleta(256, "rgb") + "BODY" + Be(static_cast<uint32_t>(cuerpo.size()), 4) +
                             cuerpo + Ceros(cuerpo.size() % 2);
  return "FORM" + Be(static_cast<uint32_t>(trozos.size()), 4) + trozos;
}

// The first byte says that a two-byte id, here "id", stands between header and palette. An orden
// of 0x20 marks rows stored from the top; 0 means from the bottom.
std::string Targa(int ancho, int alto, int tipo, int bits, int orden, const std::string& pixeles) {
  const bool colores = bits == 8;
  return "\x02" + Le(colores, 1) + Le(tipo, 1) + Ceros(2) + Le(colores ? 256 : 0, 2) + Le(24, 1) + Ceros(4) +
         Le(ancho, 2) + Le(alto, 2) + Le(bits, 1) + Le(orden, 1) + "id" +
         (colores ? Paleta(256, "bgr") : "") + pixeles + Ceros(8) + "TRUEVISION-XFILE." + Ceros(1);
}

struct Caso {
  const char* que;
  std::string fichero;
  int ancho, alto, bits;
  std::string pixeles;  // empty: refused
};

TEST(Imagen, ReadsEachFormat) {
  using namespace std::string_literals;
  // Serves as 3 x 2 pixels of 8 bits or 1 x 2 of 24. In the latter the bytes keep their order from
  // the file.
  const std::string seis = "\1\2\3\4\5\6", tras = Ceros(2);
  // In "bmp runs, a jump", one 7 is drawn in the bottom row, the jump of 1, 1 leads to column 2 of
  // the next row, and the run of nine 8s is cut to the one pixel left there. In "pcx in planes",
  // each plane gives one bit of the index: pixel 8 is set in planes 0 and 3, so it is 1 + 8 = 9.
  // In "targa in runs", 4 and 5 are literal, then a run of 128 sevens fills just the four pixels
  // remaining.
  const Caso casos[] = {
      {"bmp 8", Bmp(3, 2, 8, 0, "\4\5\6\0\1\2\3\0"s), 3, 2, 8, seis},
      {"bmp 8 from the top, last padding missing", Bmp(3, -2, 8, 0, "\1\2\3\0\4\5\6"s), 3, 2, 8, seis},
      {"bmp 4", Bmp(3, 2, 4, 0, "\x45\x60\0\0\x12\x30\0\0"s), 3, 2, 8, seis},
      {"bmp 1", Bmp(10, 1, 1, 0, "\xA5\x40\0\0"s), 10, 1, 8, "\1\0\1\0\0\1\0\1\0\1"s},
      {"bmp 24", Bmp(1, 2, 24, 0, "\4\5\6\0\1\2\3\0"s), 1, 2, 24, seis},
      {"bmp runs, a jump, a run too long", Bmp(3, 3, 8, 1, "\1\7\0\2\1\1\x09\x08\0\0\0\3\1\2\3\0\0\1"s), 3, 3,
       8, "\1\2\3\0\0\x08\7\0\0"s},
      {"bmp runs of 4 bits", Bmp(5, 2, 4, 2, "\3\x12\2\x34\0\0\0\5\x12\x34\x50\0\0\1"s), 5, 2, 8,
       "\1\2\3\4\5\1\2\1\3\4"s},
      {"bmp short", Bmp(3, 2, 8, 0, "\4\5\6\0\1\2"s), 0, 0, 0, ""},
      {"bmp runs short", Bmp(3, 3, 8, 1, "\1\7"s), 0, 0, 0, ""},
      {"bmp of an unknown compression", Bmp(3, 2, 16, 3, Ceros(99)), 0, 0, 0, ""},
      {"bmp too large", Bmp(1 << 20, 1 << 20, 8, 1, "\0\1"s), 0, 0, 0, ""},
      {"pcx, odd width", Pcx(3, 2, 8, 1, 4, "\1\2\3\x09\xC1\4\5\6\x09"), 3, 2, 8, seis},
      {"pcx, a run too long", Pcx(3, 2, 8, 1, 3, "\xFF\7\1\2\3"), 3, 2, 8, "\7\7\7\1\2\3"},
      {"pcx in planes", Pcx(9, 1, 1, 4, 2, "\xC1\x80\xC1\x80\x40\0\x20\0\x10\x80"s), 9, 1, 8,
       "\1\2\4\x08\0\0\0\0\x09"s},
      {"pcx short", Pcx(3, 900, 8, 1, 4, "\1"), 0, 0, 0, ""},
      {"iff", Iff(3, 2, false, "\1\2\3\x09\4\5\6"), 3, 2, 8, seis},
      {"iff in runs; -128 does nothing", Iff(3, 2, true, "\x80\2\1\2\3\0\x09\xFE\7\0\x09"s), 3, 2, 8,
       "\1\2\3\7\7\7"},
      {"iff short", Iff(3, 2, true, "\2\1\2\3"), 0, 0, 0, ""},
      {"targa", Targa(3, 2, 1, 8, 0, "\4\5\6\1\2\3"), 3, 2, 8, seis},
      {"targa from the top", Targa(3, 2, 1, 8, 0x20, seis), 3, 2, 8, seis},
      {"targa 24", Targa(1, 2, 2, 24, 0, "\4\5\6\1\2\3"), 1, 2, 24, seis},
      {"targa in runs, the last too long", Targa(3, 2, 9, 8, 0, "\1\4\5\xFF\7"), 3, 2, 8, "\7\7\7\4\5\7"},
      {"targa without its footer", Targa(3, 2, 1, 8, 0, seis) + "x", 0, 0, 0, ""},
      {"nothing", "", 0, 0, 0, ""},
  };
  for (const Caso& caso : casos) {
    SCOPED_TRACE(caso.que);
    const auto imagen = LeeImagen(Bytes(caso.fichero));
    // Has to stop the test on a mismatch, since the lines below dereference the picture.
    ASSERT_EQ(imagen.has_value(), !caso.pixeles.empty());
    if (!imagen) continue;
    EXPECT_EQ(imagen->ancho, caso.ancho);
    EXPECT_EQ(imagen->alto, caso.alto);
    EXPECT_EQ(imagen->bits, caso.bits);
    EXPECT_EQ(std::string(imagen->pixeles.begin(), imagen->pixeles.end()), caso.pixeles);
    // A picture of 24 bits leaves its palette at the default colours.
    EXPECT_EQ(imagen->paleta[1], caso.bits == 8 ? (Rgb{1, 2, 3}) : Rgb{});
  }
}

// A gradient of red and green over blue 64.
std::string Jpeg(int ancho, int alto, bool gris) {
  jpeg_compress_struct jpeg{};
  jpeg_error_mgr errores;
  // libjpeg needs its error handler in place before the compressor is created.
  jpeg.err = jpeg_std_error(&errores);
  jpeg_create_compress(&jpeg);
  unsigned char* bytes = nullptr;
  unsigned long cuantos = 0;
  jpeg_mem_dest(&jpeg, &bytes, &cuantos);
  jpeg.image_width = ancho;
  jpeg.image_height = alto;
  jpeg.input_components = gris ? 1 : 3;
  jpeg.in_color_space = gris ? JCS_GRAYSCALE : JCS_RGB;
  // The defaults depend on in_color_space, so that must be set first.
  jpeg_set_defaults(&jpeg);
  jpeg_set_quality(&jpeg, 98, TRUE);
  jpeg_start_compress(&jpeg, TRUE);
  for (int y = 0; y < alto; ++y) {
    std::string fila;
    for (int x = 0; x < ancho; ++x)
      fila += gris ? Le(x * 255 / ancho, 1) : Le(x * 255 / ancho, 1) + Le(y * 255 / alto, 1) + "\x40";
    JSAMPROW p = reinterpret_cast<JSAMPROW>(fila.data());
    jpeg_write_scanlines(&jpeg, &p, 1);
  }
  jpeg_finish_compress(&jpeg);
  // The bytes are copied out because libjpeg allocated the buffer with malloc and leaves freeing
  // it to the caller; destroying the compressor doesn't do so.
  std::string resultado(reinterpret_cast<char*>(bytes), cuantos);
  jpeg_destroy_compress(&jpeg);
  std::free(bytes);
  return resultado;
}

TEST(Imagen, DecodesJpegToPixelsOrToAPalette) {
  const std::string color = Jpeg(64, 48, false);
  auto imagen = LeeJPEG(Bytes(color));
  ASSERT_TRUE(imagen);
  // Without a palette a pixel takes two bytes, in 5-6-5 format. That is why red is compared on a
  // scale of 31, green on one of 63, and blue 64 becomes 64 / 8 = 8.
  ASSERT_EQ(imagen->pixeles.size(), 64u * 48 * 2);
  for (int y = 0; y < 48; ++y) {
    for (int x = 0; x < 64; ++x) {
      const uint16_t p = reinterpret_cast<const uint16_t*>(imagen->Fila(y))[x];
      ASSERT_NEAR(Rojo565(p), x * 31 / 64, 2);
      ASSERT_NEAR(Verde565(p), y * 63 / 48, 3);
      ASSERT_NEAR(Azul565(p), 8, 2);
    }
  }

  PaletaGrafica paleta;
  paleta.Reserva(16, 1);
  // Sixteen greys 17 apart. Column 40 has grey 159, nearest to entry 9, while x / 4 says 10; the
  // tolerance of 1.5 allows for this.
  for (unsigned i = 0; i < 16; ++i) paleta.Colores()[i] = {uint8_t(i * 17), uint8_t(i * 17), uint8_t(i * 17)};
  const std::string gris = Jpeg(64, 8, true);
  imagen = LeeJPEG(Bytes(gris), &paleta);
  ASSERT_TRUE(imagen);
  ASSERT_EQ(imagen->pixeles.size(), 64u * 8);
  for (int x = 0; x < 64; ++x) EXPECT_NEAR(imagen->Fila(3)[x], x / 4, 1.5);
}

TEST(Imagen, KeepsWhatCameOfAJpegCutShortAndRefusesWhatIsNone) {
  const std::string entero = Jpeg(320, 200, false);
  // Half the data still gives a picture of full height. Row 2 lies in the part that was decoded:
  // at column 300 red is 300 * 255 / 320 = 239, or 29 in five bits.
  auto imagen = LeeJPEG(Bytes(entero.substr(0, entero.size() / 2)));
  ASSERT_TRUE(imagen);
  EXPECT_EQ(imagen->alto, 200);
  EXPECT_NEAR(Rojo565(reinterpret_cast<const uint16_t*>(imagen->Fila(2))[300]), 29, 2);

  testing::internal::CaptureStderr();
  EXPECT_FALSE(LeeJPEG({}, nullptr, "MAPA.JPG"));
  EXPECT_FALSE(LeeJPEG(Bytes("not a picture"), nullptr, "MAPA.JPG"));
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("MAPA.JPG"));
}

class Captura : public Entorno {};

TEST_F(Captura, WritesABmpThatReadsBack) {
  Superficie s(3, 2);
  const uint16_t pixeles[2][3] = {{0xFFFF, 0xF800, 0x07E0}, {0x001F, 0x0000, 0x1234}};
  for (int y = 0; y < 2; ++y) std::copy_n(pixeles[y], 3, s.Fila(y));
  // The first number is taken, so the capture must go to the next one and leave the old file
  // alone.
  Pon("OUTPUT/CAPTURAS/CP000001.BMP", "old");
  ASSERT_TRUE(EscribeCaptura(s));
  EXPECT_EQ(Lee("OUTPUT/CAPTURAS/CP000001.BMP"), "old");
  const std::string bmp = Lee("OUTPUT/CAPTURAS/CP000002.BMP");
  EXPECT_EQ(bmp.size(), 80u);  // 54 + 2 x 12, rounded up to 4
  EXPECT_EQ(bmp.substr(2, 4), Le(80, 4));
  auto imagen = LeeBMP(Bytes(bmp));
  ASSERT_TRUE(imagen);
  for (int y = 0; y < 2; ++y) {
    for (int x = 0; x < 3; ++x) {
      const uint8_t* bgr = imagen->Fila(y) + 3 * x;
      EXPECT_EQ(Color565(bgr[2], bgr[1], bgr[0]), pixeles[y][x]);
      // Five bits are widened by a shift, leaving the low three at zero: 31 becomes 248, not 255.
      EXPECT_EQ(bgr[0] & 7, 0);
    }
  }
}

TEST_F(Captura, LeavesNothingOfAPictureThatDoesNotFitTheDisk) {
  // By default this signal kills the process when a file passes the limit. Ignored, the write
  // fails with an error that EscribeBMP can report.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit antes;
  getrlimit(RLIMIT_FSIZE, &antes);
  // The hard limit stays as it was, since an ordinary process couldn't raise it again.
  const rlimit pequeno{1000, antes.rlim_max};
  setrlimit(RLIMIT_FSIZE, &pequeno);
  // The picture needs 54 + 100 * 600 bytes, far over the 1000 allowed, so writing fails after the
  // file was begun.
  const bool escrito = EscribeBMP((carpeta / "X.BMP").string(), Superficie(200, 100));
  setrlimit(RLIMIT_FSIZE, &antes);
  EXPECT_FALSE(escrito);
  EXPECT_FALSE(std::filesystem::exists(carpeta / "X.BMP"));
}

}  // namespace
