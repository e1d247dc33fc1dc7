#include "Gente/Criaturas/Caminantes.h"

#include <algorithm>
#include <array>

#include "Gente/Criaturas/VaPorTierra.h"

namespace {

using M = Movilidad;
using F = EstadoFisico;

constexpr uint32_t kSiHaceFalta = FL_USA_TRANSFERS_O_AUTOTRANSFERS_SOLO_SI_NECESARIO;

// Whoever is in a state without a row goes as Andando does if he is on land, and else by no special way.
struct Fila {
  EstadoFisico fisico;
  Caminante equipo, aliado;
};
// clang-format off
constexpr auto kFilas = std::to_array<Fila>({
    {F::Andando, {M::Aliado, kSiHaceFalta | FL_USA_ENCARAMARSE | FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS},
              {M::Aliado, FL_USA_TRANSFERS | FL_USA_ENCARAMARSE}},
    {F::LlevandoAlgo, {M::Aliado, kSiHaceFalta}, {M::Aliado, FL_USA_TRANSFERS}},
    {F::Nadando, {M::AliadoNadando, 0}, {M::AliadoAnfibio, 0}},
    {F::Buceando, {M::AliadoBuceando, kSiHaceFalta | FL_USA_MODO_3D}, {M::AliadoBuceando, FL_USA_TRANSFERS | FL_USA_MODO_3D}},
});
// clang-format on

}  // namespace

Caminante CaminanteDe(Andarin quien, EstadoFisico fisico) {
  const auto* fila = std::ranges::find(kFilas, fisico, &Fila::fisico);
  if (fila == kFilas.end() && VaPorTierra(fisico)) fila = kFilas.data();
  Caminante el = fila == kFilas.end() ? Caminante{} : quien == Andarin::Equipo ? fila->equipo : fila->aliado;
  if (fisico == F::Agachado || fisico == F::Tumbado) el.movilidad = M::AliadoAgachado;
  return el;
}
