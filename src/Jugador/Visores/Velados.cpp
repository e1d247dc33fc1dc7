#include "Jugador/Visores/Velados.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

bool EstaVelado(const Bicho& bicho) {
  return controlPersonajes && controlPersonajes->BandoUno() && bicho.GetBandoInicial() == Bando::Aliado &&
         bicho.GetBando() == Bando::Aliado && !(bicho.estado & (Bicho::kVisto | Bicho::kFueraDeJuego)) &&
         !mundo->Reglas().finMision.NoValeGuardar();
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
