// Turns all that a patrol's soldiers see, hear and are sent into events, the most urgent first, and targets.
#pragma once

#include <optional>
#include <vector>

#include "Cuerpo/Sentidos/VigilanciaEstado.h"
#include "Gente/Patrullas/EventoPatrulla.h"
#include "Mundo/Bicho/Mensaje.h"

class EntePatrulla;
class Oido;
class Vista;
struct EventoRuido;

// The soldiers report during their own ticks. The patrol's tick begins with Procesa and ends with Reinicia:
// an event that it hasn't taken by then is gone, unless it is a mission's.
class GestorEventosPatrulla {
 public:
  explicit GestorEventosPatrulla(const EntePatrulla& suya) : patrulla(suya) {}

  void RecibePercepcion(const Vista* vista, const Oido* oido);  // either may be null
  void RecibeAtaque(const ReferenciaPosicionBicho& atacante);
  void Mensaje(CodigoMensaje codigo, ParametroMensaje parametro);

  void Procesa();
  std::optional<EventoPatrulla> SacaEvento();
  ListaReferencias& Objetivos() { return objetivos; }
  void Reinicia();

  // --- What it lets through. Messages come whatever these say. ---
  void SetNivel(int32_t nuevo);  // see NivelDeTipoEvento; enemies and fresh bodies are always noticed
  void SetIgnorado(TipoEvento tipo, bool ignorado);
  void Recuerda(const EventoPatrulla& evento);  // events like this one are dropped for a minute
  void AnadeBicho(Bicho& bicho);                // nothing about it counts any more

  void Serializa(FlujoMemoria& flujo);

 private:
  struct Recuerdo {
    EventoPatrulla evento;
    int32_t ticks = 0;
  };

  bool Abierto(TipoEvento tipo) const;
  void Encola(const EventoPatrulla& evento);
  bool EsBlanco(const EventoPatrulla& evento) const;
  // The entity is overlooked: a script is at work on it, and the game's TEATRILLO is on.
  static bool HaceTeatro(const Bicho& bicho);
  static bool ALaVista(const Bicho& bicho);

  // --- GestorEventosPatrullaClasifica.cpp ---
  // For one whom somebody has denounced, a glimpse from afar is enough.
  void Ve(Bicho* bicho, const PosicionMundo& lugar, bool porDummy = false, bool denunciado = false);
  void Oye(const EventoRuido& ruido);
  TipoEvento ClasificaBicho(Bicho& bicho);
  TipoEvento ClasificaDummy(Bicho& bicho);
  TipoEvento ClasificaEnemigo(const Bicho& bicho, bool porDummy) const;
  TipoEvento ClasificaVislumbre(const Bicho& bicho, bool porDummy) const;
  TipoEvento ClasificaCadaver(Bicho& cuerpo);
  void MiraUsuarios(const Bicho& paso);
  void PreguntaObjetivo(Bicho& companero);
  bool CercaDeUnMiembro(const Bicho& bicho) const;
  bool HaAtacado(const Bicho& fiera) const;

  const EntePatrulla& patrulla;
  std::vector<EventoPatrulla> pendientes;
  ListaReferencias objetivos;
  std::vector<Recuerdo> recordados;
  std::vector<Ref<Bicho>> cadaveres, ignorados;
  VigilanciaEstado rastro;
  int32_t nivel = 0;
  uint64_t tiposIgnorados = 0;
  // Who is behind an event is being looked into; that may in turn name the first event.
  bool indagando = false;
};
