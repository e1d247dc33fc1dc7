#include "Mundo/Bicho/Impacto.h"

#include <algorithm>
#include <array>

#include "Mundo/Bicho/Bicho.h"

namespace {

struct Dano {
  ModoEnergia modo;
  int32_t cantidad;
};
constexpr Dano Quita(int32_t cantidad) { return {ModoEnergia::Cantidad, cantidad}; }
constexpr Dano kMata{ModoEnergia::Toda, -1}, kFulmina{ModoEnergia::TodaSinRemedio, -1};

constexpr auto TablaImpactos = std::to_array<Dano>({
    kMata,       // Arpon
    Quita(34),   // Pistola
    kMata,       // Cuchillo
    kMata,       // Degollado
    kFulmina,    // RifleMira
    Quita(100),  // Rifle
    Quita(75),   // Ametralladora
    kMata,       // Obus
    kMata,       // Explosion
    kMata,       // Caida
    kFulmina,    // Mortal
    Quita(5),    // Frio
    kMata,       // Fulminante
    kMata,       // Fuego
    Quita(75),   // Tiburon
    Quita(50),   // Perro
    Quita(15),   // Leve
    kMata,       // Vapor
    Quita(15),   // Mordisco
    Quita(200),  // Cocodrilo
    Quita(0),    // ACubierto
    Quita(34),   // Soldado
    Quita(100),  // Descarga
    Quita(200),  // Aplastado
    Quita(5),    // Asfixia
});
static_assert(TablaImpactos.size() == kNumTiposImpacto);

}  // namespace

Impacto::Impacto(TipoImpacto t, int32_t v)
    : tipo(t),
      valor(v),
      modoEnergia(TablaImpactos.at(static_cast<size_t>(t)).modo),
      cantidad(TablaImpactos.at(static_cast<size_t>(t)).cantidad) {}

int32_t Impacto::VidaQueDeja(int32_t vida, int32_t vidaMaxima) const {
  int64_t queda = 0;
  if (modoEnergia == ModoEnergia::Cantidad) queda = int64_t{vida} - cantidad;
  if (modoEnergia == ModoEnergia::MitadDelMaximo) queda = int64_t{vida} - (vidaMaxima >> 1);
  return static_cast<int32_t>(std::clamp<int64_t>(queda, 0, INT32_MAX));
}

void EnviaImpacto(Bicho& victima, const Golpe& golpe) { victima.Mensaje(CodigoMensaje::IMPACTO, golpe); }
