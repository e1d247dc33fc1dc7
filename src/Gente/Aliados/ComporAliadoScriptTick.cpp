// A scripted ally's tick, how he goes from one activity to the next, and what they all make him do.
#include <array>
#include <utility>

#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Gente/Criaturas/Caminantes.h"
#include "Mundo/Bicho/DatosAliado.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"
#include "Mundo/Mundo.h"

using Id = IdActividadAliado;

void ComporAliadoScript::Actualizar() {
  muerte.Actualizar();
  if (!Hace(Id::Muerto)) {
    if (Es(FA_REVISAR_ARMA)) RevisaArma();
    if (Es(FA_DISFRAZADO) && !(dueno->estado & Bicho::kAtendido) && !Postrado()) {
      Pon(FA_DISFRAZADO, false);
      if (escapado || dueno->TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO)) Empezar(Id::Disfraz);
    }
    // What he notices now would be forgotten by the time that a wound lets him answer.
    if (!Es(FA_MINUSVALIDO | FA_HERIDO)) elector.Actualizar();
    if (armado && !Es(FA_HERIDO)) disparador.Actualizar();
    animacion.Actualizar();
    vigilador.Actualizar();
    parapeto.Actualiza();
  }
  movimiento.Actualizar();  // the dying may be running in flames
  if (Es(FA_HERIDO))
    AtiendeVida();
  else if (actividad)
    actividad->Actualiza();
  else
    Coloca();
  PublicaEstado();
  terminadas.clear();
}

void ComporAliadoScript::Coloca() {
  if (PosicionNombrada* posicion = mundo->Geometria().posiciones.BuscaPosicion(posPredefInicial);
      posicion && !posPredefInicial.Vacio())
    movimiento.TeletransportarAPosicion(*posicion);
  else if (!dueno->GetTransporte())
    movimiento.CambiarPosturaASaco(posturaInicial);
  Empezar(Es(FA_ATADO) ? Id::Preso : dueno->cautiverio & Bicho::kMalherido ? Id::Moribundo : Id::Guardia);
}

void ComporAliadoScript::AtiendeVida() {
  if (muerte.LeerMarca() == GestorMuerte::Marca::Herido) return;
  Pon(FA_HERIDO, false);
  vigilador.QuitarPausa();
}

void ComporAliadoScript::PublicaEstado() {
  constexpr uint32_t kConArma = 0x100000, kEnAtaque = 0x200000, kSiempre = 0x400000;
  const PasoMovimiento paso = movimiento.PasoActual();
  estado.Reinicia();
  estado.accion = kSiempre | (Es(FA_ARMA_FUERA) ? kConArma : 0) | (Es(FA_MODO_ATAQUE) ? kEnAtaque : 0);
  if (movimiento.EnMarcha()) estado.accion |= EstadoPersonaje::kMoviendose;
  if (movimiento.EnMarcha() &&
      (paso == PasoMovimiento::EsperaPostura || paso == PasoMovimiento::EsperaPosturaSF))
    estado.accion |= EstadoPersonaje::kCambiandoPostura;
  if (dueno->GetObjetoUsado(Bicho::Uso::Ventana)) estado.accion |= EstadoPersonaje::kEnVentana;
  for (const auto& accion : acciones) accion->ActualizaEstadoDueno(estado);
  estado.aire = estado.calor = 100;
  if (Hace(Id::Moribundo)) estado.estado = EstadoPersonaje::Estado::Caido;
}

// --- From one activity to the next ---

void ComporAliadoScript::Empezar(Id id, const Encargo& encargo) {
  if (Hace(Id::Script) && id != Id::Script && script.EnMarcha() && !std::exchange(reanudar, true))
    script.Interrumpe();
  // A pose in which his script has left him lasts while he is on guard.
  const auto quieto = [](Id cual) { return cual == Id::Script || cual == Id::Guardia; };
  if (quieto(idActividad) && !quieto(id) && !disparador.EnMano() && !(dueno->estado & Bicho::kFueraDeJuego))
    animacion.Suelta();
  if (actividad) {
    actividad->Termina();
    terminadas.push_back(std::move(actividad));
  }
  // Off the ladder, if he is on one.
  const auto escala = [this] { return dueno->estadoFisico == EstadoFisico::Escalando; };
  MotorPeaton* peaton = PeatonDe(*dueno);
  if (peaton && escala() && id != Id::Muerto && !(dueno->estado & Bicho::kFueraDeJuego)) {
    peaton->Para();
    if (escala()) peaton->Escalas().SeSuelta();
  }
  elector.PonObjetivoActual(nullptr);
  elector.activo = id != Id::Script;
  dueno->estado = elector.activo ? dueno->estado & ~Bicho::kEnScript : dueno->estado | Bicho::kEnScript;
  controladoPorJugador = controladoPorJugador || id == Id::Obedecer;
  invisible = invisible && id == Id::Script;
  dueno->QuitaCacheAnimacion();
  AvisaMotor(true);

  idActividad = id;
  AplicarTipo();
  actividad = ActividadAliado::Crea(id, *this);
  actividad->encargo = encargo;
  actividad->Empieza();
}

void ComporAliadoScript::Continuar() {
  reanudar = reanudar && !controladoPorJugador && script.EnMarcha();
  Empezar(reanudar ? Id::Script : Id::Guardia);
}

// --- Services ---

Postura ComporAliadoScript::GetAgachado() const {
  const Postura postura = dueno->estadoLogico.Actual();
  return postura == Postura::Tumbado || postura == Postura::Agachado ? Postura::Agachado : Postura::Normal;
}

Marcha ComporAliadoScript::MarchaDe(bool corre, Postura postura, bool despacio) const {
  corre = corre && postura == Postura::Normal;
  const auto [movilidad, flags] = CaminanteDe(Andarin::Aliado, dueno->estadoFisico);
  const float velocidad = dueno->GetVelocidadPrefijada(corre ? TipoVelocidad::Correr : TipoVelocidad::Andar);
  PeticionCamino camino{movilidad, flags, velocidad * (despacio ? 0.5f : 1), corre};
  if (Hace(Id::Script)) camino.flags |= FL_USA_ESCALAS | FL_USA_PUERTAS_INTERIORES;
  // What anybody can open he opens on the way that the player sends him.
  if (controladoPorJugador && BuscaAccion(VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR))
    camino.flags |= FL_USA_PUERTAS_INTERIORES_ABIERTAS_A_TODOS;
  return {camino, postura};
}

ActorScript ComporAliadoScript::Actor() {
  const auto marcha = [this](const ScriptEnCurso::Movimiento& m) {
    return MarchaDe(m.corriendo, m.postura.value_or(dueno->estadoLogico.Actual()), m.despacio);
  };
  return {*dueno, movimiento, animacion, marcha, &vigilador, armado ? &disparador : nullptr, &azar};
}

void ComporAliadoScript::ElegirArma(const Bicho& objetivo) {
  using enum TipoArma;
  constexpr std::array kPreferidas{AliadoScriptFusil, AliadoScriptPistola, AlemanFusil,  AlemanPistola,
                                   AlemanZ,           AliadoGranada,       AlemanGranada};
  const bool vehiculo = objetivo.tipo == TipoBicho::VEHICULO;
  if (vehiculo || (tipoChusma.Vacio() && (dueno->cautiverio & Bicho::kMalherido))) {
    if (const TipoArma pedida = vehiculo ? AliadoBazooka : AliadoScriptPistola; disparador.TieneArma(pedida))
      disparador.SeleccionarArma(pedida);
  } else if (tipoChusma.Vacio() && std::ranges::count(kPreferidas, disparador.GetTipoArma()) == 0) {
    const auto arma =
        std::ranges::find_if(kPreferidas, [this](TipoArma a) { return disparador.TieneArma(a); });
    if (arma != kPreferidas.end()) disparador.SeleccionarArma(*arma);
  }
  disparador.SeleccionarArmaDisponible();
}

void ComporAliadoScript::PararAnimacion() {
  if (!(dueno->estado & Bicho::kFueraDeJuego)) animacion.Parar();
}

void ComporAliadoScript::AvisaMotor(bool cedeElPaso) const {
  if (dueno->motor) dueno->motor->PonAviso(cedeElPaso);
}
