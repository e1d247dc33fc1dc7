#include "Trazas/TeclasDesarrollo.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Trazas/DialogoVariables.h"

namespace {

struct Tecla {
  uint8_t modificadores;  // exactly these
  int codigo;
  void (*accion)();
};

constexpr Tecla kTeclas[] = {{kConAlt, 'V', AbreDialogoVariables}};

}  // namespace

bool TeclasDesarrollo::Recibe(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaSoltada && secuencia.Tecla(static_cast<char>(evento.codigo)))
    gestorAplicacion->teclasDesarrollo = true;
  if (evento.tipo != TipoInput::TeclaPulsada || !gestorAplicacion->teclasDesarrollo) return false;
  for (const Tecla& t : kTeclas) {
    if (t.codigo != evento.codigo || t.modificadores != evento.modificadores) continue;
    if (!evento.repetida) t.accion();
    return true;
  }
  return false;
}
