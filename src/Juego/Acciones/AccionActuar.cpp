/*
 * Performs a gesture on a target and has its effect midway. Actualizar goes through walking,
 * turning, acting and leaving, while fila supplies the animations, messages and impact. Deshace
 * stops the gesture, whether it was broken off or has run its course.
 */
#include "Juego/Acciones/AccionActuar.h"

#include "Juego/Bicho/Bicho.h"
#include "Juego/Equipo/ComporUsuario.h"

void AccionActuar::Empieza() {
  Bicho* objetivo = Objetivo();
  EntraSi(objetivo && objetivo != &Actor() && compor->IrAPuntoManejo(*objetivo, orden.modificador),
          Fase::Yendo);
}

void AccionActuar::Actualizar() {
  if (fase == Fase::Saliendo) {
    if (compor->GetAnimacion().EnMarcha()) return;
    Deshace();
    return Acaba();
  }

  Bicho* objetivo = Objetivo();
  const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
  if (!objetivo || (fase != Fase::Actuando && movimiento == EstadoMovimiento::Terminado))
    return Terminar(MotivoFin::OtraOrden);
  if (fase == Fase::Actuando) {
    if (!TocaEfecto()) return void(++ticks);
    // The phase changes before the effect because an override of HazEfecto may choose another one,
    // as AUExaminar does with Mantenida.
    Entra(Fase::Saliendo);
    return HazEfecto(*objetivo);
  }
  if (movimiento != EstadoMovimiento::Completado) return;
  if (fase == Fase::Girando) return EmpiezaGesto(*objetivo);
  compor->GirarHaciaPos(objetivo->GetPosicion());
  Entra(Fase::Girando);
}

IdAnimacion AccionActuar::Gesto(const Bicho& objetivo) const {
  // Crouching adds 1 and a lying target adds 2, so a crouched character over a lying target uses
  // gesture 3, or gesture 0 if he lacks that animation.
  const size_t cual =
      (compor->GetAgachado() == Postura::Agachado ? 1u : 0u) + (objetivo.estado & Bicho::kTumbado ? 2u : 0u);
  return Actor().TieneAnimacion(fila.gestos[cual]) ? fila.gestos[cual] : fila.gestos[0];
}

void AccionActuar::EmpiezaGesto(Bicho& objetivo) {
  Entra(Fase::Actuando);
  compor->SetEnAccion(true);
  compor->LanzarAnimacion(Gesto(objetivo));
  Avisa(fila.alEmpezar);
}

void AccionActuar::HazEfecto(Bicho& objetivo) {
  Avisa(fila.efecto);
  if (fila.impacto)
    EnviaImpacto(objetivo,
                 {.impacto = Impacto(*fila.impacto), .atacante = &Actor(), .lugar = Actor().GetLugar()});
}

void AccionActuar::Deshace() {
  if (fase != Fase::Actuando && fase != Fase::Esperando && fase != Fase::Saliendo) return;
  // Once the effect has come the phase is Saliendo, so a finished gesture doesn't send this.
  if (fase == Fase::Actuando) Avisa(fila.alRomperse);
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

void AccionActuar::Avisa(std::optional<CodigoMensaje> codigo) const {
  if (Bicho* objetivo = Objetivo(); objetivo && codigo) objetivo->Mensaje(*codigo, Actor());
}
