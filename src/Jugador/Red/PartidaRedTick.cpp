// The tick of a network game: when it may run, what it does, and what it sends.
#include <bit>
#include <utility>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Configuracion.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Red/PantallaBriefingRed.h"
#include "Jugador/Red/PartidaRed.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EventosMision.h"
#include "Mundo/Trucos.h"

using enum TipoMensajeRed;

namespace {

// By PartidaRed::Peticion.
constexpr std::array kPeticiones = {SALVAR_PARTIDA,  CARGAR_PARTIDA, RESTART_MISION,
                                    SWITCH_CHEAT,    SET_CHEAT,      SALIR_DE_BRIEFING,
                                    ABANDONAR_JUEGO, PAUSAR_JUEGO,   FIN_WAVE};
static_assert(kPeticiones.size() == PartidaRed::kFinWave + 1);

constexpr int64_t kMsAviso = 5000, kMsAvisoTrasCarga = 100, kMsEsperaLarga = 30000, kMsParada = 1000,
                  kMsALaVez = 1000;

// Null unless it is the current screen.
PantallaBriefingRed* Briefing() {
  return dynamic_cast<PantallaBriefingRed*>(gestorAplicacion->GetPantallaActual());
}

// The player can still look around. A briefing's cameras go by ticks.
void SinAvanzar() {
  if (!Briefing()) partida->Actualiza(false);
}

int64_t MsDesde(int64_t instante) {
  return (plataforma::Cuenta() - instante) / (plataforma::kFrecuencia / 1000);
}

}  // namespace

void PartidaRed::TickLockstep() {
  switch (estadoJuego) {
    case EstadoJuego::NORMAL: return TickNormal();
    case EstadoJuego::ESPERANDO_REANUDAR_DESPUES_DE_PARTIDA_CARGADA:
    case EstadoJuego::ESPERANDO_REANUDAR_DESPUES_DE_RESTART_MISION: MideEspera(); return SinAvanzar();
    case EstadoJuego::ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO:
      MideEspera();
      if (espera.larga) TerminaJuego(Despedida());
      break;
    case EstadoJuego::MISION_FRACASADA: {
      const auto peticiones = std::exchange(tramo.peticiones, {});
      if (!peticiones[kRestart] && !peticiones[kCargar]) break;
      Sesion().EnviaAlServidor(peticiones[kRestart] ? MensajeRed(RESTART_MISION_FRACASADA)
                                                    : MensajeRed(CARGAR_PARTIDA).PonTick(kSinTick));
      espera.aviso = true;
      espera.larga = false;
      break;
    }
    case EstadoJuego::JUEGO_PAUSADO:
      // Whoever pauses just after another player means the same, and doesn't end it.
      if (tramo.peticiones.count() == 1 && tramo.quienPausa != sala->IndiceJugador(Sesion().IdLocal()) &&
          MsDesde(tramo.instantePausa) < kMsALaVez)
        tramo.peticiones.reset(kPausar);
      if (tramo.peticiones[kPausar] || tramo.guardaAntes)  // only a tick can save it
        Sesion().EnviaAlServidor(MensajeRed(DESPAUSAR_JUEGO).PonTick(TicksEjecutados()));
      tramo.peticiones.reset(kPausar);
      return SinAvanzar();
  }
}

void PartidaRed::TickNormal() {
  const bool completa = anillo.Actual().Completa();
  if (completa) {
    if (std::exchange(espera.aviso, false)) espera.cuentaActividad = 0;
    espera.larga = false;
    espera.cuentaLarga = 0;
  }
  if (!completa || !gestorAplicacion->PuedeAvanzar()) {
    if (!completa) MideEspera();
    return SinAvanzar();
  }
  // What follows a load or the like was meant for the game before it.
  for (const MensajeRed& m : std::exchange(anillo.Actual().mensajes, {}))
    if (enJuego && (estadoJuego == EstadoJuego::NORMAL || estadoJuego == EstadoJuego::JUEGO_PAUSADO))
      EjecutaMensaje(m);
  if (!enJuego || estadoJuego != EstadoJuego::NORMAL) return;

  const uint32_t etiqueta = TicksEjecutados() + sala->GetAjustes().ticksColchon;
  EntregaOrdenes();
  anillo.AvanzaTick();
  tramo.enTick = true;
  PantallaBriefingRed* const briefing = Briefing();
  if (briefing) briefing->ActualizaGuion();
  partida->Actualiza(!briefing || briefing->CorreJuego());
  tramo.enTick = false;
  EnviaControlTick(etiqueta);
  EnviaOrdenesTick(etiqueta);
  MarcaTick();
  if (tramo.esperandoSincro) MideEspera();
  if (const auto nombre = std::exchange(tramo.briefing, {})) {
    gestorAplicacion->ordenPendiente = {};
    gestorAplicacion->MuestraBriefing(*nombre);
  }
}

// Nobody commands another player's people. Those who aren't of the squad belong to all, or to a side.
void PartidaRed::EntregaOrdenes() {
  for (size_t i = 0; const JugadorPartida& jugador : sala->Jugadores()) {
    const MensajeRed& m = *anillo.Actual().ordenes[i++];
    partida->ordenes.Ejecuta(m.Resto(), m.Get(campo::kNumOrdenes), [&](const Bicho& actor) {
      return sala->EsVersus()
                 ? static_cast<int32_t>(actor.GetBandoInicial()) == jugador.datos
                 : controlPersonajes->PuedeControlar(static_cast<int32_t>(jugador.id), actor.token);
    });
  }
}

void PartidaRed::EjecutaMensaje(const MensajeRed& m) {
  const auto acabaSincro = [this] {
    tramo.marcasFinWave.reset();
    tramo.esperandoSincro = false;
  };
  switch (m.Tipo()) {
    case SET_DATOS_CHEATS:
      trucos.invisible = m.Get(campo::kInvisible);
      trucos.sinChequeoDistancia = m.Get(campo::kSinDistancia);
      break;
    case SWITCH_CHEAT:
    case SET_CHEAT: return EjecutaTruco(m);
    case SALVAR_PARTIDA: return Salva();
    case CARGAR_PARTIDA:
    case RESTART_MISION: return Recomienza(m);
    case SALIR_DE_BRIEFING:
      if (Briefing()) Briefing()->Termina();
      return acabaSincro();
    case ABANDONAR_JUEGO:
      tramo.seVa = m.QuienPide();
      estadoJuego = EstadoJuego::ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO;
      break;
    case PAUSAR_JUEGO:
      // A briefing takes no key that would end it.
      if (anillo.Actual().reanudada || Briefing()) break;
      estadoJuego = EstadoJuego::JUEGO_PAUSADO;
      tramo.quienPausa = m.QuienPide();
      tramo.instantePausa = plataforma::Cuenta();
      break;
    case FIN_WAVE:
      if (!Briefing() || !sala->BuscaJugador(m.Jugador())) break;
      if (!Todos(tramo.marcasFinWave.set(sala->IndiceJugador(m.Jugador())))) break;
      Briefing()->Continuar();
      return acabaSincro();
    default: break;
  }
}

void PartidaRed::EjecutaTruco(const MensajeRed& m) {
  const uint32_t truco = m.Get(campo::kTruco);
  if (m.Tipo() == SWITCH_CHEAT) {
    if (truco == kInvisible) trucos.invisible ^= true;
    if (truco == kSinChequeoDistancia) trucos.sinChequeoDistancia ^= true;
  } else {
    if (truco == kLanzaEvento) LanzaEvento(EventoMision{m.Get(campo::kValorTruco)});
    if (truco == kCompletaObjetivos) mundo->Reglas().chichinabos.MarcaTodos(mundo->Reglas().flags);
  }
}

void PartidaRed::RecomienzaTrasFracaso(const MensajeRed& m) {
  if (estadoJuego != EstadoJuego::MISION_FRACASADA) return;
  espera.aviso = false;
  Recomienza(m);
}

// Whoever does it takes the others with him, so they are told.
void PartidaRed::Recomienza(const MensajeRed& m) {
  const bool guardada = m.Tipo() == CARGAR_PARTIDA;
  if (!CambiaMision(guardada)) return;
  CuentaQuienRecomienza(m, true);
  Sesion().EnviaAlServidor(MensajeRed(guardada ? PARTIDA_CARGADA : MISION_RESTARTEADA));
  estadoJuego = guardada ? EstadoJuego::ESPERANDO_REANUDAR_DESPUES_DE_PARTIDA_CARGADA
                         : EstadoJuego::ESPERANDO_REANUDAR_DESPUES_DE_RESTART_MISION;
}

void PartidaRed::CuentaQuienRecomienza(const MensajeRed& m, bool hecho) const {
  const bool guardada = m.Tipo() == CARGAR_PARTIDA;
  const bool esMia = sala->IndiceJugador(Sesion().IdLocal()) == m.QuienPide();
  const std::string sePregunta = Traduce("RPED", "The other side is asked whether it agrees.");
  const auto pregunta = [&](size_t jugador) {
    return NombreDe(jugador) + " " +
           (guardada ? Traduce("RQCA", "wants to load the saved game.")
                     : Traduce("RQRE", "wants to begin the mission again.")) +
           " " + Traduce("RACU", "Choose it too, if you agree.");
  };
  if (!hecho) return gestorAplicacion->Avisa(esMia ? sePregunta : pregunta(m.QuienPide()));
  gestorAplicacion->RetiraAviso(sePregunta);
  for (size_t i = 0; i < sala->Jugadores().size(); ++i) gestorAplicacion->RetiraAviso(pregunta(i));
  if (!esMia)
    gestorAplicacion->Avisa(NombreDe(m.QuienPide()) + " " +
                            (guardada ? Traduce("RCAR", "has loaded the game.")
                                      : Traduce("RREI", "has begun the mission again.")));
}

void PartidaRed::EnviaControlTick(uint32_t etiqueta) {
  if (tramo.peticiones.any()) {
    const auto primera = static_cast<size_t>(std::countr_zero(tramo.peticiones.to_ulong()));
    // A leave is asked for again and again: a load may swallow it.
    if (primera != kAbandonar) tramo.peticiones.reset(primera);
    MensajeRed m(kPeticiones[primera]);
    if (primera == kSwitchCheat || primera == kSetCheat) m.Pon(campo::kTruco, tramo.truco);
    if (primera == kSetCheat) m.Pon(campo::kValorTruco, tramo.valorTruco);
    if (primera == kFinWave) m.PonJugador(Sesion().IdLocal());
    if (primera == kCargar && !sala->quickSaveComun)
      Avisa("NQLO", kFramesSinCarga);
    else
      Sesion().EnviaAlServidor(m.PonTick(etiqueta));
  }
  if (!configuracion->usarComprobacionCrc) return;
  const SumaXor8 suma = ChecksumMundo();
  Sesion().EnviaAlServidor(
      MensajeRed(SEND_CRC).PonTick(etiqueta).Pon(campo::kSumaA, suma.suma0).Pon(campo::kSumaB, suma.suma1));
}

void PartidaRed::EnviaOrdenesTick(uint32_t etiqueta) {
  const DespachadorOrdenes::Lote lote = partida->ordenes.VaciaCola();
  Sesion().EnviaAlServidor(MensajeRed(ORDENES_USUARIO, lote.bytes)
                               .PonTick(etiqueta)
                               .PonJugador(Sesion().IdLocal())
                               .Pon(campo::kNumOrdenes, lote.ordenes));
}

SumaXor8 PartidaRed::ChecksumMundo() {
  struct Registro {
    Vector3 punto;
    Angulo angulo;
  };
  SumaXor8 suma;
  for (const Bicho* bicho : mundo->Bichos())
    if (!(bicho->estado & Bicho::kRetirado))
      suma.Anade(std::bit_cast<std::array<uint8_t, 16>>(Registro{bicho->GetPosicion(), bicho->GetAngulo()}));
  return suma;
}

void PartidaRed::MarcaTick() {
  const int64_t ahora = plataforma::Cuenta();
  espera.duracionTick = ahora - espera.instanteUltimoTick;
  if (!tramo.esperandoSincro) espera.instanteUltimoTick = ahora;
  espera.instanteActividad = ahora;
  if (espera.cuentaActividad > 0) --espera.cuentaActividad;
}

// Somebody reads a page, loads, or is lost. Whoever leaves gives them longer if they may have to save first.
bool PartidaRed::EstaParada() const {
  const bool guardan =
      tramo.guardaAntes || estadoJuego == EstadoJuego::ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO;
  return MsDesde(espera.instanteActividad) > (guardan ? kMsAviso : kMsParada);
}

// A save needs a tick of all. Whether that will come isn't known in a pause, nor behind a page of one's own.
std::string PartidaRed::PorQueNoGuarda() const {
  if (!espera.aviso || MsDesde(espera.instanteActividad) <= kMsAviso) return {};
  return ConLoQueQueda(Traduce("NOGU", "Nothing can be saved while a player doesn't answer."));
}

void PartidaRed::MideEspera() {
  const int64_t ms = MsDesde(espera.instanteUltimoTick);
  if (ms > (espera.cuentaActividad > 0 ? kMsAvisoTrasCarga : kMsAviso)) espera.aviso = true;
  espera.larga = ms > kMsEsperaLarga && MsDesde(espera.instanteActividad) > kMsEsperaLarga;
  if (!espera.larga) espera.cuentaLarga = 0;
}
