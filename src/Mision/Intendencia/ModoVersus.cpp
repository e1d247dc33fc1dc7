#include "Mision/Intendencia/ModoVersus.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/Vista.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"

namespace {

// From the deadly hit on, while he still falls.
bool HaCaido(const std::string& token) {
  const Bicho* bicho = mundo->BuscaBichoPorToken(token);
  return !bicho || (bicho->estado & Bicho::kFueraDeJuego);
}

}  // namespace

// Vehicles and guns have a side, too, but nobody loses with them.
void ModoVersus::Inicia() {
  for (Bicho* bicho : mundo->Bichos())
    if (const auto bando = static_cast<size_t>(bicho->GetBando());
        bando < enJuego.size() && PeatonDe(*bicho) && !(bicho->estado & Bicho::kFueraDeJuego)) {
      enJuego[bando].emplace_back(bicho->token.Vista());
      bicho->mascaraInterfaz |= kRasgoBlanco | kRasgoAcuchillable;
      if (bicho->vista) bicho->vista->categorias |= kMarcaIntruso;  // for when he is on guard
    }
}

void ModoVersus::AlBichoFueraDeJuego(const Bicho& bicho) {
  for (auto& tokens : enJuego) std::erase(tokens, bicho.token.Vista());
}

// Whoever plays alone has side 0. When both sides fall in one tick, side 1 has lost. Whoever can still be
// cured isn't reported as out of play, so the dead are looked for here.
void ModoVersus::Actualiza() {
  const auto vencida = [this](size_t bando) { return std::ranges::all_of(enJuego[bando], HaCaido); };
  const bool vencidaUno = vencida(1);
  if (!vencidaUno && !vencida(0)) return;
  const int32_t vencido = vencidaUno ? 1 : 0;
  const int32_t mio = controlPersonajes && controlPersonajes->Versus() ? controlPersonajes->GetBando() : 0;
  mundo->Reglas().finMision.PideFin(mio == vencido ? Desenlace::DueloPerdido : Desenlace::DueloGanado);
}

void ModoVersus::Serializa(FlujoMemoria& flujo) {
  for (auto& tokens : enJuego) {
    tokens.resize(flujo.Cuenta(tokens.size(), sizeof(uint32_t)));
    for (std::string& token : tokens) flujo.Cadena(token);
  }
}
