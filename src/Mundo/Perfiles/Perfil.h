// The active profile and the mission it plays: starts missions, saves and loads games under its own names.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Mundo/Perfiles/ProgresoPerfil.h"

class Perfil {
 public:
  int id = -1;  // -1: no profile is active
  NombreMision mision;

  const ProgresoPerfil* GetProgreso() const;  // null without an active profile

  void Activa(int nuevo);  // plays at the difficulty that the profile chose last

  void ArrancaMision();
  // Starts the mission, and records it in the file ruta.
  void ArrancaGrabando(const std::string& ruta, bool terminal, bool conTraza);
  // The mission after this one: its side mission, if the rules of the mission just played open that, else the
  // campaign's next.
  std::optional<NombreMision> BuscaSiguienteMision(bool abreSecundaria = false) const;
  bool SiguienteMision(bool abreSecundaria = false);  // starts it; false when there is none
  void RegistraResultado(const ResultadoMision& resultado, bool abreSecundaria = false);

  // Loads answer whether there is such a saved game; then the load is asked for.
  bool HayRapida() const;
  bool HaySlot(int slot) const;
  bool CargaRapida();
  bool CargaSlot(int slot);
  // despues is told whether the game was saved. Only if it was do the texts describe the slot.
  void GrabaRapida(std::function<void(bool)> despues = {});
  void GrabaSlot(int slot, const ProgresoPerfil::Textos& textos, std::function<void(bool)> despues = {});

  static std::string FicheroRapida(int id);
  static std::string FicheroRapidaRed(int id);
  static std::string FicheroSlot(int id, int slot);
};

extern Perfil* perfil;
