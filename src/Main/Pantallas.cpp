#include "Main/Pantallas.h"

#include "Juego/GestorAplicacion.h"
#include "Menus/PantallaMenus.h"

void CreaPantallas(GestorAplicacion& aplicacion) {
  aplicacion.AnadePantalla(TipoPantalla::Menus, std::make_unique<PantallaMenus>());
}
