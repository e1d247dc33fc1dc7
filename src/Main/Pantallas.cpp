#include "Main/Pantallas.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Aplicacion/PantallaImagen.h"
#include "Aplicacion/PantallaJuego.h"
#include "Aplicacion/PantallaJuegoRed.h"
#include "Aplicacion/PantallaPausa.h"
#include "Juego/Briefing/PantallaBriefing.h"
#include "Juego/Briefing/PantallaBriefingRed.h"
#include "Juego/Briefing/PantallaInterludio.h"
#include "Juego/Briefing/PantallaTutorialMision.h"
#include "Juego/Interfaz/PantallaInventario.h"
#include "Menus/PantallaMenuEnJuego.h"
#include "Menus/PantallaMenus.h"
#include "Menus/PantallaPaginas.h"
#include "Menus/PantallaPrueba.h"
#include "Menus/PantallaResultado.h"

void CreaPantallas(GestorAplicacion& aplicacion) {
  aplicacion.AnadePantalla(TipoPantalla::Juego, std::make_unique<PantallaJuego>());
  aplicacion.AnadePantalla(TipoPantalla::Pausa, std::make_unique<PantallaPausa>());
  aplicacion.AnadePantalla(TipoPantalla::Inventario, std::make_unique<PantallaInventario>());
  aplicacion.AnadePantalla(TipoPantalla::Libreta, std::make_unique<PantallaLibreta>());
  aplicacion.AnadePantalla(TipoPantalla::Coleccionario, std::make_unique<PantallaColeccionario>());
  aplicacion.AnadePantalla(TipoPantalla::Ayuda, std::make_unique<PantallaImagen>("DATA\\MENUS\\AYUDA.JPG"));
  aplicacion.AnadePantalla(TipoPantalla::Imagen, std::make_unique<PantallaImagen>());
  aplicacion.AnadePantalla(TipoPantalla::Prueba, std::make_unique<PantallaPrueba>());
  aplicacion.AnadePantalla(TipoPantalla::MenuEnJuego, std::make_unique<PantallaMenuEnJuego>());
  aplicacion.AnadePantalla(TipoPantalla::Briefing, std::make_unique<PantallaBriefing>());
  aplicacion.AnadePantalla(TipoPantalla::TutorialMision, std::make_unique<PantallaTutorialMision>());
  aplicacion.AnadePantalla(TipoPantalla::Interludio, std::make_unique<PantallaInterludio>());
  aplicacion.AnadePantalla(TipoPantalla::Resultado, std::make_unique<PantallaResultado>());
  aplicacion.AnadePantalla(TipoPantalla::Menus, std::make_unique<PantallaMenus>());
  // Behind these the network game goes on.
  aplicacion.AnadePantalla(TipoPantalla::JuegoRed, std::make_unique<PantallaJuegoRed>());
  aplicacion.AnadePantalla(TipoPantalla::BriefingRed, std::make_unique<PantallaBriefingRed>());
  aplicacion.AnadePantalla(TipoPantalla::MenuEnJuegoRed, std::make_unique<PantallaMenuEnJuegoRed>());
  aplicacion.AnadePantalla(TipoPantalla::InventarioRed, std::make_unique<PantallaInventario>());
  aplicacion.AnadePantalla(TipoPantalla::LibretaRed, std::make_unique<PantallaLibreta>());
}
