/*
 * Fills a library from a file of tables or from one JPEG, and finds its contents by name. Carga
 * reads the file and hands it to CargaBytes, where LeeTablas does the parsing and a text it
 * returns is reported and the library emptied. Names are kept in vectors parallel to the pictures
 * and palettes, so an index found in one serves the other. Pictures hold plain pointers into the
 * palette vector, which therefore gets its full size before any picture is made and must not be
 * resized while they live.
 */
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

#include <algorithm>

#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/Imagen.h"

namespace {

// A picture's record is its name and eight 32-bit fields, 32 + 8 * 4 = 64 bytes; a palette's has
// three fields, 32 + 3 * 4 = 44.
constexpr size_t kLargoNombre = 32, kBytesGrafico = 64, kBytesPaleta = 44;

// In a picture's flags: how its rows are stored, and that no palette belongs to it.
constexpr uint32_t kTipo = 15, kTipoRLE = 2, kSinPaleta = 0x10;

}  // namespace

bool LibreriaGrafica::Carga(std::string_view fichero) {
  Libera();
  const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero);
  return bytes && CargaBytes(*bytes, fichero);
}

bool LibreriaGrafica::CargaBytes(std::span<const uint8_t> bytes, std::string_view fichero) {
  // Emptied here as well as in Carga, because LeeTablas appends names and pictures to what is
  // there. The second call below drops what was read before the damage.
  Libera();
  const char* const fallo = LeeTablas(bytes);
  if (!fallo) return true;
  Informa(Gravedad::Error, "%.*s: %s", static_cast<int>(fichero.size()), fichero.data(), fallo);
  Libera();
  return false;
}

bool LibreriaGrafica::CargaImagen(std::string_view fichero, std::string_view nombre,
                                  std::string_view ficheroPaleta) {
  Libera();
  const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero);
  if (!bytes) return false;
  PaletaGrafica* paleta = nullptr;
  if (!ficheroPaleta.empty()) {
    // The palette is placed in the vector first, so that the address given to the decoder and the
    // picture stays good.
    nombresPaletas.resize(1);
    paletas.resize(1);
    paleta = &paletas[0];
    paleta->Reserva(256, 1);
    LectorBytes colores;
    const auto rgb = sistemaFicheros->LeeFicheroEntero(ficheroPaleta);
    if (rgb) colores = LectorBytes(*rgb);
    // Values in braces are evaluated from left to right, so the bytes arrive as red, green, blue.
    for (Rgb& c : paleta->Colores()) c = {colores.U8(), colores.U8(), colores.U8()};
  }

  const auto imagen = LeeJPEG(*bytes, paleta, fichero);
  auto grafico = std::make_unique<GraficoPixels>();
  if (!imagen || !grafico->Crea(imagen->ancho, imagen->alto, imagen->bits)) {
    Libera();
    return false;
  }
  // One copy from the first row on covers all rows, which needs both pictures to lay them out
  // alike.
  std::copy(imagen->pixeles.begin(), imagen->pixeles.end(), grafico->Fila<uint8_t>(0));
  grafico->paleta = paleta;
  nombresGraficos.emplace_back(nombre.substr(0, kLargoNombre - 1));
  graficos.push_back(std::move(grafico));
  return true;
}

const char* LibreriaGrafica::LeeTablas(std::span<const uint8_t> bytes) {
  LectorBytes cabecera(bytes);
  cabecera.Toma(8);
  // Held in 64 bits so that the sizes below can't wrap. Checking them against the file also keeps
  // a false count from reserving a huge vector.
  const uint64_t numGraficos = cabecera.U32(), numPaletas = cabecera.U32();
  cabecera.Toma(8);
  if (cabecera.Fallo()) return "shorter than a graphics library's header";
  if (numGraficos * kBytesGrafico + numPaletas * kBytesPaleta > cabecera.Restan())
    return "more pictures and palettes than the file can hold";
  LectorBytes fichasGraficos(cabecera.Toma(numGraficos * kBytesGrafico));
  LectorBytes fichasPaletas(cabecera.Toma(numPaletas * kBytesPaleta));
  // The offsets in the records count from the end of both tables, not from the start of the file.
  const auto datos = bytes.subspan(cabecera.Posicion());

  paletas.resize(numPaletas);
  for (PaletaGrafica& paleta : paletas) {
    nombresPaletas.emplace_back(fichasPaletas.Texto(kLargoNombre));
    LectorBytes lector(datos);
    lector.Ve(fichasPaletas.U32());
    fichasPaletas.U32();
    const uint64_t numColores = fichasPaletas.U32();
    LectorBytes colores(lector.Toma(numColores * 3));
    // A palette without colours may have any offset.
    if (numColores && lector.Fallo()) return "a palette's colours lie outside the file";
    paleta.Reserva(static_cast<unsigned>(numColores), 1);
    for (Rgb& c : paleta.Colores()) c = {colores.U8(), colores.U8(), colores.U8()};
  }

  for (uint64_t i = 0; i < numGraficos; ++i) {
    nombresGraficos.emplace_back(fichasGraficos.Texto(kLargoNombre));
    LectorBytes lector(datos);
    lector.Ve(fichasGraficos.U32());
    fichasGraficos.U32();
    const uint32_t paleta = fichasGraficos.U32(), marcas = fichasGraficos.U32();
    const int32_t ancho = fichasGraficos.I32(), alto = fichasGraficos.I32();
    if ((marcas & kTipo) != kTipoRLE) return "a picture isn't run-length coded";
    // Checked before alto is multiplied below, where a negative height would turn into a huge
    // size.
    if (ancho < 0 || alto < 0 || ancho > Grafico::kLadoMaximo || alto > Grafico::kLadoMaximo)
      return "a picture has an impossible size";

    // At its offset a picture has the byte count of its runs, then one 32-bit entry a row, then
    // the runs. Ten rows put the runs 4 + 40 bytes in.
    const uint32_t bytesTramos = lector.U32();
    const auto filas = lector.Toma(alto * sizeof(uint32_t)), tramos = lector.Toma(bytesTramos);
    if (lector.Fallo()) return "a picture's rows lie outside the file";
    auto grafico = std::make_unique<GraficoRLE>();
    grafico->Carga(ancho, alto, filas, tramos);
    grafico->puntoX = fichasGraficos.I32();
    grafico->puntoY = fichasGraficos.I32();
    // A palette number out of range isn't an error: the picture just gets no palette from here.
    if (!(marcas & kSinPaleta) && paleta < numPaletas) grafico->paleta = &paletas[paleta];
    graficos.push_back(std::move(grafico));
  }
  return nullptr;
}

int LibreriaGrafica::Indice(const std::vector<std::string>& nombres, std::string_view nombre) {
  nombre = nombre.substr(0, kLargoNombre);
  const auto it =
      std::find_if(nombres.begin(), nombres.end(), [&](auto& n) { return IgualSinCaja(n, nombre); });
  return it == nombres.end() ? -1 : static_cast<int>(it - nombres.begin());
}

Grafico* LibreriaGrafica::BuscaGrafico(std::string_view nombre) const {
  const int i = IndiceGrafico(nombre);
  return i < 0 ? nullptr : GetGrafico(i);
}

PaletaGrafica* LibreriaGrafica::BuscaPaleta(std::string_view nombre) {
  const int i = IndicePaleta(nombre);
  return i < 0 ? nullptr : &paletas[i];
}

void LibreriaGrafica::CalculaPaletas() {
  // Setting the row by hand also stamps it with the filter's version, so Fila gives it out as it
  // is. The default filter would make row 0 of 32 black.
  for (PaletaGrafica& paleta : paletas) paleta.CalculaFilaRGB(0, 1, 1, 1);
}
