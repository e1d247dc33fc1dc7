#include "Medios/EngineGrafico/ImagenDinamica.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/Plataforma/Ficheros.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/NivelesZoom.h"

namespace {

constexpr size_t kCabecera = 12, kDescriptor = 36;
constexpr uint32_t kMagia = 0x45444346;  // "FCDE"
constexpr uint32_t kVersionSinCambios = 0x10000, kVersionConCambios = 0x20000;
constexpr uint32_t kMaxCamaras = 10, kMaxNiveles = 10;
constexpr size_t kBytesCambio = 16;

float FactorZoom(uint32_t zoom) {
  return zoom < static_cast<uint32_t>(NumNivelesZoom() - kNivelNormal)
             ? NivelZoom(kNivelNormal + static_cast<int>(zoom))
             : -1;
}

}  // namespace

std::unique_ptr<ImagenDinamica> ImagenDinamica::Abre(const std::string& fichero,
                                                     const TransformacionColor* luz) {
  const std::shared_ptr<std::FILE> f(plataforma::Abre(sistemaFicheros->RutaCompleta(fichero), "rb"),
                                     [](std::FILE* abierto) {
                                       if (abierto) std::fclose(abierto);
                                     });
  if (!f) return AbreDeArchivo(fichero, luz);
  const int64_t longitud = plataforma::Longitud(f.get());
  return Lee(
      [f](uint64_t desde, std::span<uint8_t> bytes) { return plataforma::LeeEn(f.get(), desde, bytes); },
      longitud < 0 ? 0 : static_cast<uint64_t>(longitud), fichero, luz);
}

// One in an archive, whose place in the file all readers share, is taken whole. Loose ones aren't in the sum
// by which machines compare their data, so it isn't either.
std::unique_ptr<ImagenDinamica> ImagenDinamica::AbreDeArchivo(const std::string& fichero,
                                                              const TransformacionColor* luz) {
  const bool sumaba = std::exchange(sistemaFicheros->sumaLectura.activa, false);
  auto leidos = sistemaFicheros->LeeFicheroEntero(fichero);
  sistemaFicheros->sumaLectura.activa = sumaba;
  if (!leidos) {
    Informa(Gravedad::Error, "%s: cannot be read", fichero.c_str());
    return nullptr;
  }
  const auto todo = std::make_shared<const std::vector<uint8_t>>(std::move(*leidos));
  return Lee(
      [todo](uint64_t desde, std::span<uint8_t> bytes) {
        if (desde > todo->size() || bytes.size() > todo->size() - desde) return false;
        std::copy_n(todo->data() + desde, bytes.size(), bytes.data());
        return true;
      },
      todo->size(), fichero, luz);
}

std::unique_ptr<ImagenDinamica> ImagenDinamica::Lee(Lector lector, uint64_t longitud,
                                                    const std::string& fichero,
                                                    const TransformacionColor* luz) {
  std::unique_ptr<ImagenDinamica> imagen(new ImagenDinamica(std::move(lector), longitud, fichero));
  const char* const fallo = imagen->LeeIndice(luz);
  if (!fallo) return imagen;
  Informa(Gravedad::Error, "%s: %s", fichero.c_str(), fallo);
  return nullptr;
}

const char* ImagenDinamica::LeeIndice(const TransformacionColor* luz) {
  std::array<uint8_t, kCabecera + kDescriptor + ColoresTeselas::kBytesFichero> cabecera;
  if (!lector(0, cabecera)) return "too short for a picture file";
  LectorBytes l(cabecera);
  const uint32_t magia = l.U32(), version = l.U32(), tipo = l.U32();
  if (magia != kMagia || tipo != 1 || (version != kVersionSinCambios && version != kVersionConCambios))
    return "not a picture file";
  l.Toma(kDescriptor - 4);
  const uint32_t tabla = l.U32();

  std::array<uint8_t, 8> cuentas;
  if (!lector(tabla, cuentas)) return "its camera table is missing";
  LectorBytes lc(cuentas);
  const uint32_t numCamaras = lc.U32(), numNiveles = lc.U32();
  if (numCamaras == 0 || numCamaras > kMaxCamaras || numNiveles == 0 || numNiveles > kMaxNiveles)
    return "has an impossible number of cameras or levels";
  std::vector<uint8_t> lugares(size_t{4} * numCamaras * numNiveles);
  if (!lector(uint64_t{tabla} + cuentas.size(), lugares)) return "its camera table is cut short";

  LectorBytes ll(lugares);
  uint64_t quedan = longitud;  // for the tables of all levels together
  camaras.assign(numCamaras, std::vector<NivelImagen>(numNiveles));
  for (auto& niveles : camaras)
    for (NivelImagen& nivel : niveles)
      if (const char* const fallo = LeeNivel(ll.U32(), version == kVersionConCambios, quedan, nivel))
        return fallo;
  // Files of five cameras begin with the last one.
  if (numCamaras == 5) std::ranges::rotate(camaras, camaras.begin() + 1);

  colores.emplace(std::span(cabecera).last<ColoresTeselas::kBytesFichero>(), luz);
  return nullptr;
}

const char* ImagenDinamica::LeeNivel(uint64_t lugar, bool conCambios, uint64_t& quedan,
                                     NivelImagen& nivel) const {
  std::array<uint8_t, 20> cabecera{};
  const size_t largo = conCambios ? 20 : 16;
  if (!lector(lugar, std::span(cabecera).first(largo))) return "a level lies beyond its end";
  LectorBytes l(cabecera);
  const uint32_t zoom = l.U32(), ancho = l.U32(), alto = l.U32();
  l.U32();
  const uint32_t numCambios = l.U32();
  constexpr uint32_t kMaxLado = NivelImagen::kMaxCeldas * kLadoTesela;
  if (ancho > kMaxLado || alto > kMaxLado) return "a level is too large";
  nivel.zoom = static_cast<int>(std::min(zoom, 0xFFFFu));
  nivel.factor = FactorZoom(zoom);
  nivel.ancho = static_cast<int>(ancho);
  nivel.alto = static_cast<int>(alto);
  nivel.columnas = (nivel.ancho + kLadoTesela - 1) / kLadoTesela;
  nivel.filas = (nivel.alto + kLadoTesela - 1) / kLadoTesela;

  const size_t celdas = static_cast<size_t>(nivel.columnas) * static_cast<size_t>(nivel.filas);
  const uint64_t bytes = 2 * celdas + uint64_t{numCambios} * kBytesCambio;
  if (bytes > quedan) return "a level's table doesn't fit into it";
  quedan -= bytes;
  std::vector<uint8_t> tablas(bytes);
  if (!lector(lugar + largo, tablas)) return "a level's table is cut short";
  nivel.inicio = lugar + largo + bytes;

  LectorBytes t(tablas);
  nivel.teselas.resize(celdas);
  for (uint16_t& tesela : nivel.teselas) tesela = TeselaValida(nivel, t.U16());
  for (uint32_t i = 0; i < numCambios; ++i) {
    const uint32_t id = t.U32(), columna = t.U32(), fila = t.U32(), tesela = t.U32();
    if (columna < static_cast<uint32_t>(nivel.columnas) && fila < static_cast<uint32_t>(nivel.filas))
      nivel.cambios.push_back(
          {id, nivel.Celda(static_cast<int>(columna), static_cast<int>(fila)), TeselaValida(nivel, tesela)});
  }
  return nullptr;
}

// A tile that isn't in the file is none.
uint16_t ImagenDinamica::TeselaValida(const NivelImagen& nivel, uint32_t tesela) const {
  return tesela < NivelImagen::kSinTesela && nivel.inicio + (uint64_t{tesela} + 1) * kBytesTesela <= longitud
             ? static_cast<uint16_t>(tesela)
             : NivelImagen::kSinTesela;
}

std::span<const NivelImagen> ImagenDinamica::Niveles(int camara) const {
  return camara >= 0 && camara < NumCamaras() ? std::span(camaras[static_cast<size_t>(camara)])
                                              : std::span<const NivelImagen>();
}

const NivelImagen* ImagenDinamica::EligeNivel(int camara, float escala) const {
  const auto niveles = Niveles(camara);
  const NivelImagen* mejor = nullptr;
  for (const NivelImagen& n : niveles)
    if (n.factor > 0 && n.factor <= escala && (!mejor || n.factor > mejor->factor)) mejor = &n;
  return mejor || niveles.empty() ? mejor : &niveles.front();
}

bool ImagenDinamica::TieneNivel(int camara, int zoom) const {
  return std::ranges::any_of(Niveles(camara), [=](const NivelImagen& n) { return n.zoom == zoom; });
}

void ImagenDinamica::AplicaCambio(uint32_t id) {
  for (auto& niveles : camaras)
    for (NivelImagen& nivel : niveles)
      for (const NivelImagen::Cambio& c : nivel.cambios)
        if (c.id == id) nivel.teselas[c.celda] = c.tesela;
}
