// The active profile, the mission it plays, and the files of its saved games.
#pragma once

#include <optional>
#include <string>

#include "Mundo/Perfiles/ProgresoPerfil.h"

class Perfil {
 public:
  int id = -1;  // -1: no profile is active
  NombreMision mision;

  const ProgresoPerfil* GetProgreso() const;  // null without an active profile

  void Activa(int nuevo);  // plays at the difficulty that the profile chose last

  // The mission after this one: its side mission, if the rules of the mission just played open that, else the
  // campaign's next.
  std::optional<NombreMision> BuscaSiguienteMision(bool abreSecundaria = false) const;
  void RegistraResultado(const ResultadoMision& resultado, bool abreSecundaria = false);

  bool HayRapida() const;
  bool HaySlot(int slot) const;
  static std::string FicheroRapida(int id);
  static std::string FicheroRapidaRed(int id);
  static std::string FicheroSlot(int id, int slot);
};

extern Perfil* perfil;
