// Still pictures painted in layers (see Estampas.cpp).
//
// NAME.LAMINAS becomes a library. The layers of FONDO lie under each picture, which has the file's TAMANO
// unless it has one of its own. With TROZOS it is cut into so many columns and rows, named NOMBRE1, NOMBRE2
// and so on.
//   [ .TAMANO ( 36 36 ) .FONDO ( ... ) .LAMINAS ( [ .NOMBRE NAME .CAPAS ( ... ) .TROZOS ( 2 2 ) ] ... ) ]
// The layers of FRENTE lie over it, and EN ( x y scale ) places its own. With SILUETA it is transparent where
// nothing was painted, and CONTORNO gives that a dark rim. PUNTO is its hot spot. Each of the file's
// VARIANTES paints all pictures once more, with its SUFIJO behind their names and its own values for all
// these keys. A picture's ROTULO is a column of text as below.
//
// NAME.CARTEL becomes a JPEG picture, with columns of text in a font named from its folder.
//   [ .TAMANO ( 640 480 ) .CAPAS ( ... )
//     .ROTULOS ( [ .FUENTE "../FONTS/FONT_14.FNM" .COLOR ( r g b ) .EN ( x y ) .PASO 24 .TEXTOS ( ... ) ] ...
//     )
//     ]
// clang-format off
#include <cstdio>
#include <jpeglib.h>
// clang-format on

#include <algorithm>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorGRL.h"
#include "Estampas.h"
#include "Generadores.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/FuenteMono.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Paleta.h"

namespace {

constexpr Tono kBlanco{255, 255, 255}, kContorno{26, 22, 18};

// What was painted over black is told from the paper by the same over white.
std::vector<ClaseTramo> Siluetea(std::vector<Tono>& tonos, const std::vector<Tono>& sobreBlanco,
                                 PuntoEntero2 tamano, bool conContorno) {
  Cobertura pintado(tamano.x, tamano.y);
  const auto en = [&](int x, int y) { return static_cast<size_t>(y) * tamano.x + x; };
  for (int y = 0; y < tamano.y; ++y)
    for (int x = 0; x < tamano.x; ++x)
      pintado.En(x, y) = 1 - (sobreBlanco[en(x, y)][0] - tonos[en(x, y)][0]) / 255;

  std::vector<ClaseTramo> clases;
  for (int y = 0; y < tamano.y; ++y)
    for (int x = 0; x < tamano.x; ++x) {
      const float propio = pintado.Mira(x, y);
      const float vecino = std::max(
          {pintado.Mira(x - 1, y), pintado.Mira(x + 1, y), pintado.Mira(x, y - 1), pintado.Mira(x, y + 1)});
      const float cubre = conContorno ? std::max(propio, vecino * 1.3f) : propio;
      for (size_t k = 0; k < 3; ++k) {
        float& canal = tonos[en(x, y)][k];
        canal = conContorno ? canal + kContorno[k] * (1 - propio) : canal / std::max(propio, 0.1f);
      }
      clases.push_back(cubre > 0.7f    ? ClaseTramo::Lleno
                       : cubre > 0.25f ? ClaseTramo::Borde
                                       : ClaseTramo::Transparente);
    }
  return clases;
}

void Rotula(std::vector<Tono>& tonos, PuntoEntero2 tamano, const ElementoNotacion& rotulo,
            const std::filesystem::path& carpeta) {
  std::ifstream fichero(carpeta / rotulo.GetCadena("FUENTE"), std::ios::binary);
  const std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(fichero), {}};
  FuenteMono fuente;
  const ElementoNotacion* const textos = rotulo.GetHijo("TEXTOS");
  if (!textos || !fuente.Lee(bytes))
    throw std::runtime_error("has a ROTULO without TEXTOS or without its FUENTE");

  Superficie letras(tamano.x, tamano.y);
  const PuntoEntero2 en = rotulo.GetPuntoEntero2("EN");
  for (int i = 0; i < textos->NumHijos(); ++i)
    AreaDibujo(letras).TextoFuente(fuente, en.x, en.y + i * rotulo.GetEntero("PASO"), Color565(255, 255, 255),
                                   textos->GetHijoPorIndice(i)->ComoTexto());
  const Vector3 c = rotulo.GetVector3("COLOR");
  const Tono color = {c.x, c.y, c.z};
  for (size_t i = 0; i < tonos.size(); ++i)
    for (size_t k = 0; k < color.size(); ++k)
      tonos[i][k] += (color[k] - tonos[i][k]) * static_cast<float>(Rojo565(letras.Fila(0)[i])) / 31;
}

void AnadeLamina(EscritorGRL& libreria, size_t paleta, const ElementoNotacion& lamina,
                 const ElementoNotacion& comun, const std::filesystem::path& carpeta) {
  const auto quien = [&](const char* clave) -> const ElementoNotacion& {
    return lamina.Tiene(clave) ? lamina : comun;
  };
  const PuntoEntero2 tamano = quien("TAMANO").GetPuntoEntero2("TAMANO");
  const Vector3 en = quien("EN").Tiene("EN") ? quien("EN").GetVector3("EN") : Vector3{0, 0, 1};
  const auto pinta = [&](const Tono& papel) {
    return PintaCapas(
        tamano,
        {quien("FONDO").GetHijo("FONDO"), {lamina.GetHijo("CAPAS"), en}, quien("FRENTE").GetHijo("FRENTE")},
        papel);
  };
  std::vector<Tono> tonos = pinta({});
  if (const ElementoNotacion* rotulo = lamina.GetHijo("ROTULO")) Rotula(tonos, tamano, *rotulo, carpeta);
  const std::vector<ClaseTramo> clases =
      quien("SILUETA").GetBool("SILUETA")
          ? Siluetea(tonos, pinta(kBlanco), tamano, quien("CONTORNO").GetBool("CONTORNO"))
          : std::vector(tonos.size(), ClaseTramo::Lleno);
  const ImagenConPaleta imagen = ReduceColores(tonos, tamano.x);
  const std::string nombre = lamina.GetCadena("NOMBRE") + comun.GetCadena("SUFIJO");
  libreria.AnadePaleta(nombre, imagen.colores);

  const PuntoEntero2 trozos = lamina.GetPuntoEntero2("TROZOS", {1, 1}),
                     punto = quien("PUNTO").GetPuntoEntero2("PUNTO");
  const int ancho = tamano.x / trozos.x, alto = tamano.y / trozos.y;
  for (int n = 0; n < trozos.x * trozos.y; ++n) {
    GraficoRLE g;
    g.Empieza(ancho);
    for (int y = 0; y < alto; ++y) {
      const int desde = (n / trozos.x * alto + y) * tamano.x + n % trozos.x * ancho;
      g.AnadeFila(&imagen.indices[desde], &clases[desde]);
    }
    g.puntoX = punto.x;
    g.puntoY = punto.y;
    libreria.AnadeGrafico(lamina.Tiene("TROZOS") ? nombre + std::to_string(n + 1) : nombre, g, paleta);
  }
}

void EscribeJPEG(const std::filesystem::path& ruta, const std::vector<Tono>& tonos, PuntoEntero2 tamano) {
  std::vector<JSAMPLE> canales;
  for (const Tono& tono : tonos)
    for (const float canal : tono) canales.push_back(static_cast<JSAMPLE>(std::clamp(canal, 0.0f, 255.0f)));
  std::FILE* const fichero = std::fopen(ruta.c_str(), "wb");
  if (!fichero) throw std::runtime_error("its picture can't be written");
  jpeg_compress_struct jpeg;
  jpeg_error_mgr errores;
  jpeg.err = jpeg_std_error(&errores);
  jpeg_create_compress(&jpeg);
  jpeg_stdio_dest(&jpeg, fichero);
  jpeg.image_width = static_cast<JDIMENSION>(tamano.x);
  jpeg.image_height = static_cast<JDIMENSION>(tamano.y);
  jpeg.input_components = 3;
  jpeg.in_color_space = JCS_RGB;
  jpeg_set_defaults(&jpeg);
  jpeg_set_quality(&jpeg, 95, TRUE);
  jpeg_start_compress(&jpeg, TRUE);
  for (int y = 0; y < tamano.y; ++y) {
    JSAMPROW fila = &canales[static_cast<size_t>(y) * tamano.x * 3];
    jpeg_write_scanlines(&jpeg, &fila, 1);
  }
  jpeg_finish_compress(&jpeg);
  jpeg_destroy_compress(&jpeg);
  if (std::fclose(fichero) != 0) throw std::runtime_error("its picture can't be written");
}

}  // namespace

void GeneraLaminas(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  const ElementoNotacion* const laminas = fuente.GetHijo("LAMINAS");
  if (!laminas) throw std::runtime_error("has no LAMINAS");
  EscritorGRL libreria;
  const ElementoNotacion* const variantes = fuente.GetHijo("VARIANTES");
  size_t paleta = 0;
  for (int i = 0; i < laminas->NumHijos(); ++i) {
    const ElementoNotacion& lamina = *laminas->GetHijoPorIndice(i);
    AnadeLamina(libreria, paleta++, lamina, fuente, carpeta);
    for (int v = 0; variantes && v < variantes->NumHijos(); ++v)
      AnadeLamina(libreria, paleta++, lamina, *variantes->GetHijoPorIndice(v), carpeta);
  }
  std::ofstream fichero(carpeta / (nombre + ".GRL"), std::ios::binary);
  if (!(fichero << libreria.Bytes() << std::flush)) throw std::runtime_error("its library can't be written");
}

void GeneraCartel(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre) {
  const PuntoEntero2 tamano = fuente.GetPuntoEntero2("TAMANO");
  std::vector<Tono> tonos = PintaCapas(tamano, {fuente.GetHijo("CAPAS")});
  const ElementoNotacion* const rotulos = fuente.GetHijo("ROTULOS");
  for (int i = 0; rotulos && i < rotulos->NumHijos(); ++i)
    Rotula(tonos, tamano, *rotulos->GetHijoPorIndice(i), carpeta);
  EscribeJPEG(carpeta / (nombre + ".JPG"), tonos, tamano);
}
