// Pictures kept beside the tests, as PNG files that anybody can look at.
#pragma once

#include <gtest/gtest.h>
#include <zlib.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"

namespace png {

inline std::string Numero(uint32_t n) {
  std::string t;
  for (int i = 24; i >= 0; i -= 8) t += static_cast<char>(n >> i);
  return t;
}

inline std::string Trozo(const std::string& clase, const std::string& datos) {
  const std::string todo = clase + datos;
  const auto suma = crc32(0, reinterpret_cast<const Bytef*>(todo.data()), static_cast<uInt>(todo.size()));
  return Numero(static_cast<uint32_t>(datos.size())) + todo + Numero(static_cast<uint32_t>(suma));
}

// Rows of 24-bit pixels, each with its filter byte, which is always 0.
inline std::string Filas(const Superficie& s) {
  std::string filas;
  for (int y = 0; y < s.Alto(); ++y) {
    filas += '\0';
    for (int x = 0; x < s.Ancho(); ++x) {
      const uint16_t p = s.Fila(y)[x];
      for (const int canal : {Rojo565(p) * 255 / 31, Verde565(p) * 255 / 63, Azul565(p) * 255 / 31})
        filas += static_cast<char>(canal);
    }
  }
  return filas;
}

inline std::string Cabecera(const Superficie& s) {
  return "\x89PNG\r\n\x1a\n" +
         Trozo("IHDR", Numero(static_cast<uint32_t>(s.Ancho())) + Numero(static_cast<uint32_t>(s.Alto())) +
                           std::string("\x08\x02\0\0\0", 5));
}

inline void Escribe(const Superficie& s, const std::string& ruta) {
  const std::string filas = Filas(s);
  std::string datos(compressBound(static_cast<uLong>(filas.size())), '\0');
  uLongf n = static_cast<uLongf>(datos.size());
  compress2(reinterpret_cast<Bytef*>(datos.data()), &n, reinterpret_cast<const Bytef*>(filas.data()),
            static_cast<uLong>(filas.size()), 9);
  datos.resize(n);
  std::filesystem::create_directories(std::filesystem::path(ruta).parent_path());
  std::ofstream(ruta, std::ios::binary) << Cabecera(s) << Trozo("IDAT", datos) << Trozo("IEND", "");
}

// The rows of a file that Escribe wrote for a picture of this size; empty for any other.
inline std::string Lee(const Superficie& s, const std::string& ruta) {
  std::ifstream f(ruta, std::ios::binary);
  const std::string fichero{std::istreambuf_iterator<char>(f), {}}, cabecera = Cabecera(s);
  if (fichero.compare(0, cabecera.size(), cabecera) != 0) return {};
  std::string filas(static_cast<size_t>(s.Alto() * (s.Ancho() * 3 + 1)), '\0');
  uLongf n = static_cast<uLongf>(filas.size());
  const size_t datos = cabecera.size() + 8;
  uncompress(reinterpret_cast<Bytef*>(filas.data()), &n,
             reinterpret_cast<const Bytef*>(fichero.data() + datos),
             static_cast<uLong>(fichero.size() - datos));
  return filas;
}

}  // namespace png

// Whether a surface shows what the picture imagenes/NAME.png beside this folder's tests does, but for so many
// pixels. What it shows is left in the temporary folder otherwise; with GUARDA_IMAGENES set it becomes the
// kept picture.
inline testing::AssertionResult MuestraImagen(const Superficie& s, const std::string& nombre,
                                              int permitidos = 0) {
  const std::string guardada = CarpetaPruebas() + "/imagenes/" + nombre + ".png";
  if (std::getenv("GUARDA_IMAGENES")) png::Escribe(s, guardada);
  const std::string ahora = png::Filas(s), antes = png::Lee(s, guardada);
  int distintos = antes.size() == ahora.size() ? 0 : s.Ancho() * s.Alto();
  const size_t fila = static_cast<size_t>(s.Ancho()) * 3 + 1;
  for (size_t i = 0; i < antes.size() && antes.size() == ahora.size(); ++i)
    if (i % fila % 3 == 1) distintos += antes.compare(i, 3, ahora, i, 3) != 0;
  if (distintos <= permitidos) return testing::AssertionSuccess();
  const std::string nueva = std::filesystem::temp_directory_path() / (nombre + ".png");
  png::Escribe(s, nueva);
  return testing::AssertionFailure() << distintos << " pixels differ from " << guardada << "; see " << nueva;
}
