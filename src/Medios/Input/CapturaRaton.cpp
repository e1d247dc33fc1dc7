#include "Medios/Input/CapturaRaton.h"

#include <algorithm>

void CapturaRaton::Activa(PuntoEntero2 puntero) {
  activada = true;
  conCaja = false;
  guardado = puntero;
  plataforma::RatonRelativo(true);
}

void CapturaRaton::Desactiva() {
  if (!activada) return;
  activada = conCaja = false;
  movimiento = {};
  plataforma::RatonRelativo(false);
  plataforma::PonPuntero(guardado.x, guardado.y);
}

void CapturaRaton::FijaCaja(const Rect& nueva) {
  conCaja = true;
  caja = nueva;
  cursor = {caja.x + caja.ancho / 2, caja.y + caja.alto / 2};
}

bool CapturaRaton::Actualiza() {
  if (!activada) return false;
  movimiento = plataforma::TomaMovimiento();
  if (!conCaja || (movimiento.dx == 0 && movimiento.dy == 0)) return false;
  const auto avanza = [](int x, int paso, int desde, int largo) {
    return std::clamp(x + paso, desde, desde + std::max(largo - 1, 0));
  };
  cursor = {avanza(cursor.x, movimiento.dx, caja.x, caja.ancho),
            avanza(cursor.y, movimiento.dy, caja.y, caja.alto)};
  return true;
}
