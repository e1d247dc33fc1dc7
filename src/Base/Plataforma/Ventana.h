// The program's window and everything a person does to it: keys, characters, buttons, focus, closing.
#pragma once

#include <cstdint>

namespace plataforma {

// Each with what its Aviso holds in a, b and c; a pointer position is in game pixels.
enum class Suceso {
  Tecla,          // virtual-key code; 1 for auto-repeat
  SueltaTecla,    // virtual-key code
  Caracter,       // a byte of the game's text code; 1 for auto-repeat
  CaracterDoble,  // two bytes of an oriental text, the first one high
  Boton,          // x, y, button: 0 left, 1 right, 2 middle
  SueltaBoton,    // the same
  Rueda,          // x, y, 120 a notch, negative towards the person
  Mueve,          // x, y
  Fuera,          // the pointer left the window
  Foco,
  SinFoco,
  Minimizada,
  Restaurada,
  Maximizada,
  EscritorioCambiado,
  SinCaptura,  // taken away, not given back
  Cierre       // 1: the system ends the program
};

struct Aviso {
  Suceso tipo;
  int a = 0, b = 0, c = 0;
};

// The window stays hidden until it has a mode (see Pantalla.h).
bool CreaVentana(const char* titulo);
void OcultaVentana();
void DestruyeVentana();
bool HayPantalla();  // false: no display here, the program runs without a visible window

bool Siguiente(Aviso& aviso);      // the next event, without waiting
bool EsperaSuceso(int64_t hasta);  // until something happens; false: nothing did up to that time
void Inyecta(const Aviso& aviso);

// Whether the player writes, asked for once a frame: only then does the system's input method run, which else
// would keep the keys to itself, and only then do characters come. Dialogs see to their own.
void TomaTexto(bool si);

// As of the events taken so far.
bool TeclaAbajo(int vk);
bool BotonAbajo(int boton);
bool TieneFoco();
bool Puntero(int& x, int& y);  // game pixels; false: outside and not captured

void PonPuntero(int x, int y);
void Captura(bool si);  // the pointer is followed outside the window too
void AlFrente();

// In relative mode the pointer stands still and hidden, and its motion adds up here. dz is the wheel.
struct Movimiento {
  int dx = 0, dy = 0, dz = 0;
};
void RatonRelativo(bool si);
Movimiento TomaMovimiento();  // since the last call

}  // namespace plataforma
