#include "Jugador/Herramientas/Formacion.h"

#include <algorithm>
#include <array>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Caminos/Transitabilidad.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

constexpr size_t kMayorGrupo = 9;
// clang-format off
constexpr auto kHuecos = std::to_array<Punto2>({  // a row for each size
    {0, 0},
    {-16, 0}, {16, 0},
    {-32, 0}, {0, 0}, {32, 0},
    {-20, -20}, {20, -20}, {-20, 20}, {20, 20},
    {0, -25}, {-25, 0}, {0, 0}, {25, 0}, {0, 25},
    {-40, -20}, {0, -20}, {40, -20}, {-40, 20}, {0, 20}, {40, 20},
    {-40, -20}, {0, -20}, {40, -20}, {-40, 20}, {0, 20}, {40, 20}, {0, 20},
    {-40, 0}, {-40, 40}, {-40, -40}, {0, 0}, {0, 40}, {0, -40}, {40, 0}, {0, -40},
    {0, -40}, {40, -40}, {-40, 0}, {0, 0}, {40, 0}, {-40, 40}, {0, 40}, {40, 0}, {-40, 0},
});
// clang-format on
static_assert(kHuecos.size() == kMayorGrupo * (kMayorGrupo + 1) / 2);

// A larger group takes the largest formation's places over and over.
std::vector<Vector3> Huecos(size_t cuantos, const Vector3& centro) {
  const size_t n = std::min(cuantos, kMayorGrupo);
  std::vector<Vector3> huecos;
  for (size_t i = 0; i < cuantos; ++i) {
    const Punto2 d = kHuecos[n * (n - 1) / 2 + i % n];
    huecos.push_back(centro + Vector3{d.x, d.y, 0});
  }
  return huecos;
}

// As near to its place as one gets in a straight line from the middle.
PosicionMundo Meta(const Bicho& miembro, const Vector3& hueco, const PosicionMundo& centro, Movilidad clase) {
  PosicionMundo meta{
      hueco, centro.sector->escenario->GetSectorDestino3D(EnPlanta(centro.punto), hueco, centro.sector)};
  if (!PuedePisarSector(meta.sector, miembro, clase, 0)) meta = centro;
  if (miembro.estadoFisico == EstadoFisico::Buceando) clase = Movilidad::AliadoBuceando;
  if (miembro.estadoFisico == EstadoFisico::Agachado) clase = Movilidad::AliadoAgachado;
  if (const PasoRecto paso = lugares::PasoPorElSuelo(centro, EnPlanta(meta.punto), clase); !paso)
    meta = paso.sector ? paso.Lugar() : centro;
  return {meta.sector->EnSuelo(EnPlanta(meta.punto)), meta.sector};
}

}  // namespace

std::vector<Puesto> Formacion(Miembros miembros, const PosicionMundo& destino, Movilidad clase) {
  const auto llega = [&](const Bicho* b) {
    return PuedePisarSector(destino.sector, *b, clase, 0) ||
           CorrigePosicionEnSectorPisable(destino, *b, clase, 0);
  };
  if (!destino.sector || !std::ranges::all_of(miembros, llega)) return {};

  std::vector<Bicho*> turno(miembros.begin(), miembros.end());
  std::ranges::stable_sort(turno, std::greater(), [&](const Bicho* b) {
    return LongitudCuadrada(b->GetPosicion() - destino.punto);
  });
  std::vector<Vector3> libres = Huecos(turno.size(), destino.punto);
  std::vector<Puesto> puestos;
  for (Bicho* const miembro : turno) {
    const auto hueco = std::ranges::min_element(
        libres, {}, [&](const Vector3& p) { return LongitudCuadrada(p - miembro->GetPosicion()); });
    puestos.push_back({miembro, Meta(*miembro, *hueco, destino, clase)});
    libres.erase(hueco);
  }
  return puestos;
}
