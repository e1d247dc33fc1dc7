/*
 * Loads layered pictures and paints them. CargaPorNombre fetches the bytes and Carga has Lee take
 * them apart with a single reader that only moves forward, so the order of the reads is the layout
 * of the file: background, then each element followed by its sprites. Lee returns the reason of a
 * failure, which Carga reports. Pinta asks IndiceFotograma which sprite each element shows.
 */
#include "Medios/LibreriaGrafica/ImagenArlc.h"

#include <algorithm>
#include <cstring>

#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/RutasInstalacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

// The last two are the least bytes an element and a sprite take: 4 + 32 + 4 + 4 + 4 = 48, and five
// fields of 4 = 20.
constexpr size_t kLargoNombre = 32, kCabeceraElemento = 48, kCabeceraSprite = 20;

bool LeeMarca(LectorBytes& lector, const char* marca) {
  const auto bytes = lector.Toma(4);
  return bytes.size() == 4 && std::memcmp(bytes.data(), marca, 4) == 0;
}

bool LeeSprite(LectorBytes& lector, GraficoRLE16& sprite) {
  if (!LeeMarca(lector, "rlc ")) return false;
  const int ancho = lector.I32(), alto = lector.I32();
  lector.I32();
  const auto datos = lector.Toma(lector.U32());
  // The data begin with one 32-bit offset for each row, 400 bytes for 100 rows. The clamp keeps a
  // negative height from turning into a huge size; Carga still gets the height as read.
  const size_t tabla = sizeof(uint32_t) * static_cast<size_t>(std::clamp(alto, 0, Grafico::kLadoMaximo));
  return !lector.Fallo() && datos.size() >= tabla &&
         sprite.Carga(ancho, alto, datos.first(tabla), datos.subspan(tabla));
}

bool LeeElemento(LectorBytes& lector, ElementoArlc& e) {
  if (!LeeMarca(lector, "rlcS")) return false;
  e.nombre = lector.Texto(kLargoNombre);
  const uint32_t sprites = lector.U32();
  e.x = lector.F32();
  e.y = lector.F32();
  // Checked before resize, so that a false count can't claim memory: with 1000 bytes left, more
  // than 50 sprites are refused.
  if (lector.Fallo() || sprites > lector.Restan() / kCabeceraSprite) return false;
  e.sprites.resize(sprites);
  return std::all_of(e.sprites.begin(), e.sprites.end(),
                     [&](GraficoRLE16& s) { return LeeSprite(lector, s); });
}

}  // namespace

int ElementoArlc::IndiceFotograma() const {
  const int64_t i = mates::AEntero(fotograma), n = static_cast<int64_t>(sprites.size());
  if (n == 0) return -1;
  if (i >= 0 && i < n) return static_cast<int>(i);
  // Before the first sprite all goes on as behind the last one, counted from the other end.
  int64_t fuera = i < 0 ? -i : i;
  switch (modo) {
    // Stays at the nearer end: with 4 sprites, frame 6 shows 3. Frame -2 also gets 3 here, which
    // the return turns into 0.
    case ModoFotograma::Tope: fuera = n - 1; break;
    case ModoFotograma::Bucle: fuera %= n; break;
    // The cycle has 2n frames and shows each end twice: with 4 sprites, frames 3 to 8 show 3, 3,
    // 2, 1, 0, 0.
    case ModoFotograma::IdaYVuelta: fuera = std::min(fuera % (2 * n), 2 * n - 1 - fuera % (2 * n)); break;
  }
  return static_cast<int>(i < 0 ? n - 1 - fuera : fuera);
}

bool ImagenArlc::CargaPorNombre(std::string_view nombre) {
  Libera();
  auto fichero = sistemaFicheros->Abre(nombre);
  // A name that could leave its folder has no path.
  if (!fichero && rutasInstalacion && !sistemaFicheros->RutaCompleta(nombre).empty())
    fichero = sistemaFicheros->AbreDirecto(rutasInstalacion->medio + std::string(nombre));
  if (!fichero) return false;
  std::vector<uint8_t> bytes(static_cast<size_t>(std::max<int64_t>(fichero->Longitud(), 0)));
  // Keeps only the bytes that were really read, so a short read isn't taken for zeros.
  bytes.resize(fichero->Lee(bytes.data(), bytes.size()));
  return Carga(bytes, nombre);
}

bool ImagenArlc::Carga(std::span<const uint8_t> bytes, std::string_view nombre) {
  Libera();
  const char* const fallo = Lee(bytes);
  if (!fallo) return true;
  Informa(Gravedad::Error, "%.*s: %s", static_cast<int>(nombre.size()), nombre.data(), fallo);
  // Lee may have filled the background and some elements before it failed, and Cargada would then
  // tell of a picture.
  Libera();
  return false;
}

const char* ImagenArlc::Lee(std::span<const uint8_t> bytes) {
  LectorBytes lector(bytes);
  if (!LeeMarca(lector, "rlcA")) return "is no layered picture";
  const int ancho = lector.I32(), alto = lector.I32();
  const uint32_t cuantos = lector.U32();
  // Must precede the product below, which needs both sides positive and bounded.
  if (ancho <= 0 || alto <= 0 || ancho > Grafico::kLadoMaximo || alto > Grafico::kLadoMaximo)
    return "has an impossible size";
  const auto pixeles = lector.Toma(sizeof(uint16_t) * static_cast<size_t>(ancho) * alto);
  if (lector.Fallo()) return "ends within its background";
  fondo.Crea(ancho, alto, 16);
  std::memcpy(fondo.Fila<uint16_t>(0), pixeles.data(), pixeles.size());

  if (cuantos > lector.Restan() / kCabeceraElemento) return "has more elements than the file can hold";
  elementos.resize(cuantos);
  for (ElementoArlc& e : elementos)
    if (!LeeElemento(lector, e)) return "has a damaged element";
  return nullptr;
}

ElementoArlc* ImagenArlc::BuscaElemento(std::string_view nombre) {
  // Names in the file have at most 32 characters, so a longer one is cut to be found at all.
  nombre = nombre.substr(0, kLargoNombre);
  const auto it = std::find_if(elementos.begin(), elementos.end(),
                               [&](const ElementoArlc& e) { return IgualSinCaja(e.nombre, nombre); });
  return it == elementos.end() ? nullptr : &*it;
}

void ImagenArlc::Pinta(const AreaDibujo& area, Punto2 p) const {
  // The background goes first, as later paintings cover earlier ones; elements without sprites are
  // skipped.
  area.PintaGraficoF(p.x, p.y, 1, &fondo);
  for (const ElementoArlc& e : elementos)
    if (const int i = e.IndiceFotograma(); i >= 0) area.PintaGraficoF(p.x + e.x, p.y + e.y, 1, &e.sprites[i]);
}
