#include "Mundo/Suelo/CargadorEscenarios.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <string>

#include "Base/utils/FicheroAPrueba.h"
#include "Base/utils/Informe.h"
#include "Base/utils/LectorBytes.h"
#include "Base/utils/SistemaFicheros.h"
#include "Mundo/Suelo/EnlaceSectores.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaSectores.h"

namespace {

constexpr size_t kBytesNombre = 32, kBytesPunto = 8, kBytesBorde = 20, kBytesSector = 72;

// Edges as the file has them. Each sector gets edges of its own, which end where the next one begins.
struct BordeFichero {
  uint32_t punto, opciones;
  int32_t vecino;
};

class LectorSectores {
 public:
  LectorSectores(std::span<const uint8_t> bytes, std::string_view nombre) : lector(bytes), fichero(nombre) {}

  // What is wrong with the file; null when it was read.
  const char* Lee(Escenario& escenario) {
    const bool conRejilla = lector.U32() == 1;
    if (lector.U32() != 1) return "is not a sector file";
    if (!LeeZonas()) return "has more zones than fit its size";
    escenario.nombre = lector.Texto(kBytesNombre);
    if (!LeeTablas()) return "has counts that don't fit its size";
    for (Sector& sector : suelo.sectores)
      if (!LeeSector(sector)) return "has a sector with an impossible edge, neighbour or coordinate";
    if (!escenario.Prepara(std::move(suelo))) return "has no ground, or one of impossible size";
    if (lector.Fallo()) return "ends too soon";
    if (conRejilla && !LeeRejilla(escenario))
      Informa(Gravedad::Aviso, "%s has a grid that doesn't fit its sectors; it is made anew",
              fichero.c_str());
    return nullptr;
  }

 private:
  bool Caben(uint64_t cuantos, size_t bytes) const { return cuantos * bytes <= lector.Restan(); }
  static bool Vale(float v) {
    constexpr float kMayor = 1e9f;  // beyond it sums and products would leave their range
    return std::abs(v) <= kMayor;   // and so no NaN
  }
  // What nothing asks for may hold anything in the file.
  static void Limpia(auto&... numeros) { ((numeros = Vale(numeros) ? numeros : 0), ...); }

  bool LeeZonas() {
    const uint32_t cuantas = lector.U32();
    if (!Caben(cuantas, kBytesNombre)) return false;
    for (uint32_t i = 0; i < cuantas; ++i)
      if (const Nombre32 nombre(lector.Texto(kBytesNombre)); i < kMaxZonas) suelo.zonas.push_back({nombre});
    if (cuantas > kMaxZonas)
      Informa(Gravedad::Aviso, "%s has %u zones; those after the first %u are left out", fichero.c_str(),
              cuantas, static_cast<unsigned>(kMaxZonas));
    return true;
  }

  bool LeeTablas() {
    const uint32_t puntos = lector.U32(), numBordes = lector.U32(), sectores = lector.U32(),
                   dobles = lector.U32();
    if (dobles > sectores || !Caben(puntos, kBytesPunto) || !Caben(numBordes, kBytesBorde) ||
        !Caben(sectores, kBytesSector))
      return false;
    suelo.puntos.resize(puntos);
    for (Punto2& p : suelo.puntos) p = {lector.F32(), lector.F32()};
    bordes.resize(numBordes);
    for (BordeFichero& b : bordes) {
      b.punto = lector.U32();
      lector.Toma(8);
      b.vecino = lector.I32();
      b.opciones = lector.U32();
    }
    suelo.bordes = std::vector<BordeSector>(numBordes);
    suelo.sectores = std::vector<Sector>(sectores);
    suelo.normales = sectores - dobles;
    return !lector.Fallo();
  }

  bool LeeSector(Sector& s) {
    const uint32_t n = lector.U32();
    s.suelo = static_cast<TipoSuelo>(lector.U8());
    s.terreno = static_cast<Terreno>(lector.U8());
    lector.Toma(2);
    s.opciones = lector.U32();
    for (float* const v : {&s.a, &s.b, &s.c}) *v = lector.F32();
    lector.Toma(8);
    for (size_t palabra = 0; palabra < 4; ++palabra) s.zonas |= ConjuntoZonas(lector.U32()) << 32 * palabra;
    Limites& caja = s.limites;
    caja.minX = lector.F32();
    caja.minY = lector.F32();
    lector.Toma(4);
    caja.maxX = lector.F32();
    caja.maxY = lector.F32();
    lector.Toma(4);
    if (n > suelo.bordes.size() - usados || !Caben(n, 4)) return false;
    if (n == 0 || s.opciones & Sector::kPlano) Limpia(s.a, s.b);
    if (n == 0) {  // holds nothing, but keeps its number
      Limpia(s.c, caja.minX, caja.minY, caja.maxX, caja.maxY);
      return true;
    }
    for (const float v : {s.a, s.b, s.c, caja.minX, caja.minY, caja.maxX, caja.maxY})
      if (!Vale(v)) return false;

    // Level floors are drawn on whole heights.
    if (const float entero = std::floor(s.c + 0.5f); s.a == 0 && s.b == 0 && std::abs(entero - s.c) < 0.05f)
      s.c = entero;

    s.bordes = std::span(suelo.bordes).subspan(usados, n);
    usados += n;
    for (BordeSector& borde : s.bordes)
      if (!LeeBorde(s, borde)) return false;
    Vector3 suma;
    for (size_t i = 0; i < n; ++i) {
      BordeSector &borde = s.bordes[i], &siguiente = s.bordes[(i + 1) % n];
      borde.fin = siguiente.inicio;
      borde.alturaFin = siguiente.alturaInicio;
      borde.direccion = *borde.fin - *borde.inicio;
      suma = suma + Vector3{borde.inicio->x, borde.inicio->y, borde.alturaInicio};
    }
    s.centro = {suma.x / static_cast<float>(n), suma.y / static_cast<float>(n),
                suma.z / static_cast<float>(n)};
    return true;
  }

  bool LeeBorde(Sector& s, BordeSector& borde) {
    const uint32_t i = lector.U32();
    if (i >= bordes.size()) return false;
    const BordeFichero& b = bordes[i];
    if (b.punto >= suelo.puntos.size() || b.vecino < -1 ||
        b.vecino >= static_cast<int64_t>(suelo.sectores.size()))
      return false;
    borde.inicio = &suelo.puntos[b.punto];
    if (!Vale(borde.inicio->x) || !Vale(borde.inicio->y)) return false;
    borde.alturaInicio = s.GetAltura(*borde.inicio);
    borde.opciones = b.opciones;
    borde.sector = &s;
    borde.vecino = b.vecino < 0 ? nullptr : &suelo.sectores[static_cast<size_t>(b.vecino)];
    return true;
  }

  // Lists for each cell, made in advance; the highest floor comes first.
  bool LeeRejilla(Escenario& escenario) {
    constexpr uint32_t kPropias = Id4("HASH"), kJuntas = Id4("HAS2");
    const uint32_t marca = lector.U32();
    if (marca != kPropias && marca != kJuntas) return false;
    const uint32_t total = marca == kJuntas ? lector.U32() : 0;
    lector.Toma(4);
    const Cuadricula& cuadricula = escenario.RejillaDeSectores().GetCuadricula();
    if (lector.I32() != cuadricula.Columnas() || lector.I32() != cuadricula.Filas()) return false;
    std::vector<RejillaSectores::Ficha> fichas;
    for (uint32_t celda = 0; celda < cuadricula.NumCeldas(); ++celda) {
      const uint32_t cuantos = lector.U32();
      if (!Caben(cuantos, 4)) return false;
      for (uint32_t i = 0; i < cuantos; ++i) {
        Sector* sector = escenario.GetSector(lector.I32());
        if (!sector) return false;
        fichas.push_back({celda, sector});
      }
    }
    if (lector.Fallo() || (total && fichas.size() != total)) return false;
    std::ranges::stable_sort(fichas, std::greater(),
                             [](const auto& ficha) { return ficha.sector->centro.z; });
    escenario.RejillaDeSectores() = RejillaSectores(cuadricula, fichas);
    return true;
  }

  LectorBytes lector;
  Escenario::Suelo suelo;
  std::vector<BordeFichero> bordes;
  size_t usados = 0;  // of the sectors' own edges
  std::string fichero;
};

}  // namespace

std::unique_ptr<Escenario> LeeEscenario(std::span<const uint8_t> bytes, std::string_view fichero) {
  auto escenario = std::make_unique<Escenario>();
  if (const char* motivo = LectorSectores(bytes, fichero).Lee(*escenario)) {
    Informa(Gravedad::Error, "%.*s %s", static_cast<int>(fichero.size()), fichero.data(), motivo);
    return nullptr;
  }
  escenario->fichero = fichero;
  EnlazaSectores(*escenario);
  return escenario;
}

std::unique_ptr<Escenario> CargaEscenario(std::string_view fichero) {
  if (const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero)) return LeeEscenario(*bytes, fichero);
  Informa(Gravedad::Error, "%.*s can't be read%s", static_cast<int>(fichero.size()), fichero.data(),
          LineasDe(fichero).c_str());
  return nullptr;
}
