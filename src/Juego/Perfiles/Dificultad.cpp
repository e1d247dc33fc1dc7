/*
 * Turns a difficulty number into its data file name or the player's text and back, from one table
 * whose row number is the difficulty. The current difficulty isn't held here but read from and
 * written to the profile manager.
 */
#include "Juego/Perfiles/Dificultad.h"

#include "Juego/Perfiles/GestorPerfiles.h"
#include "utils/TablaCadenas.h"
#include "utils/Tipos.h"

namespace {

struct FilaDificultad {
  std::string_view nombre;
  uint32_t idTexto;
};
constexpr PorDificultad<FilaDificultad> kFilas = {
    {{"FACIL", Id4("DIFF")}, {"NORMAL", Id4("DIFN")}, {"DIFICIL", Id4("DIFD")}}};
constexpr std::string_view kDesconocido = "DESCONOCIDO";

// Has to be asked before indexing kFilas, which does no range check of its own: 2 is the last
// valid row, 3 and -1 are not.
bool Existe(int dificultad) { return dificultad >= 0 && dificultad < kNumDificultades; }

}  // namespace

int IndiceDificultad(std::string_view nombre) {
  // Upper and lower case count as equal, so "normal" gives 1 just as "NORMAL" does.
  for (int d = 0; d < kNumDificultades; ++d)
    if (IgualSinCaja(kFilas[d].nombre, nombre)) return d;
  return 0;
}

std::string_view NombreDificultad(int dificultad) {
  return Existe(dificultad) ? kFilas[dificultad].nombre : kDesconocido;
}

// Out of range the fixed word is returned without consulting the string table.
std::string TextoDificultad(int dificultad) {
  return Existe(dificultad) ? tablaCadenas->GetTexto(kFilas[dificultad].idTexto) : std::string(kDesconocido);
}

// While there is no profile manager the game counts as easy.
int DificultadActual() { return gestorPerfiles ? gestorPerfiles->Dificultad() : 0; }

// Without a profile manager the choice is dropped, not kept for later.
void SetDificultadActual(int dificultad) {
  if (gestorPerfiles) gestorPerfiles->SetDificultad(dificultad);
}
