// Asks for the missions and the saved games of the active profile.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Base/utils/NombreMision.h"
#include "Mundo/Perfiles/ProgresoPerfil.h"

namespace campana {

void ArrancaMision();
// Starts the mission, and records it in the file ruta.
void ArrancaGrabando(const std::string& ruta, bool terminal, bool conTraza);
bool SiguienteMision(bool abreSecundaria = false);  // starts it; false when there is none

// These answer whether there is such a saved game; then the load is asked for.
bool CargaRapida();
bool CargaSlot(int slot);
// The mission of the quick save, if another one is played.
std::optional<NombreMision> OtraMisionEnRapida();
// despues is told whether the game was saved. Only if it was do the texts describe the slot.
void GrabaRapida(std::function<void(bool)> despues = {});
// Why no saved game may take another one's place now: the mission is decided. Empty otherwise.
std::string PorQueNoGraba();
// What it would cost: the quick save of another mission, unless that has been won since. Empty if nothing.
std::string QueSePierde();
void AnotaVictoria();  // of the running mission, in the active profile
void GrabaSlot(int slot, const ProgresoPerfil::Textos& textos, std::function<void(bool)> despues = {});

}  // namespace campana
