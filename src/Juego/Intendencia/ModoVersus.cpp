/*
 * Runs a duel: Inicia lists by token who is in play on each side, AlBichoFueraDeJuego strikes out
 * the fallen, and Actualiza asks for the end once a side is empty.
 */
#include "Juego/Intendencia/ModoVersus.h"

#include "Juego/Bicho/Bicho.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Mundo/Mundo.h"
#include "Juego/Ordenes/ControlPersonajes.h"
#include "utils/FlujoMemoria.h"

void ModoVersus::Inicia() {
  for (const Bicho* bicho : mundo->Bichos())
    if (const auto bando = static_cast<size_t>(bicho->GetBando());
        bando < enJuego.size() && !(bicho->estado & Bicho::kFueraDeJuego))
      enJuego[bando].emplace_back(bicho->token.Vista());
}

void ModoVersus::AlBichoFueraDeJuego(const Bicho& bicho) {
  // Tokens are the identity here, so entities that shared one would all be struck out together.
  for (auto& tokens : enJuego) std::erase(tokens, bicho.token.Vista());
}

// Who plays alone has side 0. When both sides fall in one tick, side 1 has lost.
void ModoVersus::Actualiza() {
  if (!enJuego[0].empty() && !enJuego[1].empty()) return;
  const int32_t vencido = enJuego[1].empty() ? 1 : 0;
  const int32_t mio = controlPersonajes && controlPersonajes->Versus() ? controlPersonajes->GetBando() : 0;
  mundo->Reglas().finMision.PideFin(mio == vencido ? Desenlace::DueloPerdido : Desenlace::DueloGanado);
}

void ModoVersus::Serializa(FlujoMemoria& flujo) {
  for (auto& tokens : enJuego) {
    // The list takes its size from Cuenta first, so the loop then visits as many tokens as the
    // stream counts.
    tokens.resize(flujo.Cuenta(tokens.size(), sizeof(uint32_t)));
    for (std::string& token : tokens) flujo.Cadena(token);
  }
}
