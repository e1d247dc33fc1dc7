#include "Gente/Acciones/AccionAlojada.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Gente/Equipo/ComporUsuario.h"

AccionUsuario* AccionAlojada::EnCurso(const ComporUsuario& compor) const {
  AccionUsuario* accion = compor.BuscaAccion(cual);
  return accion && accion != compor.GetAccionEnCurso() && accion->EstaEnCurso() ? accion : nullptr;
}

void AccionAlojada::Da(const ComporUsuario& compor, const Orden& orden) {
  if (AccionUsuario* anterior = EnCurso(compor)) {
    if (anterior->ProcesarOrden(orden) || !anterior->EsInterrumpible()) return;
    anterior->Terminar(MotivoFin::OtraOrdenRapida);
  }
  cual = TablaVerboAccion(orden.verbo);
  if (AccionUsuario* accion = compor.BuscaAccion(cual)) accion->Inicia(orden);
}

bool AccionAlojada::Actualiza(const ComporUsuario& compor) {
  if (AccionUsuario* accion = EnCurso(compor)) {
    accion->Actualizar();
    return false;
  }
  return std::exchange(cual, IdAccion::Ninguna) != IdAccion::Ninguna;
}

void AccionAlojada::Termina(const ComporUsuario& compor) {
  if (AccionUsuario* accion = EnCurso(compor)) accion->Terminar(MotivoFin::OtroMensaje);
  cual = IdAccion::Ninguna;
}

void AccionAlojada::Serializa(FlujoMemoria& flujo) { flujo.Campo(cual); }
