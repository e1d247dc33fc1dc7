// One window beside the game's for all of a developer's dialogs: each is a sheet with controls, in a tab.
#pragma once

#include <span>
#include <string>
#include <vector>

namespace plataforma {

enum class ClaseControl { Rotulo, Boton, Casilla, Opcion, Barra, Campo, Lista };

// Places and sizes are those of a screen of 96 dots an inch; texts are in the game's code.
struct Control {
  int id;
  ClaseControl clase;
  int x, y, ancho, alto;
  std::string texto = {};                    // what a Campo holds, what any other shows
  bool marcado = false;                      // of a Casilla or an Opcion
  int minimo = 0, maximo = 0, posicion = 0;  // of a Barra
  std::vector<std::string> lineas = {};      // of a Lista
  int elegida = -1;                          // its line; none is -1
  int color = 0;                             // of a square before a Casilla, 0xBBGGRR; 0: none
};

struct Hoja {
  std::string titulo;
  std::vector<Control> controles;
};

// What a person did: used a control, which holds the outcome already, or asked to end the dialog.
struct Gesto {
  enum Clase { Usa, DobleClic, Acepta, Cancela } clase;
  size_t hoja;  // its place among those that were shown
  int control = 0;
};

bool AbreVentanaDialogos();  // if it isn't open; false, and reported, when it can't be
void CierraVentanaDialogos();
bool HayVentanaDialogos();

// Brings the sheet forward with the next picture, in a window large enough for it.
void DialogoAlFrente(const Hoja& hoja);

// Shows the sheets as they are now. What was done to them since the last time is in their controls and in the
// answer.
std::vector<Gesto> PintaDialogos(std::span<Hoja* const> hojas);

}  // namespace plataforma
