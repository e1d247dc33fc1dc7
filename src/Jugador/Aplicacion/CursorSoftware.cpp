#include "Jugador/Aplicacion/CursorSoftware.h"

#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Grafico.h"

void CursorSoftware::PintaEnFrame(Superficie& frame) {
  fondo = {};
  Pinta(frame);
}

bool CursorSoftware::Repinta(Superficie& pantalla) {
  if (pedido == puesto) return false;
  pantalla.Copia(sitio.x, sitio.y, fondo, 0, 0, fondo.Ancho(), fondo.Alto());
  Pinta(pantalla);
  return true;
}

void CursorSoftware::Pinta(Superficie& superficie) {
  puesto = pedido;
  fondo = {};
  const Grafico* g = puesto.grafico;
  if (!puesto.visible || !g) return;
  const AreaDibujo area(superficie);
  const auto cubierto =
      area.Recorta({puesto.donde.x - g->puntoX, puesto.donde.y - g->puntoY, g->Ancho(), g->Alto()});
  if (!cubierto) return;
  const Rect& r = cubierto.r;
  sitio = {r.x, r.y};
  fondo.Crea(r.ancho, r.alto);
  fondo.Copia(0, 0, superficie, r.x, r.y, r.ancho, r.alto);
  area.PintaGrafico(puesto.donde.x, puesto.donde.y, g);
}
