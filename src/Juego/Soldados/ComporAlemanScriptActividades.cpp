// An enemy soldier's tick, how he goes from one activity to the next, and what they all make him do.
#include <utility>

#include "Juego/Animador.h"
#include "Juego/Bicho.h"
#include "Juego/GestorAplicacion.h"
#include "Juego/Habitaculos/UsaHabitaculo.h"
#include "Juego/Motor.h"
#include "Juego/Ruidos/Ruidos.h"
#include "Juego/Sector.h"
#include "Juego/Soldados/ComporAlemanScript.h"
#include "Juego/Soldados/GuionSoldado.h"

void ComporAlemanScript::Actualizar() {
  if (!actividad) Empezar(IdActividad::Guardia);
  // A timed claim ends here: one made for 25 ticks is let go on the 25th pass through this line.
  if (ticksReserva > 0 && --ticksReserva == 0) ReservarObjeto(nullptr);
  if (invasion.ticksArrastrarse > 0) --invasion.ticksArrastrarse;
  // The senses go ahead of the activity because its own update takes the stimuli they hold.
  sentidos.Actualizar();
  actividad->Actualiza();

  muerte.Actualizar();
  disparador.Actualizar();
  animacion.Actualizar();
  vigilador.Actualizar();
  movimiento.Actualizar();
  ActualizarIcono();
  if (dueno->vista) dueno->vista->enAlerta = Alertado();
  // Only now may the activities that ended during this tick be destroyed. One often ends itself by
  // calling Empezar from within its own update, and its code must still return through a living
  // object.
  terminadas.clear();
}

// --- From one activity to the next ---

void ComporAlemanScript::SalirDeModo() {
  if (!actividad) return;
  actividad->Termina();
  terminadas.push_back(std::move(actividad));
  dueno->marcas &= ~kMarcaApuntando;
  dueno->QuitaCacheAnimacion();
  sentidos.enCombate = false;
  for (Atencion cual : {Atencion::Dispara, Atencion::DaElAlto, Atencion::Persigue})
    MarcarAtencion(cual, nullptr);
  // Only a claim without a time limit ends with the activity. A timed one outlives the change,
  // which SeNiega relies on when it claims a thing and then starts a shrug.
  if (ticksReserva == kSinLimite) ReservarObjeto(nullptr);
  PararAnimacion();
  QuitaIcono();
}

// The activity asked for is not always the one that starts: the script may replace it, and a drawn
// weapon may have to be put away first. The target may be a reference into the activity that is
// ending. It stays readable when copied below because SalirDeModo keeps that activity in
// terminadas instead of destroying it.
void ComporAlemanScript::Empezar(IdActividad id, const Blanco& blanco) {
  // For any routine he gets up from his seat; if that was his post, he keeps it on foot from then on.
  if (id < IdActividad::Muerto && dueno->GetTransporte() && dueno->usaHabitaculo) {
    // Compared before he gets out, since afterwards his place is no longer the seat's.
    const bool suPuesto = !puesto.lugar.sector || MismaPosicionAprox(puesto.lugar, dueno->GetLugar());
    if (dueno->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::Andando, false) && suPuesto)
      puesto.lugar = dueno->GetLugar();
  }
  id = guion->AntesDe(id);
  // The wish and its target are parked while he holsters, and ArrancarPendiente takes them up
  // again.
  if (!BuscaActividad(id)->conArma && disparador.EstaDesenfundada()) {
    idPendiente = id;
    blancoPendiente = blanco;
    id = IdActividad::Enfundar;
  }
  const FilaActividad& fila = *BuscaActividad(id);
  SalirDeModo();
  actividad = fila.crea(*this);
  actividad->blanco = blanco;
  actividad->anterior = std::exchange(idActividad, id);
  if (id < IdActividad::Muerto) ultimaRutina = id;
  dueno->mascaraInterfaz = fila.accionesAdmitidas;
  actividad->Empieza();
}

void ComporAlemanScript::ArrancarPendiente() {
  // Both parked values are cleared before Empezar runs, so that it can park new ones if it has to
  // divert again.
  const IdActividad id = std::exchange(idPendiente, IdActividad::Ninguna);
  Empezar(id == IdActividad::Ninguna ? IdActividad::Guardia : id, std::exchange(blancoPendiente, {}));
}

void ComporAlemanScript::FinDeRutina() {
  vigilador.Reposo();
  Empezar(invasion.invasor ? IdActividad::Invadir : IdActividad::Guardia);
}

void ComporAlemanScript::Aturdir(int32_t ticks) {
  // Goes in as a message so that a stun from his own side takes the same path as any other: it
  // starts Aturdido, which then receives the ticks.
  ProcesarMensaje(CodigoMensaje::ATONTAR, static_cast<uint32_t>(ticks));
}

// --- Questions ---

bool ComporAlemanScript::PuedeDejarSuSitio() const {
  return sentidos.puedeMoverse && guion->DejaSalirDelSitio();
}

bool ComporAlemanScript::EsObjetivoValido(const Blanco& blanco) const {
  return blanco.bicho && !(gestorAplicacion && gestorAplicacion->invisible) &&
         vigilador.VeObjetivo(blanco.Referencia());
}

bool ComporAlemanScript::PuedeCogerObjeto(const Bicho* objeto) const {
  return objeto && !objeto->GetPortador() && !objeto->porEliminar && dueno->CabeObjeto(*objeto);
}

// --- What shows ---

void ComporAlemanScript::LanzarAnimacion(IdAnimacion id, bool sinHerida) {
  animando = true;
  animacion.Lanzar(id);
  muerte.sinAnimacionHerido = sinHerida;
}

void ComporAlemanScript::PararAnimacion() {
  if (!std::exchange(animando, false)) return;
  muerte.sinAnimacionHerido = false;
  // A soldier already out of play keeps his animation, so that going over to Muerto doesn't cut it
  // short.
  if (!(dueno->estado & Bicho::kFueraDeJuego)) animacion.Parar();
}

void ComporAlemanScript::PonIcono(IconoExpresion icono, int32_t ticks) {
  ticksIcono = ticks;
  if (dueno->animador) dueno->animador->PonIconoExpresion(icono);
}

void ComporAlemanScript::PonCuentaAtras(int32_t quedan, int32_t de) {
  constexpr int64_t kCifras = 20;
  // Scales what is left to 0 to 20: 30 ticks out of 120 give 30 * 20 / 120 = 5. The product is
  // taken in 64 bits so that a long count can't overflow.
  PonIcono(static_cast<IconoExpresion>(de > 0 ? std::clamp(quedan * kCifras / de, int64_t{0}, kCifras) : 0));
}

void ComporAlemanScript::ActualizarIcono() {
  // An icon set for 15 ticks counts down to 0 in fifteen calls and goes on the sixteenth. A
  // negative count never runs down.
  if (ticksIcono >= 0 && ticksIcono-- == 0) QuitaIcono();
}

void ComporAlemanScript::AvisaMotor(bool cedeElPaso) const {
  if (dueno->motor) dueno->motor->PonAviso(cedeElPaso);
}

void ComporAlemanScript::PonConoEspecial(bool especial) {
  // conoEspecial holds whichever values are not in use, and the swaps below trade them with the
  // profile. Asking twice for the same state must do nothing, or the second swap would undo the
  // first.
  if (std::exchange(conoEspecial.puesto, especial) == especial) return;
  PerfilCono perfil = vigilador.GetPerfilCono();
  std::swap(perfil.amplitudNormal, conoEspecial.amplitud);
  std::swap(perfil.maxBarrido, conoEspecial.barrido);
  std::swap(perfil.alcanceNormal, conoEspecial.alcance);
  vigilador.SetPerfilCono(perfil);
  vigilador.PonConoNormal();
}

// --- Claims ---

void ComporAlemanScript::MarcarAtencion(Atencion cual, Bicho* otro) {
  const auto i = static_cast<size_t>(cual);
  CambiaAtencion(atendidos[i], i, otro);
}

void ComporAlemanScript::ReservarObjeto(Bicho* cosa, int32_t ticks) {
  // The old mark goes before the new one is set, so claiming the same thing again leaves it
  // marked.
  if (reservado) reservado->marcas &= ~kMarcaReservado;
  reservado = cosa;
  ticksReserva = cosa ? ticks : kSinLimite;
  if (cosa) cosa->marcas |= kMarcaReservado;
}
