#include "Jugador/Red/AnilloTicks.h"

AnilloTicks::AnilloTicks(uint32_t ticksColchon, size_t numJugadores)
    : casillas(2 * std::max(ticksColchon, 1u), {std::vector<std::optional<MensajeRed>>(numJugadores)}) {}

CasillaTick* AnilloTicks::Casilla(uint32_t tick) {
  const uint32_t falta = tick - tickActual;
  return falta < casillas.size() ? &casillas[(casillaActual + falta) % casillas.size()] : nullptr;
}

void AnilloTicks::AvanzaTick() {
  Actual() = {std::vector<std::optional<MensajeRed>>(Actual().ordenes.size())};
  casillaActual = (casillaActual + 1) % casillas.size();
  ++tickActual;
}

bool AnilloTicks::GuardaOrdenes(const MensajeRed& m, size_t jugador) {
  CasillaTick* const c = Casilla(m.Tick());
  if (!c || jugador >= c->ordenes.size() || c->ordenes[jugador]) return false;
  c->ordenes[jugador] = m;
  return true;
}

// Each player asks for one thing a tick at most, and the host for one more.
bool AnilloTicks::Guarda(const MensajeRed& m) {
  CasillaTick* const c = Casilla(m.Tick());
  if (!c || c->mensajes.size() > c->ordenes.size()) return false;
  c->mensajes.push_back(m);
  return true;
}

bool AnilloTicks::Coincide(const MensajeRed& crc) {
  CasillaTick* const c = Casilla(crc.Tick());
  const SumaXor8 suma{crc.Get(campo::kSumaA), crc.Get(campo::kSumaB)};
  if (c && !c->crc) c->crc = suma;
  return !c || c->crc == suma;
}
