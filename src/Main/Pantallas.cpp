#include "Main/Pantallas.h"

#include "Juego/GestorAplicacion.h"
#include "Juego/PantallaJuego.h"
#include "Juego/PantallaPausa.h"
#include "Menus/PantallaMenuEnJuego.h"
#include "Menus/PantallaMenus.h"

void CreaPantallas(GestorAplicacion& aplicacion) {
  aplicacion.AnadePantalla(TipoPantalla::Juego, std::make_unique<PantallaJuego>());
  aplicacion.AnadePantalla(TipoPantalla::Pausa, std::make_unique<PantallaPausa>());
  aplicacion.AnadePantalla(TipoPantalla::MenuEnJuego, std::make_unique<PantallaMenuEnJuego>());
  aplicacion.AnadePantalla(TipoPantalla::Menus, std::make_unique<PantallaMenus>());
}
