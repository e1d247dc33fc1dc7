#include "Mision/Guiones/EjecutorOrdenesMovimiento.h"

#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Bicho/NombresAnimacion.h"

namespace {

using enum OrdenScript;

// Upright or crawling, whatever other posture is asked for.
Marcha MarchaDe(const ComporUsuario& compor, const ScriptEnCurso::Movimiento& m) {
  const Bicho& bicho = *compor.Dueno();
  const Postura postura =
      m.postura.value_or(compor.GetAgachado()) == Postura::Agachado ? Postura::Agachado : Postura::Normal;
  Marcha marcha = compor.MarchaHacia(m.lugar.sector, m.corriendo);
  compor.AbrePuertasDePaso(marcha);
  if (std::exchange(marcha.postura, postura) == postura) return marcha;
  const bool agachado = postura == Postura::Agachado;
  marcha.camino.movilidad = agachado ? Movilidad::AliadoAgachado : Movilidad::Aliado;
  marcha.camino.corre = m.corriendo && !agachado;
  marcha.camino.velocidad = bicho.GetVelocidadPrefijada(agachado      ? TipoVelocidad::Agachado
                                                        : m.corriendo ? TipoVelocidad::Correr
                                                                      : TipoVelocidad::Andar);
  return marcha;
}

}  // namespace

EjecutorOrdenesMovimiento::EjecutorOrdenesMovimiento(ComporUsuario& compor, GestorMovimiento& movimiento,
                                                     TemporizadorEventoAnimacion& animacion)
    : actor{*compor.Dueno(), movimiento, animacion,
            [&compor](const auto& m) { return MarchaDe(compor, m); }} {
  actor.delJugador = true;
  script.SetBicho(actor.bicho);
}

void EjecutorOrdenesMovimiento::Contesta(ParametroMensaje consulta) {
  script.estado.actitud = ActitudDe(actor);
  script.Contesta(consulta);
}

void EjecutorOrdenesMovimiento::Lanza(PeticionScript& peticion, bool ahora) {
  Para();
  script.Lanza(peticion);
  if (ahora) Empieza();
}

// Whoever jumps, turns to a ladder or gets out of a boat can't be stopped.
void EjecutorOrdenesMovimiento::Empieza() {
  actor.movimiento.Parar();
  const Bicho& bicho = actor.bicho;
  const bool ocupado = (bicho.motor && bicho.motor->GetEstado() == EstadoMotor::EnMarcha) ||
                       (bicho.usaHabitaculo && bicho.usaHabitaculo->Saliendo());
  if (!ocupado) TomaOrden();
}

void EjecutorOrdenesMovimiento::Para() {
  hecha = false;
  if (const auto anterior = std::move(tarea)) anterior->Termina();
}

void EjecutorOrdenesMovimiento::Abandona() {
  Para();
  // If the rest of the script was to show him to the guards again, that has to be done now.
  if (!(actor.bicho.estado & Bicho::kFueraDeJuego) && script.SaltaA(SET_INVISIBLE) &&
      !script.GetArg(0).Bool())
    EjecutaInstantanea();
  script.Detiene();
  fantasma.Pon(actor.bicho, false);
}

void EjecutorOrdenesMovimiento::TomaOrden() {
  actor.movimiento.Parar();
  if (!script.EnMarcha()) return script.Detiene();
  const bool sabe = script.SabeHacerla(kEquipo);
  hecha = !sabe || !TareaScript::Conoce(script.GetTipoOrden());
  if (!hecha)
    tarea = TareaScript::Empieza(script, actor);
  else if (sabe)
    EjecutaInstantanea();
}

void EjecutorOrdenesMovimiento::EjecutaInstantanea() {
  Bicho& bicho = actor.bicho;
  const OrdenScript orden = script.GetTipoOrden();
  if (orden == SET_INVISIBLE) {
    const Rol rol = RosterAliados::IndiceDeBicho(bicho);
    if (script.GetArg(0).Bool())
      bicho.marcas &= ~kMarcaIntruso;
    else if (rol != Rol::Canelo && rol != Rol::Robles && !(bicho.estado & Bicho::kInofensivo))
      bicho.marcas |= kMarcaIntruso;
  } else if (orden == SET_NO_CONTROLABLE) {
    sinControl = sinControl || (bicho.mascaraInterfaz & kRasgoSeleccionable);
    bicho.mascaraInterfaz &= ~kRasgoSeleccionable;
  } else if (orden == SET_CONTROLABLE) {
    if (std::exchange(sinControl, false)) bicho.mascaraInterfaz |= kRasgoSeleccionable;
  } else {
    EjecutaOrdenInstantanea(script, actor, fantasma);
  }
}

void EjecutorOrdenesMovimiento::Actualiza() {
  if (tarea) {
    // Whoever can't get there goes on all the same: his script may have to give him back to the player.
    if (tarea->Actualiza() == TareaScript::Estado::EnCurso) return;
    const bool seRepite = tarea->GetOrden() == PON_ANIMSECUENCIA && script.GetArg(1).Bool() &&
                          IndiceAnimacion(script.GetArg(0).Cadena()) != kSinAnimacion;
    Para();
    if (seRepite) return TomaOrden();
  } else if (!std::exchange(hecha, false)) {
    if (script.EnMarcha()) Empieza();
    return;
  }
  script.Continua();
  TomaOrden();
}

void EjecutorOrdenesMovimiento::Serializa(FlujoMemoria& flujo) {
  script.Serializa(flujo);
  TareaScript::Serializa(flujo, tarea, actor);
  flujo.Campos(hecha, sinControl);
  fantasma.Serializa(flujo);
}
