/*
 * Saves a surface as a 24-bit BMP. HazBMP builds the whole file in memory, EscribeBMP writes it in
 * one go, and EscribeCaptura finds a free name for it first.
 */
#include "Medios/LibreriaGrafica/Captura.h"

#include <cstdint>
#include <cstdio>
#include <string>

#include "Base/Plataforma/Ficheros.h"
#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

std::string HazBMP(const Superficie& s) {
  constexpr uint32_t kCabecera = 54;
  const uint32_t ancho = s.Ancho(), alto = s.Alto();
  // BMP rows are padded to a multiple of 4 bytes: 5 pixels take 15, so fila is 16.
  const uint32_t fila = (ancho * 3 + 3) & ~3u, total = (kCabecera + fila * alto + 3) & ~3u;
  std::string bmp = "BM";
  bmp.reserve(total);
  const auto pon = [&bmp](uint32_t valor) {
    bmp.append(reinterpret_cast<const char*>(&valor), sizeof valor);
  };
  // Two 16-bit header fields in one value, the planes in the low half.
  constexpr uint32_t kUnPlanoDe24Bits = 1 | 24 << 16;
  for (const uint32_t campo :
       {total, 0u, kCabecera, 40u, ancho, alto, kUnPlanoDe24Bits, 0u, fila * alto, 72u, 72u, 0u, 0u})
    pon(campo);
  bmp.resize(total);
  for (uint32_t y = 0; y < alto; ++y) {
    // The file starts with the bottom row.
    const uint16_t* pixel = s.Fila(static_cast<int>(alto - 1 - y));
    char* destino = bmp.data() + kCabecera + y * fila;
    for (uint32_t x = 0; x < ancho; ++x, ++pixel) {
      *destino++ = static_cast<char>(Azul565(*pixel) << 3);
      *destino++ = static_cast<char>(Verde565(*pixel) << 2);
      *destino++ = static_cast<char>(Rojo565(*pixel) << 3);
    }
  }
  return bmp;
}

}  // namespace

bool EscribeBMP(std::string_view ruta, const Superficie& superficie) {
  const size_t barra = ruta.find_last_of("\\/");
  if (barra != ruta.npos) plataforma::CreaCarpeta(ruta.substr(0, barra));
  const std::string bmp = HazBMP(superficie);
  const auto fichero = sistemaFicheros->AbreDirecto(ruta, ModoFichero::Escritura);
  // Closing counts too, as a write may fail only then.
  if (fichero && fichero->Escribe(bmp.data(), bmp.size()) == bmp.size() && fichero->Cierra()) return true;
  // Removes a partly written file; when it couldn't be opened there is nothing to remove.
  if (fichero) plataforma::Borra(ruta);
  Informa(Gravedad::Error, "%s: the picture can't be written", std::string(ruta).c_str());
  return false;
}

// Counts up from CP000001.BMP to the first name not yet in use, so earlier captures stay.
bool EscribeCaptura(const Superficie& superficie) {
  char nombre[40];
  int n = 1;
  do std::snprintf(nombre, sizeof nombre, "OUTPUT\\CAPTURAS\\CP%06d.BMP", n++);
  while (sistemaFicheros->Existe(nombre));
  return EscribeBMP(sistemaFicheros->RutaCompleta(nombre), superficie);
}
