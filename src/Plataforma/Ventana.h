// The program's window and everything a person does to it: keys, characters, buttons, focus, closing.
#pragma once

#include <cstdint>

namespace plataforma {

enum class Suceso {
  Tecla, SueltaTecla, Caracter, CaracterDoble, Boton, SueltaBoton, Rueda, Mueve, Foco, SinFoco,
  Minimizada, Restaurada, Maximizada, EscritorioCambiado, SinCaptura, Cierre
};

// Tecla: a = virtual-key code, b = 1 for auto-repeat. Caracter: a = CP1252 code. Boton: a, b = game pixels,
// c = button (0 left, 1 right, 2 middle). Rueda: c = signed amount, 120 a notch. Mueve: a, b.
struct Aviso {
  Suceso tipo;
  int a = 0, b = 0, c = 0;
};

bool CreaVentana(const char* titulo, int ancho, int alto, bool completa);
void DestruyeVentana();
bool HayPantalla();  // false: no display here, the program runs without a window

bool Siguiente(Aviso& aviso);  // the next event, without waiting
void Inyecta(const Aviso& aviso);

bool TeclaAbajo(int vk);
bool BotonAbajo(int boton);
bool TieneFoco();
bool Visible();
void Captura(bool si);
bool Puntero(int& x, int& y);  // game pixels; false: outside and not captured
void PonPuntero(int x, int y);
void AlFrente();

}  // namespace plataforma
