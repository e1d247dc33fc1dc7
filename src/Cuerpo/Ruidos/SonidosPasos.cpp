#include "Cuerpo/Ruidos/SonidosPasos.h"

#include <array>

#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Medios/Sonido/GestorSonidosStatic.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// By Sector::terreno, the first of its variants; the others end in 2, 3 and 4.
constexpr std::array<uint32_t, 16> kPasos{
    Id4("PAT1"),  // earth
    Id4("PAH1"),  // grass
    Id4("PSF1"),  // asphalt
    Id4("PSF1"),  // cobbles
    Id4("PAZ1"),  // tiles
    Id4("PAM1"),  // wood
    Id4("PAT1"),  // sand
    Id4("PAN1"),  // snow
    Id4("PSF1"),  // ice
    Id4("PSF1"),  // rocks
    Id4("PAH1"),  // bushes
    Id4("PSM1"),  // metal
    Id4("PMR1"),  // metal under puddles
    Id4("PAA1"),  // shore
    Id4("PAA1"),  // deep water
    Id4("PAG1"),  // gravel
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
  for (const uint32_t primero : kPasos)
    for (uint32_t variante = 0; variante < kVariantes; ++variante) PrecargaSonidoFisico(primero + variante);
}

void LanzaSonidoPaso(const PosicionMundo& lugar, float volumen) {
  const auto variante = static_cast<uint32_t>(mundo->Sonidos().azarPasos.Siguiente()) % kVariantes;
  if (lugar.sector && lugar.sector->terreno < kPasos.size() && HayCanalParaUnPaso())
    LanzaSonidoFisico(kPasos[lugar.sector->terreno] + variante, lugar.punto, lugar.sector->escenario->indice,
                      volumen);
}
