#include "Menus/AjustesMenu.h"
#include "Menus/Menus.h"
#include "Menus/PantallaConMenu.h"

namespace {

constexpr FilaMenu kOpciones[] = {
    {.nota = "The size of the game's picture, and how much of it is drawn.", .abre = &kMenuVideo},
    {.nota = "How loud the game is, and whether it plays music.", .abre = &kMenuSonido},
    {.nota = "How hard it is, and what the game shows you.", .abre = &kMenuJuego},
    {.texto = "Keys",
     .nota = "Which letter works which of the panel's buttons.",
     .elige = [](PantallaConMenu& p, int) { p.AbreTeclas(); }},
};

const FilaMenu kVideo[] = {
    {.texto = "Full screen",
     .nota = "Alt and Enter do the same, anywhere.",
     .ajuste = &ajustes::kPantallaCompleta},
    {.texto = "Field of view",
     .nota = "A larger one shows more of the mission, and everybody smaller.",
     .ajuste = &ajustes::kTamano},
    {.texto = "Detail", .nota = "Lower it if the game doesn't run smoothly.", .ajuste = &ajustes::kDetalle},
};

const FilaMenu kSonido[] = {
    {.texto = "Volume", .nota = "Of everything.", .ajuste = &ajustes::kVolumen<&Configuracion::volGeneral>},
    {.texto = "Effects",
     .nota = "Steps, shots, weather. Your enemies hear as well as ever.",
     .ajuste = &ajustes::kVolumen<&Configuracion::volEfectosJuego>},
    {.texto = "Voices",
     .nota = "What your people answer.",
     .ajuste = &ajustes::kVolumen<&Configuracion::volAllied>},
    {.texto = "Briefings",
     .nota = "Whoever explains a mission or a lesson.",
     .ajuste = &ajustes::kVolumen<&Configuracion::volBriefing>},
    {.texto = "Music",
     .nota = "In the menus and in missions.",
     .ajuste = &ajustes::kInterruptor<&Configuracion::musicaJuego>},
    {.texto = "Music volume",
     .nota = "How loud it is beside the rest.",
     .ajuste = &ajustes::kVolumen<&Configuracion::volMusicaJuego>},
};

const FilaMenu kJuego[] = {
    {.texto = "Difficulty",
     .nota = "How well your enemies see, hear and shoot.",
     .ajuste = &ajustes::kDificultad},
    {.texto = "Help texts",
     .nota = "What lies under a resting pointer is explained.",
     .ajuste = &ajustes::kInterruptor<&Configuracion::tooltip>},
    {.texto = "Selection circles",
     .nota = "Whoever gets your orders stands in a circle.",
     .ajuste = &ajustes::kInterruptor<&Configuracion::circulosSeleccion>},
    {.texto = "Camera in views",
     .nota = "Each view can follow one of your people.",
     .ajuste = &ajustes::kInterruptor<&Configuracion::camaraVisor>},
    {.texto = "Visible noises", .nota = "Rings show how far a noise is heard.", .ajuste = &ajustes::kSonidos},
};

}  // namespace

const TablaMenu kMenuOpciones = {"MOPT", "Options", kOpciones};
const TablaMenu kMenuVideo = {"MOPV", "Video", kVideo};
const TablaMenu kMenuSonido = {"MOPS", "Sound", kSonido};
const TablaMenu kMenuJuego = {"MOPJ", "Game", kJuego};
