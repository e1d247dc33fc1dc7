#include "Programa/Pantallas.h"

#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/PantallaImagen.h"
#include "Jugador/Aplicacion/PantallaJuego.h"
#include "Jugador/Aplicacion/PantallaPausa.h"
#include "Jugador/Briefing/PantallaBriefing.h"
#include "Jugador/Briefing/PantallaInterludio.h"
#include "Jugador/Briefing/PantallaTutorialMision.h"
#include "Jugador/Interfaz/PantallaInventario.h"
#include "Jugador/Menus/PantallaMenuEnJuego.h"
#include "Jugador/Menus/PantallaMenus.h"
#include "Jugador/Menus/PantallaPaginas.h"
#include "Jugador/Menus/PantallaPrueba.h"
#include "Jugador/Menus/PantallaResultado.h"
#include "Jugador/Red/PantallaBriefingRed.h"
#include "Jugador/Red/PantallaJuegoRed.h"

void CreaPantallas(GestorAplicacion& aplicacion) {
  aplicacion.AnadePantalla(TipoPantalla::Juego, std::make_unique<PantallaJuego>());
  aplicacion.AnadePantalla(TipoPantalla::Pausa, std::make_unique<PantallaPausa>());
  aplicacion.AnadePantalla(TipoPantalla::Inventario, std::make_unique<PantallaInventario>());
  aplicacion.AnadePantalla(TipoPantalla::Libreta, std::make_unique<PantallaLibreta>());
  aplicacion.AnadePantalla(TipoPantalla::Coleccionario, std::make_unique<PantallaColeccionario>());
  constexpr const char* kDelMando = "DATA\\MENUS\\AYUDAMANDO.JPG";
  aplicacion.AnadePantalla(
      TipoPantalla::Ayuda,
      std::make_unique<PantallaImagen>("DATA\\MENUS\\AYUDA.JPG",
                                       sistemaFicheros->Longitud(kDelMando) >= 0 ? kDelMando : ""));
  aplicacion.AnadePantalla(std::make_unique<PantallaImagen>());
  aplicacion.AnadePantalla(TipoPantalla::Prueba, std::make_unique<PantallaPrueba>());
  aplicacion.AnadePantalla(TipoPantalla::MenuEnJuego, std::make_unique<PantallaMenuEnJuego>());
  aplicacion.AnadePantalla(std::make_unique<PantallaBriefing>());
  aplicacion.AnadePantalla(TipoPantalla::TutorialMision, std::make_unique<PantallaTutorialMision>());
  aplicacion.AnadePantalla(std::make_unique<PantallaInterludio>());
  aplicacion.AnadePantalla(std::make_unique<PantallaResultado>());
  aplicacion.AnadePantalla(TipoPantalla::Menus, std::make_unique<PantallaMenus>());
  // Behind these the network game goes on.
  aplicacion.AnadePantalla(TipoPantalla::JuegoRed, std::make_unique<PantallaJuegoRed>());
  aplicacion.AnadePantalla(std::make_unique<PantallaBriefingRed>());
  aplicacion.AnadePantalla(TipoPantalla::MenuEnJuegoRed, std::make_unique<PantallaMenuEnJuegoRed>());
  aplicacion.AnadePantalla(TipoPantalla::InventarioRed, std::make_unique<PantallaInventario>());
  aplicacion.AnadePantalla(TipoPantalla::LibretaRed, std::make_unique<PantallaLibreta>());
}
