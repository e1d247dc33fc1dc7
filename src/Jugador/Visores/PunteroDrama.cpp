#include "Jugador/Visores/PunteroDrama.h"

#include <utility>

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"

using enum GestorDrama::Puntero;

void PunteroDrama::Actualiza() {
  GestorDrama& drama = partida->GetVentanas()->Drama();
  GestorVisores& visores = partida->GetVentanas()->Visores();
  CapturaRaton& captura = dispositivoRaton->Captura();
  const GestorDrama::Puntero ahora = drama.GetPuntero();
  if (ahora == modo) return drama.Mira(captura.Movimiento().dx, captura.Movimiento().dy);
  Suelta();
  if ((modo = ahora) == Libre) return;

  const Rect& r = visores.GetDrama()->GetRect();
  const PuntoEntero2 centro{r.x + r.ancho / 2, r.y + r.alto / 2};
  captura.Activa(dispositivoRaton->Puntero().value_or(centro));
  if (modo == Apunta)
    captura.FijaCaja(r);
  else
    captura.FijaPunto(centro);
  visores.cursor.visible = false;
  visores.conPuntero = modo == Apunta;
  gestorAplicacion->MuestraCursor(modo == Apunta);  // nobody aims blind
  gestorAplicacion->RecibeEvento({.tipo = TipoInput::PunteroMovido, .x = centro.x, .y = centro.y});
}

void PunteroDrama::Suelta() {
  if (std::exchange(modo, Libre) == Libre) return;
  dispositivoRaton->Captura().Desactiva();
  gestorAplicacion->MuestraCursor(true);
  if (!partida) return;
  GestorVisores& visores = partida->GetVentanas()->Visores();
  visores.cursor.visible = visores.conPuntero = true;
}
