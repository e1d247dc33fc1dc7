// The question mark: while it has the mission's windows, a click on anything opens the notebook's page about
// it.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "Medios/Ventanas/PantallaVentanas.h"
#include "Mundo/Mundo.h"

// The name of the notebook's page about an entity: its topic's, or else its kind's.
std::string_view PaginaLibretaDeBicho(const Bicho& bicho);

// The right button ends the question mark.
class ManejadorLibreta final : public ManejadorEventos {
 public:
  explicit ManejadorLibreta(PantallaVentanas& v) : ventanas(v) {}

  void Conmuta();
  void AbreLibreta();  // at the page of the mission's objectives
  // The notebook, at the page about a kind of thing that one of these has picked up for the first time.
  void CuentaHallazgos(const std::vector<Bicho*>& equipo);

  void ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) override;
  int GetCursor() const override { return kCursor; }
  bool AyudaInmediata() const override { return true; }

  static constexpr int kCursor = 10;

 private:
  PantallaVentanas& ventanas;
  std::optional<Mundo::TiposObjeto> conocidos;  // kinds that are no news to the player
};
