#include "Juego/Visores/Velados.h"

#include "EngineGrafico/GEItemDibujo.h"
#include "Juego/Animadores/Animador.h"
#include "Juego/Animadores/SpriteEscena.h"
#include "Juego/Bicho/Bicho.h"
#include "Juego/Bicho/DummyBicho.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Ordenes/ControlPersonajes.h"

bool EstaVelado(const Bicho& bicho) {
  return controlPersonajes && controlPersonajes->BandoUno() && bicho.GetBandoInicial() == Bando::Aliado &&
         bicho.GetBando() == Bando::Aliado && !(bicho.estado & Bicho::kVisto);
}

void VelaGraficos() {
  if (!controlPersonajes || !controlPersonajes->BandoUno()) return;
  for (Bicho* const bicho : mundo->Bichos()) {
    const bool velado = EstaVelado(*bicho);
    const auto vela = [velado](const auto& grafico) {
      if (grafico) grafico->GetItem().velado = velado;
    };
    vela(bicho->animador);
    vela(bicho->sprite);
    vela(bicho->siluetaBitmap);
    if (!bicho->dummy) continue;
    vela(bicho->dummy->animador);
    vela(bicho->dummy->sprite);
  }
}
