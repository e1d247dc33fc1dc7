#include "Jugador/Menus/PantallaPrueba.h"

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Medios/Input/TeclaDeMando.h"

void PantallaPrueba::Pinta(const AreaDibujo& area) {
  const Rect todo{0, 0, area.Ancho(), area.Alto()};
  area.RellenaRect(todo, AreaDibujo::ColorRGB(128, 128, 128));
  estilo::Escribe(area, *gestorAplicacion->Fuentes().fuente26, todo, estilo::kTexto, "PANTALLAPRUEBA",
                  estilo::Lado::Centro);
}

void PantallaPrueba::RecibeEvento(const EventoInput& evento) {
  if (EsVolver(evento)) gestorAplicacion->PideMenus();
}
