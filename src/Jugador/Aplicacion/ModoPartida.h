// Who carries out what is asked of the running mission: this machine alone (ModoSolo), or all that play it
// together, at the same tick (PartidaRed).
#pragma once

#include <functional>
#include <string>

#include "Jugador/Aplicacion/Pantalla.h"

struct FinalMision;
struct NombreMision;

class ModoPartida {
 public:
  virtual ~ModoPartida() = default;

  // --- What the player asks for. GestorAplicacion says more about the first four. ---
  virtual void PidePausa() = 0;
  virtual void PideArrancaMision(const NombreMision& mision) = 0;
  virtual void PideCargaPartida(const std::string& fichero) = 0;
  virtual void PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) = 0;
  virtual void PideGrabaRapida() = 0;  // whoever it costs another saved game is told so first, and asks again
  virtual void PideCargaRapida() = 0;
  virtual void ConmutaInvisible() = 0;
  virtual void ConmutaSinChequeoDistancia() = 0;

  virtual bool EnPausa() const = 0;  // it stands still, and its player can look around

  // --- What the mission asks for ---
  virtual void PideBriefing() = 0;
  virtual bool RetieneFin(const FinalMision& final) = 0;  // true: it will show that end later

  virtual TipoPantalla PantallaPara(TipoPantalla tipo) const = 0;  // the screen that stands for that one
};
