#include "Jugador/Menus/PartidasGuardadas.h"

#include <algorithm>
#include <cstdio>
#include <ranges>
#include <utility>

#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Partida/ResumenPartida.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

std::string TextoFecha(const plataforma::Fecha& f) {
  char texto[64];
  std::snprintf(texto, sizeof texto, "%d-%02d-%02d %02d:%02d", f.ano, f.mes, f.dia, f.hora, f.minuto);
  return texto;
}

EntradaMenu Entrada(const ProgresoPerfil::Textos& textos) {
  const auto& [mision, fecha, tiempo] = textos;
  return {mision, tiempo.empty() ? fecha : fecha + "   " + Traduce("Q032", "played") + " " + tiempo};
}

// Of a game that the player's progress says nothing about; one that can't be loaded has at least a date.
ProgresoPerfil::Textos DescribeFichero(const std::string& fichero) {
  const plataforma::Fecha fecha = plataforma::FechaLocal(sistemaFicheros->Cambio(fichero));
  if (const auto r = ResumenPartida::Lee(fichero)) return DescribePartida(r->mision, fecha, r->segundos);
  return {"", TextoFecha(fecha), ""};
}

// The progress knows when it was saved, also of a file that was copied since. But it may speak of the game
// before, if the program was ended as it saved.
ProgresoPerfil::Textos DescribeSlot(int slot, const ProgresoPerfil::Textos& textos) {
  const ProgresoPerfil::Textos suyos = DescribeFichero(Perfil::FicheroSlot(perfil->id, slot));
  const bool otra = suyos[0] != textos[0] || suyos[2] != textos[2];
  return textos[0].empty() || (otra && !suyos[0].empty()) ? suyos : textos;
}

// The quick save stands before the ten others.
std::vector<EntradaMenu> Partidas() {
  std::vector<EntradaMenu> entradas = SlotsParaGrabar();
  for (int i = 0; i < static_cast<int>(entradas.size()); ++i) entradas[i].activa = perfil->HaySlot(i);
  EntradaMenu rapida{.activa = perfil->HayRapida()};
  if (rapida.activa) rapida = Entrada(DescribeFichero(Perfil::FicheroRapida(perfil->id)));
  const std::string nombre = Traduce("F009", "Quick save");
  rapida.texto = rapida.texto.empty() ? nombre : nombre + ": " + rapida.texto;
  entradas.insert(entradas.begin(), std::move(rapida));
  return entradas;
}

void Carga(PantallaConMenu& pantalla, int cual) {
  if (!(cual == 0 ? campana::CargaRapida() : campana::CargaSlot(cual - 1))) pantalla.Refresca();
}

constexpr FilaMenu kCargar[] = {
    {.nota = {"N076", "Enter or a click goes on with that game."},
     .falta = {"N077", "Nothing is saved here."},
     .elige = Carga,
     .entradas = Partidas},
};

}  // namespace

const TablaMenu kMenuCargar = {.titulo = {"MSDA", "Load game"}, .filas = kCargar, .ancha = true};

std::string TextoTiempo(const TiempoMision& t) {
  char texto[40];
  std::snprintf(texto, sizeof texto, "%d:%02d:%02d", t.horas, t.minutos, t.segundos);
  return texto;
}

ProgresoPerfil::Textos DescribePartida(const NombreMision& mision, const plataforma::Fecha& cuando,
                                       int32_t segundos) {
  return {gestorAplicacion->Misiones().Titulo(mision), TextoFecha(cuando),
          TextoTiempo({segundos / 3600, segundos / 60 % 60, segundos % 60})};
}

std::vector<EntradaMenu> SlotsParaGrabar() {
  std::vector<EntradaMenu> entradas;
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  for (int i = 0; progreso && i < kNumSlots; ++i)
    entradas.push_back(perfil->HaySlot(i) ? Entrada(DescribeSlot(i, progreso->slots[i]))
                                          : EntradaMenu{.texto = Traduce("Q019", "Empty")});
  return entradas;
}

EstadoFila HayPartidas() {
  const auto slots = std::views::iota(0, kNumSlots);
  return Si(perfil->HayRapida() || std::ranges::any_of(slots, [](int i) { return perfil->HaySlot(i); }));
}

EstadoFila HayJugador() { return Si(perfil->GetProgreso() != nullptr); }
