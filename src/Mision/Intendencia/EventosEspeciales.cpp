#include "Mision/Intendencia/EventosEspeciales.h"

#include <utility>

#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

bool EventosEspeciales::Lee(const ElementoNotacion& seccion) {
  for (const ElementoNotacion& e : Elementos(seccion.GetHijo("ESPECIALES"))) {
    if (!e.Tiene("EVENTO")) return false;
    especiales.push_back(
        {LeeEvento(e, "EVENTO"), e.GetBool("REPETIR", true), e.GetEntero("TIEMPO_NO_REPETIR")});
  }
  return true;
}

void EventosEspeciales::Actualiza() {
  for (Especial& e : especiales)
    if (e.cuentaAtras > 0) --e.cuentaAtras;
}

void EventosEspeciales::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(flujo, especiales, [&](Especial& e) { flujo.Campos(e.cuentaAtras, e.lanzado); });
  suscripciones.resize(flujo.Cuenta(suscripciones.size(), 2 * sizeof(uint32_t)));
  for (Suscripcion& s : suscripciones) {
    flujo.Campo(s.evento);
    s.quien.Serializa(flujo);
    SerializaRef(flujo, s.ente);
  }
}

void EventosEspeciales::TrasCargar() {
  for (Suscripcion& s : suscripciones) s.quien.Resuelve();
}

// Marked before it is delivered, so that a listener who fires it again doesn't get it twice.
bool EventosEspeciales::Admite(EventoMision evento) {
  const auto e = std::ranges::find(especiales, evento, &Especial::evento);
  if (e == especiales.end()) return true;
  return e->repetir ? std::exchange(e->cuentaAtras, e->tiempoNoRepetir) <= 0
                    : !std::exchange(e->lanzado, true);
}

// Whoever subscribes meanwhile is told the next time.
void EventosEspeciales::AvisaSuscritos(EventoMision evento) {
  for (size_t i = 0, n = suscripciones.size(); i < n; ++i) {
    const Suscripcion& s = suscripciones[i];
    EntidadBase* quien = s.quien.Get();
    if (!quien) quien = s.ente;
    if (quien && s.evento == evento) quien->Mensaje(CodigoMensaje::EVENTO_MISION, evento);
  }
}
