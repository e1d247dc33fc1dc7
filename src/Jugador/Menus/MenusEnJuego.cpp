// The menus of a running mission.
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Menus/FilasCuadernos.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Menus/PartidasGuardadas.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

// --- Saving ---

// What every way to save does when it is done. Notices wait until the menu has been left.
std::function<void(bool)> Despues(PantallaConMenu& pantalla) {
  return [&pantalla](bool guardada) {
    pantalla.Refresca();
    if (guardada)
      pantalla.Nota(TextoGuardado(true));
    else
      pantalla.Di(TextoGuardado(false));
  };
}

ProgresoPerfil::Textos Describe() {
  return DescribePartida(partida->GetMision(), plataforma::FechaLocal(),
                         partida->GetTick() / partida->GetTicksPorSegundo());
}

// What is lost by it is asked about first; empty if nothing is.
void GrabaSiQuiere(PantallaConMenu& pantalla, std::string_view pregunta, std::function<void()> graba) {
  if (pregunta.empty()) return graba();
  pantalla.Pregunta(pregunta, {Traduce("F021", "Save"), Traduce("Q007", "Keep it")},
                    [graba = std::move(graba)](int respuesta) {
                      if (respuesta == 0) graba();
                    });
}

void Graba(PantallaConMenu& pantalla, int slot) {
  if (const std::string porQueNo = campana::PorQueNoGraba(); !porQueNo.empty())
    return pantalla.Nota(porQueNo);
  GrabaSiQuiere(pantalla, perfil->HaySlot(slot) ? Traduce("Q006", "Save over this game?") : "",
                [&pantalla, slot] { campana::GrabaSlot(slot, Describe(), Despues(pantalla)); });
}

constexpr FilaMenu kGrabar[] = {
    {.nota = {"N023", "Enter or a click saves the game here."}, .elige = Graba, .entradas = SlotsParaGrabar},
};

template <bool leccion>
EstadoFila SaleDe() {
  return gestorAplicacion->Misiones().EsLeccion(partida->GetMision()) == leccion ? EstadoFila::Activa
                                                                                 : EstadoFila::Oculta;
}

std::vector<EntradaMenu> SigueJugando() {
  return {{.texto = Traduce("F008", "Play on"),
           .nota = Traduce("N024", "Esc does the same.") + "   " + Traduce("F001", "Difficulty") + ": " +
                   TextoDificultad(DificultadActual())}};
}

constexpr FilaMenu kEnJuego[] = {
    {.elige = [](PantallaConMenu& p, int) { p.Vuelve(); }, .entradas = SigueJugando},
    {.nota = {"N025", "Save the game as it stands."},
     .falta = {"N026", "Nobody plays: only the quick save is there."},
     .abre = &kMenuGrabar,
     .estado = HayJugador},
    {.nota = {"N012", "Go on with a saved game."},
     .falta = {"N013", "No game has been saved yet."},
     .abre = &kMenuCargar,
     .estado = HayPartidas},
    {.texto = {"F009", "Quick save"},
     .nota = {"N027", "There is only one: each quick save replaces the last."},
     .elige = GrabaRapida},
    kFilaLibreta,
    kFilaAlbum,
    {.nota = {"N019", "Picture, sound, game and keys."}, .abre = &kMenuOpciones},
    {.texto = {"F012", "Begin again"}, .nota = {"N032", "From the very start."}, .elige = PreguntaSiReinicia},
    {.texto = {"F013", "Leave"},
     .nota = {"N033", "Back to the main menu."},
     .elige = PreguntaSiTermina,
     .estado = SaleDe<false>},
    {.texto = {"F013", "Leave"},
     .nota = {"N081", "Back to the list of lessons."},
     .elige = PreguntaSiTermina,
     .estado = SaleDe<true>},
};

}  // namespace

void GrabaRapida(PantallaConMenu& pantalla, int) {
  if (const std::string porQueNo = campana::PorQueNoGraba(); !porQueNo.empty())
    pantalla.Nota(porQueNo);
  else
    GrabaSiQuiere(pantalla, campana::QueSePierde(), [&pantalla] { campana::GrabaRapida(Despues(pantalla)); });
}

void CargaRapida(PantallaConMenu& pantalla) {
  if (campana::OtraMisionEnRapida()) return pantalla.Abre(kMenuCargar);  // its first row says which one
  if (!campana::CargaRapida()) pantalla.Nota(Traduce("NORA", "There is no quick save yet."));
}

void PreguntaSiReinicia(PantallaConMenu& pantalla, int) {
  pantalla.Pregunta(Traduce("Q008", "Begin again? What you didn't save is lost."),
                    {Traduce("F012", "Begin again"), Traduce("F008", "Play on")}, [](int respuesta) {
                      if (respuesta != 0) return gestorAplicacion->PideJuego();
                      perfil->mision = partida->GetMision();
                      campana::ArrancaMision();
                    });
}

void PreguntaSiTermina(PantallaConMenu& pantalla, int) {
  if (mundo->Reglas().alGanar) return gestorAplicacion->PideTerminaPartida();  // nothing can be lost
  pantalla.Pregunta(Traduce("Q009", "Leave? What you didn't save is lost."),
                    {Traduce("F013", "Leave"), Traduce("F008", "Play on")}, [](int respuesta) {
                      if (respuesta == 0)
                        gestorAplicacion->PideTerminaPartida();
                      else
                        gestorAplicacion->PideJuego();
                    });
}

const TablaMenu kMenuEnJuego = {{"MING", "Paused"}, kEnJuego, true};
const TablaMenu kMenuGrabar = {{"MSGA", "Save game"}, kGrabar};
