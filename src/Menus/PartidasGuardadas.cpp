#include "Menus/PartidasGuardadas.h"

#include <algorithm>
#include <cstdio>

#include "Juego/Perfiles/Perfil.h"
#include "Menus/Menus.h"
#include "Menus/PantallaConMenu.h"

namespace {

// The quick save stands before the ten others.
std::vector<EntradaMenu> Partidas() {
  std::vector<EntradaMenu> entradas = SlotsParaGrabar();
  for (int i = 0; i < static_cast<int>(entradas.size()); ++i) entradas[i].activa = perfil->HaySlot(i);
  entradas.insert(entradas.begin(), {.texto = Traduce("F009", "Quick save"), .activa = perfil->HayRapida()});
  return entradas;
}

void Carga(PantallaConMenu& pantalla, int cual) {
  if (!(cual == 0 ? perfil->CargaRapida() : perfil->CargaSlot(cual - 1))) pantalla.Refresca();
}

constexpr FilaMenu kCargar[] = {
    {.nota = {"N076", "Enter or a click goes on with that game."},
     .falta = {"N077", "Nothing is saved here."},
     .elige = Carga,
     .entradas = Partidas},
};

}  // namespace

const TablaMenu kMenuCargar = {{"MSDA", "Load game"}, kCargar};

std::string TextoTiempo(const TiempoMision& t) {
  char texto[40];
  std::snprintf(texto, sizeof texto, "%d:%02d:%02d", t.horas, t.minutos, t.segundos);
  return texto;
}

std::vector<EntradaMenu> SlotsParaGrabar() {
  std::vector<EntradaMenu> entradas;
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  for (int i = 0; progreso && i < kNumSlots; ++i) {
    const auto& [mision, fecha, tiempo] = progreso->slots[i];
    entradas.push_back(perfil->HaySlot(i) ? EntradaMenu{mision, fecha + "   " + tiempo}
                                          : EntradaMenu{.texto = Traduce("Q019", "Empty")});
  }
  return entradas;
}

EstadoFila HayPartidas() { return Si(std::ranges::any_of(Partidas(), &EntradaMenu::activa)); }

EstadoFila HayJugador() { return Si(perfil->GetProgreso() != nullptr); }
