// The application manager: which screen is current, what the player asked for, and the running mission's
// start and end.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Juego/Pantalla.h"

class AreaDibujo;
class ListaMisiones;
class MapeadorInput;

// Where a mission lies: DATA\MISIONES\carpeta\nombre.MIS.
struct NombreMision {
  std::string nombre, carpeta;
  bool operator==(const NombreMision&) const = default;
};

class GestorAplicacion {
 public:
  GestorAplicacion();
  ~GestorAplicacion();

  bool Inicia();

  // Once a frame: what was asked for, then one step of the current screen.
  void Actualiza();
  void Pinta(const AreaDibujo& area);
  void RecibeEvento(const EventoInput& evento);

  // --- Requests. They replace the screen or the mission, so they run at the next frame's start, when none of
  // their objects is at work. Of several in one frame the last one counts; saves always do. ---
  void PideCambioPantalla(TipoPantalla tipo);
  void PideMenus() { PideCambioPantalla(TipoPantalla::Menus); }
  void PideMenuEnJuego();
  void PideJuego();  // back to the running mission
  void PidePausa();
  void PideArrancaMision(const NombreMision& mision, bool soloBriefing = false);
  void PideCargaPartida(const std::string& fichero);
  // Told whether it worked.
  void PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues = {});
  void PideTerminaPartida();

  Pantalla* GetPantallaActual() const;
  TipoPantalla GetTipoPantalla() const { return tipoPantalla; }
  TipoPantalla GetTipoPantallaAnterior() const { return tipoPantallaAnterior; }
  bool HayPantalla(TipoPantalla tipo) const { return pantallas[static_cast<size_t>(tipo)] != nullptr; }

  void ConmutaPantallaCompleta();
  std::string GetTextoVersion() const;

 private:
  void CambiaPantalla(TipoPantalla tipo);

  std::array<std::unique_ptr<Pantalla>, kNumPantallas> pantallas;
  TipoPantalla tipoPantalla = TipoPantalla::Ninguna, tipoPantallaAnterior = TipoPantalla::Ninguna;
  std::function<void()> ordenPendiente, guardadoPendiente;
};

extern GestorAplicacion* gestorAplicacion;
