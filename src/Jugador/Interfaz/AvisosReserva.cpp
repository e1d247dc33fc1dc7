#include "Jugador/Interfaz/AvisosReserva.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Interfaz/ObjetoInventarioTipo.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/MarcasIndefenso.h"
#include "Mundo/Mundo.h"

static float PorCientoDeSuVehiculo(const Bicho& bicho) {
  const Bicho* const suyo = bicho.GetTransporte();
  const auto* const compor = suyo ? dynamic_cast<const ComporVehiculo*>(suyo->GetComportamiento()) : nullptr;
  return compor ? 100 * compor->Entereza() : 100;
}

static bool HayEnemigo(const Bicho& bicho, const std::function<bool(const Bicho&)>& vale) {
  return std::ranges::any_of(mundo->Alemanes(), [&](const Bicho* otro) {
    return EsSoldado(otro->tipo) && !(otro->estado & Bicho::kFueraDeJuego) &&
           !(otro->marcas & kMarcasIndefenso) && otro->GetEscenario() == bicho.GetEscenario() && vale(*otro);
  });
}

static bool LePegan(const Bicho& bicho) {
  constexpr float kAlLado = 50;
  return !bicho.GetTransporte() && HayEnemigo(bicho, [&](const Bicho& otro) {
    return LongitudCuadrada(otro.GetPosicion() - bicho.GetPosicion()) < kAlLado * kAlLado;
  });
}

// Then he mustn't stand and fight.
static bool LeApuntan(const Bicho& bicho) {
  return HayEnemigo(bicho, [](const Bicho& otro) { return otro.marcas & kMarcaApuntando; });
}

// What is low warns only once it sinks: allies without a grip of their own have none at all times. A vehicle
// warns at the first hit, and goes on while it is hit, for the next ones may be the last.
void AvisosReserva::Actualiza(const std::vector<Bicho*>& gente) {
  constexpr float kEscasa = 45;  // per cent; enough to come up from the bottom
  constexpr int kYaNoDisparan = 100;
  std::erase_if(fichas, [](const Ficha& f) { return !f.quien; });
  for (Bicho* const bicho : gente) {
    const EstadoPersonaje& estado = *bicho->personaje;
    const std::array<float, kReservas> ahora{estado.aire, estado.agarre, estado.calor,
                                             PorCientoDeSuVehiculo(*bicho), bicho->PorcentajeVida()};
    auto f = std::ranges::find_if(fichas, [&](const Ficha& ficha) { return ficha.quien == bicho; });
    if (f == fichas.end()) f = fichas.insert(f, {Ref<Bicho>(bicho), ahora});
    const bool caido = bicho->estado & Bicho::kFueraDeJuego;
    if (f->escasa >= 0 && (ahora[f->escasa] > f->antes[f->escasa] || caido)) {
      f->escasa = -1;
      gestorAplicacion->RetiraAviso(f->dicho);
    }
    if (Bicho* const suyo = bicho->GetTransporte(); f->vehiculo != suyo) {
      f->vehiculo = suyo;
      f->antes[kVehiculo] = ahora[kVehiculo];  // what that one has suffered before is no news
      if (f->escasa == kVehiculo) f->escasa = -1;
    }
    for (int i = 0; i < kReservas; ++i)
      f->bajando[i] = ahora[i] < f->antes[i] ? kYaNoDisparan : std::max(f->bajando[i] - 1, 0);
    if (f->escasa >= kVehiculo && !f->bajando[f->escasa]) f->escasa = -1;
    if (f->escasa == kVida && !LePegan(*bicho)) f->escasa = -1;
    // Not at each hit: it would change places with that of another vehicle, and clues would wait for the end.
    bool avisa = f->escasa == kVehiculo &&
                 (Texto(*bicho) != f->dicho ||  // somebody has got in or out
                  (ahora[kVehiculo] < f->antes[kVehiculo] && !gestorAplicacion->SeLee(f->dicho)));
    for (int i = 0; i < kReservas && f->escasa < 0 && !caido; ++i)
      if (ahora[i] < f->antes[i] && (i == kVida ? LePegan(*bicho) : i == kVehiculo || ahora[i] < kEscasa)) {
        f->escasa = i;
        avisa = true;
        if (i == kVida) gestorAplicacion->OlvidaAvisosDeMision(false);  // which lie over the fight
      }
    if (avisa) {
      const std::string antes = std::exchange(f->dicho, Texto(*bicho));
      if (antes != f->dicho) gestorAplicacion->RetiraAviso(antes);
      gestorAplicacion->AvisaDeMision(f->dicho);
    }
    f->antes = ahora;
  }
}

bool AvisosReserva::HayHeridos() const {
  return std::ranges::any_of(fichas, [](const Ficha& f) { return f.bajando[kVida] > 0; });
}

std::string AvisosReserva::Texto(const Bicho& bicho) const {
  constexpr std::array<std::string_view, kReservas> kTextos{"RAIR", "RAGA", "RCAL", "RVEH", "RPEG"};
  const auto f = std::ranges::find_if(fichas, [&](const Ficha& ficha) { return ficha.quien == &bicho; });
  if (f == fichas.end() || f->escasa < 0) return {};
  const bool manosLibres = std::ranges::any_of(TiposObjeto(), [&](const ObjetoInventarioTipo& tipo) {
    return tipo.orden == OrdenJuego::BOTON_ATONTAR && tipo.LoTiene(bicho);
  });
  const bool seDefiende =
      f->escasa == kVida && manosLibres && !LeApuntan(bicho) && SabeHacer(bicho, VerboOrden::ATONTA);
  // One line speaks for all who sit in a vehicle.
  std::string nombres;
  for (const Ficha& otra : fichas)
    if (otra.quien == &bicho ||
        (f->escasa == kVehiculo && otra.quien && otra.quien->GetTransporte() == bicho.GetTransporte()))
      nombres += (nombres.empty() ? "" : ", ") + panel::Nombre(*otra.quien);
  return nombres + " " +
         gestorAplicacion->Mapeador().ConTeclas(
             tablaCadenas->GetTextoO(seDefiende ? "RPEL" : kTextos[f->escasa], "is in danger."));
}
