// One line of a briefing, and the kind of line that goes on working after the script has moved on.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "Mundo/Bicho/EventosMision.h"

class AreaDibujo;
class ElementoNotacion;
class GuionBriefing;

class OrdenBriefing {
 public:
  virtual ~OrdenBriefing() = default;

  virtual void Ejecuta() {}  // the first time that the script reaches it, and never again
  // Each tick from then on, until the script goes on. The script counts down too, so that a plain command
  // holds it for half of its TIMER.
  virtual bool EnCurso() { return --cuenta > 0; }
  virtual void AcabaCuenta() { cuenta = 0; }  // the player won't wait

  // Told to every command, reached or not.
  virtual void AlMensajeTexto(std::string_view /*texto*/) {}
  virtual void AlEvento(EventoMision /*evento*/) {}

  // The line's TIMER, in ticks. With 0 the next line starts in the tick in which this one ends.
  int32_t timer = 0;
  int64_t cuenta = 0;
  bool iniciada = false;
  bool avisada = false;  // what it waits for has come
};

// Of each kind one command runs at a time. There are four kinds for speech and seven for travels.
enum class TipoFondo {
  Habla = 2,
  Musica = 6,
  FinMusica,
  Viaje,
  Video = 15,
  Giro = 19,
  Imagen,
  Fundido,
  Interludio,
};

class OrdenFondo : public OrdenBriefing {
 public:
  OrdenFondo(GuionBriefing& g, TipoFondo t) : tipo(t), guion(g) {}

  void Ejecuta() final;
  virtual bool SigueVivo() { return true; }  // one tick of its work; false when that is over
  // Whether a WAIT for it holds the script: what has been done may go on showing.
  virtual bool HaceEsperar() const { return true; }
  virtual void Finaliza() {}  // the command leaves the background, done or not
  virtual void PintaFondo(const AreaDibujo& /*area*/) {}
  virtual void Pausa(bool /*si*/) {}

  const TipoFondo tipo;

 protected:
  virtual void Empieza() {}

  GuionBriefing& guion;
};

// Null for a word that is no command. The arguments may be an element without keys.
std::unique_ptr<OrdenBriefing> CompilarBriefing(GuionBriefing& guion, std::string_view palabra,
                                                const ElementoNotacion& argumentos);
