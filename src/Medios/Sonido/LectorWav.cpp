#include "Medios/Sonido/LectorWav.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string>

#include "Base/utils/Enganches.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/Tipos.h"

namespace {

constexpr int64_t kCabeceraRiff = 12, kCabeceraTrozo = 8;
constexpr uint32_t kHzMinimo = 100, kHzMaximo = 200000;

struct Trozo {
  int64_t Siguiente() const { return datos + longitud + longitud % 2; }

  uint32_t id;
  int64_t datos, longitud;
};

template <size_t n>
bool LeeEn(Fichero& fichero, int64_t donde, std::array<uint8_t, n>& bytes) {
  return donde <= fichero.Longitud() && fichero.Busca(donde, Desde::Principio) &&
         fichero.Lee(bytes.data(), n) == n;
}

std::optional<Trozo> LeeTrozo(Fichero& fichero, int64_t donde) {
  std::array<uint8_t, kCabeceraTrozo> bytes;
  if (!LeeEn(fichero, donde, bytes)) return std::nullopt;
  LectorBytes lector(bytes);
  return Trozo{Id4(lector.Texto(4)), donde + kCabeceraTrozo, lector.U32()};
}

// Whatever its tag says, the sound is taken for plain samples.
std::optional<plataforma::FormatoPcm> LeeFormato(Fichero& fichero, const Trozo& trozo) {
  std::array<uint8_t, 16> bytes;
  if (!LeeEn(fichero, trozo.datos, bytes)) return std::nullopt;
  LectorBytes lector(bytes);
  lector.Ve(2);
  const int canales = lector.U16();
  const uint32_t hz = lector.U32();
  lector.Ve(14);
  const int bits = lector.U16();
  if (canales < 1 || canales > 2 || (bits != 8 && bits != 16) || hz < kHzMinimo || hz > kHzMaximo)
    return std::nullopt;
  return plataforma::FormatoPcm{static_cast<int>(hz), bits, canales};
}

}  // namespace

ENGANCHE Fichero* enganche::AbreWav(std::string_view nombre) {
  return sistemaFicheros->Abre(nombre).release();
}
ENGANCHE void enganche::CierraWav(Fichero* fichero) { delete fichero; }
void LectorWav::Cierre::operator()(Fichero* f) const { enganche::CierraWav(f); }

bool LectorWav::Abre(std::string_view nombre) {
  std::string ruta(nombre);
  std::ranges::transform(ruta, ruta.begin(), Mayuscula);
  if (ruta.find(".WAV") == std::string::npos) ruta += ".WAV";
  std::unique_ptr<Fichero> abierto(enganche::AbreWav(ruta));
  const bool existe = abierto != nullptr;
  if (Abre(std::move(abierto))) return true;
  if (existe) Informa(Gravedad::Aviso, "%s: holds no sound of 8 or 16 bits, mono or stereo", ruta.c_str());
  return false;
}

bool LectorWav::Abre(std::unique_ptr<Fichero> f) {
  fichero.reset(f.release());
  if (fichero && LeeCabecera()) {
    Situa(0);
    return true;
  }
  *this = {};
  return false;
}

bool LectorWav::LeeCabecera() {
  std::optional<Trozo> trozo = LeeTrozo(*fichero, kCabeceraRiff);
  const auto formato = trozo ? LeeFormato(*fichero, *trozo) : std::nullopt;
  if (!formato) return false;
  do {
    trozo = LeeTrozo(*fichero, trozo->Siguiente());
  } while (trozo && trozo->id != Id4("data"));
  if (!trozo) return false;

  inicioDatos = trozo->datos;
  const auto bytes = static_cast<size_t>(std::min(trozo->longitud, fichero->Longitud() - inicioDatos));
  cabecera = {*formato, bytes - bytes % formato->Bloque()};
  const std::optional<Trozo> siguiente = LeeTrozo(*fichero, trozo->Siguiente());
  if (siguiente && siguiente->id == Id4("smpl")) LeeBucle();
  return cabecera.longitud > 0;
}

// A single loop counts, as far as it lies within the sound.
void LectorWav::LeeBucle() {
  constexpr size_t kNumBucles = 28, kLimites = 44;
  std::array<uint8_t, 60> bytes;
  if (!LeeEn(*fichero, fichero->Posicion(), bytes)) return;
  LectorBytes lector(bytes);
  lector.Ve(kNumBucles);
  if (lector.U32() != 1) return;
  lector.Ve(kLimites);
  const size_t bloque = cabecera.formato.Bloque(), primero = lector.U32(), ultimo = lector.U32();
  cabecera.longitud = std::min(cabecera.longitud, (ultimo + 1) * bloque);
  if (primero * bloque < cabecera.longitud) cabecera.inicioBucle = primero * bloque;
}

void LectorWav::Lee(std::span<std::byte> destino) {
  const size_t quedan = cabecera.longitud - std::min(posicion, cabecera.longitud);
  const size_t leidos = quedan ? fichero->Lee(destino.data(), std::min(quedan, destino.size())) : 0;
  std::ranges::fill(destino.subspan(leidos), cabecera.formato.bits == 8 ? std::byte{128} : std::byte{0});
  posicion += destino.size();
}

void LectorWav::Situa(size_t donde) {
  posicion = donde;
  if (donde < cabecera.longitud) fichero->Busca(inicioDatos + static_cast<int64_t>(donde), Desde::Principio);
}
