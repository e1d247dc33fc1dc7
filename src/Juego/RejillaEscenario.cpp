/*
 * Sorts creatures into the cells of a grid over the scenario, so that they can be looked up by
 * place. Each cell has three lists: one filled by InsertaBicho and emptied as a whole by Vacia,
 * and two in which a creature stays until it is taken out. The lists hold plain pointers, so
 * Olvida has to be called before a creature ceases to exist.
 */
#include "Juego/RejillaEscenario.h"

#include "Juego/Bicho.h"
#include "Juego/FormaSimple.h"

// Visits only the cells noted in tocados instead of the whole grid. The lists porRadio and enCelda
// are left as they are.
void RejillaEscenario::Vacia() {
  for (const uint32_t i : tocados) {
    sitios[i].bichos.clear();
    sitios[i].hayAliados = false;
  }
  tocados.clear();
  hayAliados = false;
}

void RejillaEscenario::InsertaBicho(Bicho& bicho) {
  const Celda celda = cuadricula.GetCelda(EnPlanta(bicho.GetPosicion()));
  // A creature outside the grid is left out without notice.
  if (!cuadricula.Tiene(celda)) return;
  const size_t i = cuadricula.Indice(celda);
  SitioCelda& sitio = sitios[i];
  // Must come before the push_back: the empty list shows that this is the cell's first creature,
  // so that three creatures in one cell note it once. A cell missing from tocados would not be
  // emptied by Vacia.
  if (sitio.bichos.empty()) tocados.push_back(static_cast<uint32_t>(i));
  // One ally is enough to set the flag of the cell and that of the whole grid.
  if (bicho.GetBando() == Bando::Aliado) sitio.hayAliados = hayAliados = true;
  sitio.bichos.push_back(&bicho);
}

// Enters the creature in each cell visited around it for its enclosing radius, so one creature may
// stand in several lists. Without a shape there is no radius and nothing is entered.
void RejillaEscenario::RegistraPorRadio(Bicho& bicho) {
  if (!bicho.forma) return;
  cuadricula.CadaCelda(Limites::Alrededor(EnPlanta(bicho.GetPosicion()), bicho.forma->RadioEnvolvente()),
                       [&](Celda celda) { sitios[cuadricula.Indice(celda)].porRadio.push_back(&bicho); });
}

void RejillaEscenario::RegistraEnCelda(Bicho& bicho) {
  const Celda celda = cuadricula.GetCelda(EnPlanta(bicho.GetPosicion()));
  if (bicho.forma && cuadricula.Tiene(celda)) sitios[cuadricula.Indice(celda)].enCelda.push_back(&bicho);
}

// Searches every cell and not just the one under the creature, which may have moved since it was
// entered or stand in several. The cost grows with the size of the grid.
void RejillaEscenario::Quita(Bicho& bicho, std::vector<Bicho*> SitioCelda::*lista) {
  for (SitioCelda& sitio : sitios) std::erase(sitio.*lista, &bicho);
}

void RejillaEscenario::QuitaPorRadio(Bicho& bicho) { Quita(bicho, &SitioCelda::porRadio); }
void RejillaEscenario::QuitaDeCelda(Bicho& bicho) { Quita(bicho, &SitioCelda::enCelda); }

// Leaves tocados alone. A cell emptied here can then be noted a second time, which only makes
// Vacia clear it twice.
void RejillaEscenario::Olvida(Bicho& bicho) {
  for (const auto lista : {&SitioCelda::bichos, &SitioCelda::porRadio, &SitioCelda::enCelda})
    Quita(bicho, lista);
}
