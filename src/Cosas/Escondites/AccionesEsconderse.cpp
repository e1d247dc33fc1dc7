#include "Cosas/Escondites/AccionesEsconderse.h"

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Geometria/Lugares.h"
#include "Mundo/Suelo/Sector.h"

AUEsconderse::AUEsconderse() : AccionFases({.id = IdAccion::Esconderse, .clasesUsables = kUsoEscondite}) {}

void AUEsconderse::Empieza() {
  const Escondite* escondite = Objetivo() ? Objetivo()->Datos<Escondite>() : nullptr;
  EntraSi(escondite && escondite->Admite(Actor()) && compor->IrAPuntoManejo(*Objetivo(), orden.modificador),
          Fase::Yendo);
}

void AUEsconderse::IniciaPorMensaje(CodigoMensaje, ParametroMensaje parametro) {
  if (Bicho* escondite = parametro.Como<Bicho>()) Mete(*escondite);
}

void AUEsconderse::Mete(Bicho& escondite) {
  escondite.Mensaje(CodigoMensaje::ESCONDE_EN, Actor());
  EntraSi(Actor().escondite != nullptr, Fase::Mantenida);
}

// Girando: he crouches to get in.
void AUEsconderse::Actualizar() {
  if (fase == Fase::Mantenida) {
    if (!Actor().escondite) Acaba();
    return;
  }
  const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
  const Escondite* escondite = Objetivo() ? Objetivo()->Datos<Escondite>() : nullptr;
  if (!escondite || movimiento == EstadoMovimiento::Fallido) return Terminar(MotivoFin::OtraOrden);
  if (movimiento != EstadoMovimiento::Completado) return;
  if (fase == Fase::Yendo && escondite->agacharse && compor->GetAgachado() != Postura::Agachado)
    EntraSi(compor->CambiarPostura(Postura::Agachado), Fase::Girando);
  else
    Mete(*Objetivo());
}

bool AUEsconderse::ProcesarOrden(const Orden& nueva) {
  const auto* rumbo = std::get_if<operandos::Entero>(&nueva.operandos);
  if (nueva.verbo != VerboOrden::SAL_DEL_ESCONDITE_CON_ANGULO || !rumbo || !Actor().escondite)
    return AccionFases::ProcesarOrden(nueva);
  const SalPorAngulo salida{Actor(), static_cast<Angulo>(rumbo->valor)};
  Actor().escondite->Mensaje(CodigoMensaje::SAL_POR_ANGULO, salida);
  if (!Actor().escondite) Acaba();
  return true;
}

void AUEsconderse::Deshace() {
  Bicho& actor = Actor();
  if (!actor.escondite) return;
  // Whoever has been in it from the start has no place that he came from.
  if (EnPlanta(actor.GetPosicion()) == EnPlanta(actor.escondite->GetPosicion())) {
    const SalPorAngulo salida{actor, actor.GetAngulo()};
    actor.escondite->Mensaje(CodigoMensaje::SAL_POR_ANGULO, salida);
  }
  const SalEnPosicion salida{actor, {actor.GetLugar(), actor.GetAngulo() - mates::kMediaVuelta}};
  if (actor.escondite) actor.escondite->Mensaje(CodigoMensaje::SAL_EN_POSICION, salida);
}

void AUEsconderse::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  AccionFases::ActualizaEstadoDueno(estado);
  estado.escondite = Actor().escondite;
  if (estado.escondite) estado.accion |= EstadoPersonaje::kEscondido;
}

// --- In the ground ---

static bool SeCava(const Sector* sector) { return sector && sector->Es(Sector::kEnterrable); }

void AUEnterrarse::Empieza() {
  EntraSi(Punto() && SeCava(Punto()->sector) && compor->IrAPos(*Punto(), orden.modificador), Fase::Yendo);
}

void AUEnterrarse::Actualizar() {
  if (fase == Fase::Yendo) {
    const EstadoMovimiento movimiento = compor->GetEstadoMovimiento();
    if (movimiento == EstadoMovimiento::EnMarcha) return;
    EntraSi(movimiento == EstadoMovimiento::Completado && SeCava(Actor().GetSector()), Fase::Esperando);
    if (EstaEnCurso()) compor->LanzarAnimacion(ANIM_ENTERRARSE);
  } else if (fase == Fase::Esperando && !compor->GetAnimacion().EnMarcha()) {
    Entra(Fase::Mantenida);
    Actor().PideAnimLibre(ANIM_ENTERRADO);
    eraIntruso = Actor().marcas & kMarcaIntruso;
    compor->HazIrreconocible();
  }
}

bool AUEnterrarse::ProcesarOrden(const Orden& nueva) {
  return (fase == Fase::Mantenida && nueva.verbo == VerboOrden::ENTIERRATE) ||
         AccionFases::ProcesarOrden(nueva);
}

void AUEnterrarse::Deshace() {
  compor->PararAnimacion();
  if (fase == Fase::Mantenida && eraIntruso && !(Actor().estado & Bicho::kFueraDeJuego))
    compor->HazReconocible();
}

void AUEnterrarse::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (fase == Fase::Mantenida) estado.accion |= EstadoPersonaje::kEnHoyo;
}

void AUEnterrarse::Serializa(FlujoMemoria& flujo) {
  AccionFases::Serializa(flujo);
  flujo.Campo(eraIntruso);
}
