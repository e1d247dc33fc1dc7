#include "Jugador/Red/SesionRed.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Informe.h"

using plataforma::Noticia;

SesionRed::SesionRed(std::unique_ptr<plataforma::Red> abierta)
    : linea(std::move(abierta)), idLocal(linea->IdLocal()) {
  Recibe();
}

void SesionRed::Recibe() {
  if (Perdida()) return;
  for (Noticia& noticia : linea->Recibe()) {
    switch (noticia.tipo) {
      case Noticia::Mensaje: Llega(noticia); break;
      case Noticia::Cambio: Cambia(std::move(noticia.sesion)); break;
      case Noticia::Perdida:
        std::erase_if(descripcion.jugadores, [&](const auto& j) { return j.id == noticia.emisor; });
        Pierde();
        break;
    }
  }
}

void SesionRed::Llega(const Noticia& noticia) {
  std::optional<MensajeRed> m = MensajeRed::Lee(noticia.datos);
  if (m) {
    m->emisor = noticia.emisor;
    m->receptor = noticia.receptor;
  }
  if (m && m->Legitimo(EsHost()) && IndiceJugador(m->emisor) >= 0) {
    if (m->Tipo() != TipoMensajeRed::SINCRONIZACION) llegadas.push_back(std::move(*m));
  } else if (!std::exchange(avisada, true)) {
    Informa(Gravedad::Aviso, "Player %u sends messages that are damaged or not his to send; they are dropped",
            noticia.emisor);
  }
}

void SesionRed::Cambia(plataforma::Descripcion nueva) {
  if (nueva.nombre.empty()) nueva.nombre = "SIN NOMBRE";
  const auto antes = std::exchange(descripcion, std::move(nueva)).jugadores;
  for (const plataforma::Jugador& jugador : antes) {
    if (IndiceJugador(jugador.id) >= 0) continue;
    std::erase_if(llegadas, [&](const MensajeRed& m) { return m.emisor == jugador.id; });
    if (!admiteSalidas) Pierde();
  }
  constexpr auto kId = &plataforma::Jugador::id;
  jugadoresCambiados |= !std::ranges::equal(antes, Jugadores(), {}, kId, kId);
}

std::optional<MensajeRed> SesionRed::Saca() {
  if (llegadas.empty()) return std::nullopt;
  MensajeRed m = std::move(llegadas.front());
  llegadas.pop_front();
  return m;
}

void SesionRed::EnviaATodos(const MensajeRed& m) {
  EnviaSoloATodos(m);
  if (EsHost() && !Perdida()) EntregaLocal(m);
}

void SesionRed::EnviaAlServidor(const MensajeRed& m) {
  if (Perdida()) return;
  if (EsHost()) return EntregaLocal(m);
  linea->Envia(plataforma::kAnfitrion, m.Bytes());
}

void SesionRed::EnviaSoloATodos(const MensajeRed& m) {
  if (!Perdida()) linea->Envia(plataforma::kATodos, m.Bytes());
}

void SesionRed::EntregaLocal(MensajeRed m) {
  m.emisor = idLocal;
  llegadas.push_back(std::move(m));
}

// Who came or went until the door was shut is still the lobby's business.
void SesionRed::CierraEntradas() {
  if (Perdida()) return;
  linea->CierraEntradas();
  Recibe();
  admiteSalidas = false;
}

int SesionRed::IndiceJugador(uint32_t id) const {
  const auto cual = std::ranges::find(Jugadores(), id, &plataforma::Jugador::id);
  return cual == Jugadores().end() ? -1 : static_cast<int>(cual - Jugadores().begin());
}
