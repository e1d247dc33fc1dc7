#include "Gente/Acciones/AccionActuar.h"

#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/MarcasIndefenso.h"

// Nobody can be reached there: one waits for him until he steps off, unless he just hangs on.
static bool EstaEnEscala(const Bicho& objetivo) {
  const MotorPeaton* peaton = PeatonDe(objetivo);
  return peaton && peaton->GetEscala() && peaton->GetEstado() == EstadoMotor::EnMarcha;
}

bool AccionActuar::Procede(const Bicho& objetivo) const {
  return !fila.marcas || objetivo.marcas & fila.marcas;
}

void AccionActuar::Empieza() {
  Bicho* objetivo = Objetivo();
  EntraSi(objetivo && objetivo != &Actor() && Procede(*objetivo) &&
              (compor->IrAPuntoManejo(*objetivo, orden.modificador) || EstaEnEscala(*objetivo)),
          Fase::Yendo);
}

void AccionActuar::Actualizar() {
  if (fase == Fase::Saliendo) {
    if (compor->GetAnimacion().EnMarcha()) return;
    if (fila.despues != kSinAnimacion && PrimeraVez()) return compor->LanzarAnimacion(fila.despues);
    Deshace();
    return Acaba();
  }

  Bicho* objetivo = Objetivo();
  if (objetivo && !Procede(*objetivo)) return Terminar(MotivoFin::OtraOrden);
  const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
  if (fase == Fase::Yendo && movimiento == EstadoMovimiento::Fallido && objetivo && EstaEnEscala(*objetivo))
    return;
  // A door that was shut meanwhile has ended his way: asked anew, he opens it.
  const bool cortado = fase == Fase::Yendo && movimiento == EstadoMovimiento::Fallido && PrimeraVez();
  if (cortado && objetivo && compor->IrAPuntoManejo(*objetivo, orden.modificador)) return;
  if (!objetivo || (fase != Fase::Actuando && movimiento == EstadoMovimiento::Fallido))
    return Terminar(MotivoFin::OtraOrden);
  if (fase == Fase::Actuando) {
    if (!TocaEfecto()) {
      ++ticks;
      return;
    }
    Entra(Fase::Saliendo);
    return HazEfecto(*objetivo);
  }
  if (fase == Fase::Esperando && !compor->GetAnimacion().EnMarcha()) return EmpiezaGesto(*objetivo);
  if (movimiento != EstadoMovimiento::Completado || fase == Fase::Esperando) return;
  if (fase == Fase::Girando && fila.antes != kSinAnimacion) {
    compor->LanzarAnimacion(fila.antes);
    return Entra(Fase::Esperando);
  }
  if (fase == Fase::Girando) return EmpiezaGesto(*objetivo);
  compor->GirarHaciaPos(objetivo->GetPosicion());
  Entra(Fase::Girando);
}

IdAnimacion AccionActuar::Gesto(const Bicho& objetivo) const {
  const bool yace = objetivo.estado & Bicho::kTumbado || objetivo.marcas & kMarcasIndefenso;
  const size_t cual = (compor->GetAgachado() == Postura::Agachado ? 1u : 0u) + (yace ? 2u : 0u);
  return Actor().TieneAnimacion(fila.gestos[cual]) ? fila.gestos[cual] : fila.gestos[0];
}

void AccionActuar::EmpiezaGesto(Bicho& objetivo) {
  Entra(Fase::Actuando);
  compor->SetEnAccion(true);
  compor->LanzarAnimacion(Gesto(objetivo));
  AlEmpezar(objetivo);
}

void AccionActuar::HazEfecto(Bicho& objetivo) {
  if (fila.ruido != TipoRuido::Ninguno) EmiteRuido(fila.ruido, Actor().GetLugar(), &Actor());
  Avisa(fila.efecto);
  if (fila.impacto)
    EnviaImpacto(objetivo,
                 {.impacto = Impacto(*fila.impacto), .atacante = &Actor(), .lugar = Actor().GetLugar()});
}

void AccionActuar::Deshace() {
  if (fase != Fase::Actuando && fase != Fase::Esperando && fase != Fase::Saliendo) return;
  if (fase == Fase::Actuando) Avisa(fila.alRomperse);
  compor->PararAnimacion();
  compor->SetEnAccion(false);
}

void AccionActuar::Avisa(std::optional<CodigoMensaje> codigo) const {
  if (Bicho* objetivo = Objetivo(); objetivo && codigo) objetivo->Mensaje(*codigo, Actor());
}
