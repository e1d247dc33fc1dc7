#include "Jugador/Interfaz/AvisosReserva.h"

#include <algorithm>

#include "Base/utils/TablaCadenas.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"

static float PorCientoDeSuVehiculo(const Bicho& bicho) {
  const Bicho* const suyo = bicho.GetTransporte();
  const auto* const compor = suyo ? dynamic_cast<const ComporVehiculo*>(suyo->GetComportamiento()) : nullptr;
  return compor ? 100 * compor->Entereza() : 100;
}

// What is low warns only once it sinks: allies without a grip of their own have none at all times.
void AvisosReserva::Actualiza(const std::vector<Bicho*>& gente) {
  constexpr float kEscasa = 45;  // per cent; enough to come up from the bottom
  constexpr int kYaNoDisparan = 100;
  std::erase_if(fichas, [](const Ficha& f) { return !f.quien; });
  for (Bicho* const bicho : gente) {
    const EstadoPersonaje& estado = *bicho->personaje;
    const std::array<float, kReservas> ahora{estado.aire, estado.agarre, estado.calor,
                                             PorCientoDeSuVehiculo(*bicho)};
    auto f = std::ranges::find_if(fichas, [&](const Ficha& ficha) { return ficha.quien == bicho; });
    if (f == fichas.end()) f = fichas.insert(f, {Ref<Bicho>(bicho), ahora});
    f->sinGolpes = ahora[kVehiculo] < f->antes[kVehiculo] ? 0 : f->sinGolpes + 1;
    if (f->escasa == kVehiculo && f->sinGolpes > kYaNoDisparan) f->escasa = -1;
    if (f->escasa >= 0 && (ahora[f->escasa] > f->antes[f->escasa] || bicho->estado & Bicho::kFueraDeJuego))
      f->escasa = -1;
    for (int i = 0; i < kReservas && f->escasa < 0; ++i)
      if (ahora[i] < f->antes[i] && ahora[i] < kEscasa) {
        f->escasa = i;
        gestorAplicacion->Avisa(Texto(*bicho));
      }
    f->antes = ahora;
  }
}

std::string AvisosReserva::Texto(const Bicho& bicho) const {
  constexpr std::array<std::string_view, kReservas> kTextos{"RAIR", "RAGA", "RCAL", "RVEH"};
  const auto f = std::ranges::find_if(fichas, [&](const Ficha& ficha) { return ficha.quien == &bicho; });
  if (f == fichas.end() || f->escasa < 0) return {};
  return panel::Nombre(bicho) + " " + tablaCadenas->GetTextoO(kTextos[f->escasa], "is in danger.");
}
