// Recordings of missions ("rollings"): makes them, shows them, and shows the demonstrations when nobody
// plays.
#pragma once

#include <optional>
#include <string>

#include "Medios/Input/AjustesRolling.h"

struct EventoInput;

struct PeticionGrabacion {
  NombreMision mision;
  std::string ruta;       // a real one
  bool terminal = true;   // the panel is shown at first
  bool conTraza = false;  // with a log to compare a playback's with
};

struct PeticionReproduccion {
  std::string fichero;            // in OUTPUT
  std::string carpetaCapturas{};  // a real path, where frames go when asked for; empty: OUTPUT\CAPTURAS
  bool sinTerminal = false, conCursor = false, conTraza = false;
  bool conBarra = true;       // the load bar is seen
  bool demostracion = false;  // nobody asked for it: it ends with the mission
};

// Part of the application manager, which calls it where a mission may be replaced.
class GestorRolling {
 public:
  GestorRolling();

  void ArrancaGrabando(const PeticionGrabacion& peticion);
  bool ArrancaReproduccion(const PeticionReproduccion& peticion);  // false: all is as it was
  // Ends a recording or a playback; the mission goes on.
  void TerminaEntradaGrabada();

  // While recording, saving marks a point of the recording and loading goes back to it, so that it can still
  // be played from its start.
  bool pideGrabaRapida = false, pideCargaRapida = false;

  void TrasFrame();                        // after the current screen's step
  void RecibeTecla(const EventoInput& e);  // a key of whoever watches a playback
  bool EsDemostracion() const { return demostracion; }
  bool SaltaFrame() const;  // a fast playback neither draws this frame nor waits for the next

 private:
  void GrabaPunto();
  void VuelveAlPunto();
  void Demuestra();

  std::optional<OpcionesAplicacion> propias;  // the player's own, during a playback
  std::string carpetaCapturas;
  bool rapida = false, interrumpida = false, demostracion = false;
  int indiceDemo;
};
