#include "Medios/Input/RatonDeMando.h"

#include <algorithm>

#include "Base/Plataforma/Ventana.h"
#include "Medios/Input/TraductorMando.h"

bool RatonDeMando::Recibe(const EventoInput& evento) {
  if (!EsDeMando(evento.tipo) || evento.codigo > 1) return false;
  const bool pulsado = evento.tipo == TipoInput::MandoPulsado;
  int x, y;
  plataforma::Puntero(x, y);
  plataforma::Inyecta(
      {pulsado ? plataforma::Suceso::Boton : plataforma::Suceso::SueltaBoton, x, y, evento.codigo});
  return true;
}

// A tap moves it by little, so that small things can be pointed at.
void RatonDeMando::Actualiza(PuntoEntero2 pantalla) {
  const EstadoMando* const mando = traductorMando ? traductorMando->Estado() : nullptr;
  const auto va = [mando](size_t mas, size_t menos) {
    return mando ? int{mando->boton[mas]} - int{mando->boton[menos]} : 0;
  };
  const int dx = va(7, 6), dy = va(5, 4);
  const bool empuja = dx != 0 || dy != 0;
  if (!empuja && frames == 0) return;
  const int paso = std::min(2 + frames / 2, 14);
  const int borde = empuja ? 0 : 2;  // left there, it would move the view on and on
  frames = empuja ? frames + 1 : 0;
  int x, y;
  plataforma::Puntero(x, y);
  x = std::clamp(x + dx * paso, borde, pantalla.x - 1 - borde);
  y = std::clamp(y + dy * paso, borde, pantalla.y - 1 - borde);
  plataforma::PonPuntero(x, y);
  plataforma::Inyecta({plataforma::Suceso::Mueve, x, y});
}
