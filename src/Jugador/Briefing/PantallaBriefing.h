// The screen on which a briefing plays. Panel and pointers are hidden meanwhile, and the player gets his view
// back afterwards.
#pragma once

#include <memory>
#include <optional>

#include "Jugador/Aplicacion/Pantalla.h"
#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Visores/CamaraVisor.h"

class PantallaBriefing : public Pantalla {
 public:
  static constexpr TipoPantalla kTipo = TipoPantalla::Briefing;

  bool CargaGuion(std::string_view nombre);  // before the screen comes up; without a script it leaves at once

  void Entra() override;
  void Sale() override;
  void Actualiza() override;
  void Pinta(const AreaDibujo& area) override;
  void RecibeEvento(const EventoInput& evento) override;
  void EventoScript(std::string_view mensaje) override;
  void EventoScriptNumero(EventoMision evento) override;

 protected:
  void Termina(bool conEvento);

  std::unique_ptr<GuionBriefing> guion;

 private:
  // What the player has of the mission, and the briefing takes from him.
  struct Mandos {
    bool sinInterfaz, cursor, puntero, sinScroll;
  };
  static Mandos CambiaMandos(const Mandos& nuevos);  // answers how they were

  void CuentaFinal();  // to the mission's rules, once

  void PintaNegro(const AreaDibujo& area) const;

  bool pausado = false, terminado = false, abreMision = false, primerFrame = true;
  CamaraVisor::Lugar vistaGuardada;
  std::optional<CamaraVisor::Estado> vistaExacta;  // when one viewer had the screen
  Mandos mandosGuardados{};
  bool cursorGuardado = true;
};
