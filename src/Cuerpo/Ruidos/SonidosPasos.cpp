#include "Cuerpo/Ruidos/SonidosPasos.h"

#include <array>

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// For each Terreno the first of its variants; the others end in 2, 3 and 4.
constexpr std::array<TipoSonido, kTerrenos> kPasos{
    TipoSonido::PAT1,  // earth
    TipoSonido::PAH1,  // grass
    TipoSonido::PSF1,  // asphalt
    TipoSonido::PSF1,  // cobbles
    TipoSonido::PAZ1,  // tiles
    TipoSonido::PAM1,  // wood
    TipoSonido::PAT1,  // sand
    TipoSonido::PAN1,  // snow
    TipoSonido::PSF1,  // ice
    TipoSonido::PSF1,  // rocks
    TipoSonido::PAH1,  // bushes
    TipoSonido::PSM1,  // metal
    TipoSonido::PMR1,  // metal under puddles
    TipoSonido::PAA1,  // shore
    TipoSonido::PAA1,  // deep water
    TipoSonido::PAG1,  // gravel
};
constexpr uint32_t kVariantes = 4;

// Shouts, cries and blasts sound on the same channels. Nobody misses one step among many.
bool HayCanalParaUnPaso() {
  constexpr size_t kParaLosDemas = 2;
  return !gestorSonidosStatic ||
         gestorSonidosStatic->CanalesLibres(CategoriaSonido::Indefinido) > kParaLosDemas;
}

}  // namespace

void PrecargaSonidosPasos() {
  for (const TipoSonido primero : kPasos)
    for (uint32_t variante = 0; variante < kVariantes; ++variante)
      PrecargaSonidoFisico(Variante(primero, variante));
}

void LanzaSonidoPaso(const PosicionMundo& lugar, float volumen) {
  const auto variante = mundo->Sonidos().azarPasos.Hasta(kVariantes);
  if (!lugar.sector) return;
  const auto terreno = static_cast<size_t>(lugar.sector->terreno);
  if (terreno < kPasos.size() && HayCanalParaUnPaso())
    LanzaSonidoFisico(Variante(kPasos[terreno], variante), lugar.punto, lugar.sector->escenario->indice,
                      volumen);
}
