// The open session as the game sees it: who is in it, and the messages that have come and wait to be taken.
#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "Base/Plataforma/Red.h"
#include "Jugador/Red/MensajeRed.h"

// Only messages that are whole, and that their sender may send, get in. A lost session stays lost, and sends
// nothing.
class SesionRed {
 public:
  explicit SesionRed(std::unique_ptr<plataforma::Red> abierta);

  void Recibe();  // once a frame
  std::optional<MensajeRed> Saca();

  void EnviaATodos(const MensajeRed& m);  // the host gets his own too
  void EnviaAlServidor(const MensajeRed& m);
  void EnviaSoloATodos(const MensajeRed& m);
  void EntregaLocal(MensajeRed m);

  // For the host, as the game starts: nobody comes any more, and the session is lost with whoever leaves.
  void CierraEntradas();
  void Pierde() { linea.reset(); }
  bool Perdida() const { return !linea; }
  uint32_t MsIdaYVuelta() const { return linea ? linea->MsIdaYVuelta() : 0; }

  uint32_t IdLocal() const { return idLocal; }
  bool EsHost() const { return idLocal == plataforma::kAnfitrion; }
  const plataforma::Descripcion& Descripcion() const { return descripcion; }
  // Those who haven't left, also once the session is lost.
  const std::vector<plataforma::Jugador>& Jugadores() const { return descripcion.jugadores; }
  int IndiceJugador(uint32_t id) const;  // the same on every machine; -1 for none

  bool jugadoresCambiados = false;  // since the lobby last looked

 private:
  void Cambia(plataforma::Descripcion nueva);
  void Llega(const plataforma::Noticia& noticia);

  std::unique_ptr<plataforma::Red> linea;
  const uint32_t idLocal;
  plataforma::Descripcion descripcion;
  std::deque<MensajeRed> llegadas;
  bool admiteSalidas = true, avisada = false;
};
