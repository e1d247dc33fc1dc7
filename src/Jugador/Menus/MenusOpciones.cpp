// The pages of the options menu, row by row.
#include "Jugador/Menus/AjustesMenu.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Red/PartidaRed.h"

namespace {

constexpr FilaMenu kOpciones[] = {
    {.nota = {"N055", "The size of the game's picture, and how much of it is drawn."}, .abre = &kMenuVideo},
    {.nota = {"N056", "How loud the game is, and whether it plays music."}, .abre = &kMenuSonido},
    {.nota = {"N057", "How hard it is, and what the game shows you."}, .abre = &kMenuJuego},
    {.texto = {"F023", "Keys"},
     .nota = {"N058", "Which letter works which of the panel's buttons."},
     .elige = [](PantallaConMenu& p, int) { p.AbreTeclas(); }},
};

const FilaMenu kVideo[] = {
    {.texto = {"F024", "Full screen"},
     .nota = {"N059", "Alt and Enter do the same, anywhere."},
     .ajuste = &ajustes::kPantallaCompleta},
    {.texto = {"F025", "Field of view"},
     .nota = {"N060", "A larger one shows more of the mission, with smaller people and letters."},
     .ajuste = &ajustes::kTamano},
    {.texto = {"F026", "Detail"},
     .nota = {"N061", "Lower it if the game doesn't run smoothly."},
     .ajuste = &ajustes::kDetalle},
};

const FilaMenu kSonido[] = {
    {.texto = {"F027", "Volume"},
     .nota = {"N062", "Of everything."},
     .ajuste = &ajustes::kVolumen<&Configuracion::volGeneral>},
    {.texto = {"F028", "Effects"},
     .nota = {"N063", "Steps, shots, weather. Your enemies hear as well as ever."},
     .ajuste = &ajustes::kVolumen<&Configuracion::volEfectosJuego>},
    {.texto = {"F029", "Voices"},
     .nota = {"N064", "What your people answer."},
     .ajuste = &ajustes::kVolumen<&Configuracion::volAllied>},
    {.texto = {"F030", "Briefings"},
     .nota = {"N065", "Whoever explains a mission."},
     .ajuste = &ajustes::kVolumen<&Configuracion::volBriefing>},
    {.texto = {"F031", "Music"},
     .nota = {"N066", "In the menus and in missions."},
     .ajuste = &ajustes::kInterruptor<&Configuracion::musicaJuego>},
    {.texto = {"F032", "Music volume"},
     .nota = {"N067", "How loud it is beside the rest."},
     .ajuste = &ajustes::kVolumen<&Configuracion::volMusicaJuego>},
};

const FilaMenu kJuego[] = {
    {.texto = {"F001", "Difficulty"},
     .nota = {"N001", "How well your enemies see, hear and shoot."},
     .ajuste = &ajustes::kDificultad,
     .estado = [] { return partida ? EstadoFila::Oculta : EstadoFila::Activa; }},
    {.texto = {"F001", "Difficulty"},
     .nota = {"N087", "In full from the next start. A win counts at the easiest difficulty played."},
     .falta = {"N079", "The host has chosen it for all."},
     .ajuste = &ajustes::kDificultad,
     .estado = [] { return partida ? Si(!HayPartidaRed()) : EstadoFila::Oculta; }},
    {.texto = {"F033", "Help texts"},
     .nota = {"N068", "What lies under a resting pointer is explained."},
     .ajuste = &ajustes::kInterruptor<&Configuracion::tooltip>},
    {.texto = {"F034", "Selection circles"},
     .nota = {"N069", "Whoever gets your orders stands in a circle."},
     .ajuste = &ajustes::kInterruptor<&Configuracion::circulosSeleccion>},
    {.texto = {"F035", "Stop button in views"},
     .nota = {"N070", "A view that follows somebody shows a * that ends it."},
     .ajuste = &ajustes::kInterruptor<&Configuracion::camaraVisor>},
    {.texto = {"F036", "Visible noises"},
     .nota = {"N071", "Rings show how far a noise is heard."},
     .ajuste = &ajustes::kSonidos},
};

}  // namespace

const TablaMenu kMenuOpciones = {{"MOPT", "Options"}, kOpciones};
const TablaMenu kMenuVideo = {{"MOPV", "Video"}, kVideo};
const TablaMenu kMenuSonido = {{"MOPS", "Sound"}, kSonido};
const TablaMenu kMenuJuego = {{"MOPJ", "Game"}, kJuego};
