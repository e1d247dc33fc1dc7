#include "Jugador/Partida/CuentaAtras.h"

#include "Base/utils/FlujoMemoria.h"

void CuentaAtras::Arranca(const Tiempo& t, EventoMision e) {
  corre = true;
  decimas = (t.minutos * 60 + t.segundos) * 10 + t.decimas;
  fase = 0;
  evento = e;
}

std::optional<CuentaAtras::Tiempo> CuentaAtras::Queda() const {
  if (!corre) return std::nullopt;
  return Tiempo{decimas / 600, decimas / 10 % 60, decimas % 10};
}

EventoMision CuentaAtras::Actualiza() {
  constexpr int32_t kTicksPorDecima = 3;
  if (!corre || ++fase < kTicksPorDecima) return EventoMision::Ninguno;
  fase = 0;
  if (decimas-- > 0) return EventoMision::Ninguno;
  corre = false;
  return evento;
}

void CuentaAtras::Serializa(FlujoMemoria& flujo) { flujo.Campos(corre, decimas, fase, evento); }
