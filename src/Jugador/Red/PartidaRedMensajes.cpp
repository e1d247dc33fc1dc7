// What a network game does with the messages that come, and what its host does besides.
#include <algorithm>
#include <cstdio>
#include <utility>

#include "Base/Plataforma/Reloj.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/SistemaFicheros.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Red/PartidaRed.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Ordenes/OrdenEnRed.h"

using enum TipoMensajeRed;

namespace {

constexpr int kFramesSinConexion = 100, kFramesVersiones = 75, kEscapesParaSalir = 5;
constexpr uint32_t kTicksEntreGuardados = 25;  // each costs all machines a moment
constexpr uint32_t kTicksDeseo = 60 * 25;      // for so long a side of a duel may agree

// Different for each save. The players read it up to the minute.
std::string IdQuickSave(const std::string& jugador, uint32_t tick) {
  const plataforma::Fecha f = plataforma::FechaLocal();
  char cuando[96];
  std::snprintf(cuando, sizeof cuando, ", %d-%02d-%02d %02d:%02d:%02d %u", f.ano, f.mes, f.dia, f.hora,
                f.minuto, f.segundo, tick);
  return jugador + cuando;
}

// The developer's key that moves somebody gives an order like any other.
bool Teletransporta(const MensajeRed& m) {
  FlujoLectura flujo({m.Resto().begin(), m.Resto().end()});
  for (uint32_t n = m.Get(campo::kNumOrdenes); n > 0 && !flujo.Fallo(); --n) {
    Bicho* actor = nullptr;
    Orden orden;
    SerializaEnRed(flujo, actor, orden);
    if (orden.verbo == VerboOrden::TELETRANSPORTATE_A_PUNTO) return true;
  }
  return false;
}

}  // namespace

void PartidaRed::Actualiza() {
  const auto sigue = [this] { return enJuego && !Sesion().Perdida(); };
  if (enJuego) ProcesaRecepcion();
  if (sigue()) ActualizaServidor();
  if (sigue()) SeDespide();
  if (sigue() && !EnPaginaQueEspera()) TickLockstep();
}

// Only when the last save is on this disk, or has failed there: the others have to hear of that before.
void PartidaRed::SeDespide() {
  if (estadoJuego != EstadoJuego::ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO || tramo.despedido) return;
  if (sistemaFicheros->SeEscribe(NombreQuickSave())) return;
  Sesion().EnviaAlServidor(MensajeRed(JUEGO_ABANDONADO));
  tramo.despedido = true;
}

// The pages of a setback and of a win hold this machine, and so the others, until their player has read them.
bool PartidaRed::EnPaginaQueEspera() const {
  return gestorAplicacion->GetTipoPantalla() == TipoPantalla::Resultado &&
         estadoJuego != EstadoJuego::MISION_FRACASADA && !tramo.seVaConOtro;
}

void PartidaRed::ProcesaRecepcion() {
  Sesion().Recibe();
  // Also what came just before the line was lost: that may be the word that all have won, why none can, or
  // that the last save has failed.
  while (enJuego) {
    auto m = Sesion().Saca();
    if (!m) break;
    const bool final = m->Tipo() == MISION_TERMINADA || m->Tipo() == SEND_ID_QUICKSAVE ||
                       (m->Tipo() == SEND_CRC && m->Get(campo::kDeDatos));
    if (!Sesion().Perdida() || final) RecibeMensaje(std::move(*m));
  }
  if (!enJuego) return;
  const bool seVa = tramo.peticiones[kAbandonar];
  // No tick brings his leave when it is won, when nobody answers, or in a pause, unless that ends to save.
  const bool yaSeVa = seVa && (tramo.victoria || EstaParada() || (EnPausa() && !tramo.guardaAntes));
  if (Sesion().Perdida() && EnPaginaQueEspera()) {
    if (!std::exchange(espera.perdidaContada, true)) gestorAplicacion->Avisa(MotivoFin());
  } else if (Sesion().Perdida()) {
    if (seVa || estadoJuego == EstadoJuego::ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO ||
        ++espera.cuentaSesionPerdida >= kFramesSinConexion)
      TerminaJuego(Despedida());
  } else if (yaSeVa) {
    TerminaJuego(Despedida());
  } else if (!seVa && espera.larga && espera.cuentaLarga >= kEscapesParaSalir) {
    TerminaJuego();
  }
}

void PartidaRed::RecibeMensaje(MensajeRed m) {
  const size_t emisor = sala->IndiceJugador(m.emisor);
  if (emisor == sala->Jugadores().size() || sala->RecibeComun(m)) return;
  switch (m.Tipo()) {
    case REANUDAR_DESPUES_DE_PARTIDA_CARGADA:
    case REANUDAR_DESPUES_DE_RESTART_MISION: return Reanuda();
    case SET_DATOS_CHEATS: anillo.Guarda(m); return;
    case SEND_ID_QUICKSAVE:
      if (m.Texto(1).empty()) return OlvidaQuickSave(m);
      if (m.emisor != plataforma::kAnfitrion) return;
      textoIdQuickSave = m.Texto(0);
      textoMisionQuickSave = m.Texto(1);
      return;
    default: break;
  }
  if (!m.Relevado()) return Sesion().EsHost() ? RecibeComoServidor(std::move(m), emisor) : void();
  if (m.EsDeseo()) return RecibeDeseo(m);
  switch (m.Tipo()) {
    case SET_DATOS_JUGADOR: break;
    case ORDENES_USUARIO: anillo.GuardaOrdenes(m, sala->IndiceJugador(m.Jugador())); break;
    case SEND_CRC:
      if (m.Get(campo::kDeDatos))
        AvisaOtrosDatos();
      else if (!anillo.Coincide(m) && !std::exchange(desincronizado, true) && !tramo.otrosDatos)
        gestorAplicacion->AvisaDeMision(tablaCadenas->GetTextoO(
            "DESI", "The players' games have parted. Load, or begin again: then all play the same one."));
      break;
    case DESPAUSAR_JUEGO:
      // By its tick, since a machine that lags hears of the pause's end before it gets to its beginning.
      // Whatever else is meant for the ticks of the buffer was asked before this, and is over as well.
      for (uint32_t i = 0; i < sala->GetAjustes().ticksColchon; ++i)
        if (CasillaTick* const casilla = anillo.Casilla(m.Tick() + i)) casilla->reanudada = true;
      if (EnPausa() && anillo.Actual().reanudada) {
        estadoJuego = EstadoJuego::NORMAL;
        espera.instanteUltimoTick = espera.instanteActividad = plataforma::Cuenta();
      }
      break;
    case RESTART_MISION_FRACASADA: return RecomienzaTrasFracaso(m);
    case CARGAR_PARTIDA:
    case RESTART_MISION:
      if (m.Tick() == kSinTick) return RecomienzaTrasFracaso(m);
      tramo.seVaConOtro = true;
      anillo.Guarda(m);
      break;
    case REFRESCAR:
      espera.instanteActividad = plataforma::Cuenta();
      espera.larga = false;
      espera.cuentaLarga = 0;
      break;
    case MISION_TERMINADA:
      if (tramo.victoria && gestorAplicacion->GetTipoPantalla() != TipoPantalla::Resultado)
        gestorAplicacion->MuestraResultado(*tramo.victoria);
      break;
    default: anillo.Guarda(m);
  }
}

// It couldn't be written on one machine, so all go back to the one before. That may be told before this one
// gets to writing it.
void PartidaRed::OlvidaQuickSave(const MensajeRed& m) {
  if (Sesion().EsHost()) {
    if (m.Texto(0) != textoIdQuickSave && m.Texto(0) != idGuardada) return;
    if (m.Texto(0) == idQuickSaveFallida) return;  // told once
    Sesion().EnviaSoloATodos(m);
  }
  idQuickSaveFallida = m.Texto(0);
  if (idGuardada == idQuickSaveFallida) VuelveALaDeAntes();
  const std::string queda =
      sala->quickSaveComun
          ? tablaCadenas->GetTextoO("GRAN", "Not everybody could save: the game saved before stays.")
          : tablaCadenas->GetTextoPorClave("NQLO");
  gestorAplicacion->RetiraAviso(TextoGuardado(true));
  if (tramo.peticiones[kAbandonar]) gestorAplicacion->avisoMenu = queda;
  tramo.guardadaYa = false;
  if (sala->quickSaveComun)
    gestorAplicacion->AvisaDeMision(queda);
  else
    Avisa("NQLO", kFramesSinCarga);
}

// --- The host. He counts players, not messages: nobody can answer for another. ---

void PartidaRed::RecibeComoServidor(MensajeRed m, size_t jugador) {
  Servidor& s = servidor;
  switch (m.Tipo()) {
    case PARTIDA_CARGADA:
    case MISION_RESTARTEADA:
    case JUEGO_ABANDONADO: s.respuestas.set(jugador); break;
    case MISION_FRACASADA: s.fracasadas.set(jugador); break;  // also before he gets there himself
    case RESTART_MISION_FRACASADA:
      if (s.fracasadas[jugador]) s.trasFracaso = m.RelevaDe(jugador);
      break;
    case MISION_TERMINADA:
      if (!s.terminadas[jugador] && Todos(s.terminadas.set(jugador))) Sesion().EnviaATodos(m.Releva());
      break;
    case REFRESCAR: {
      const auto contadores = std::span(s.contadoresRefresco).first(sala->Jugadores().size());
      ++contadores[jugador];
      if (std::ranges::count(contadores, 0u) > 0) break;
      for (uint32_t& contador : contadores) --contador;
      Sesion().EnviaATodos(m.Releva());
      break;
    }
    case DESPAUSAR_JUEGO:
      if (anillo.Casilla(m.Tick()) && std::exchange(s.siguienteReanuda[jugador], m.Tick() + 1) <= m.Tick())
        Sesion().EnviaATodos(m.Releva());
      break;
    case ORDENES_USUARIO:
      if (m.Tick() != s.siguienteOrden[jugador] || !anillo.Casilla(m.Tick())) break;
      ++s.siguienteOrden[jugador];
      if (!gestorAplicacion->teclasDesarrollo && Teletransporta(m))
        m = MensajeRed(ORDENES_USUARIO).PonTick(m.Tick()).PonJugador(m.Jugador());
      Sesion().EnviaATodos(m.Releva());
      break;
    case CARGAR_PARTIDA:
    case RESTART_MISION:
      if (m.Tick() != kSinTick) return RelevaPeticion(std::move(m), jugador);
      if (!s.fracasadas[jugador]) return RelevaDeseo(std::move(m), jugador);
      if (sala->quickSaveComun) s.trasFracaso = m.RelevaDe(jugador);
      break;
    case SWITCH_CHEAT:
    case SET_CHEAT:  // unless the developer's keys work here too, a stranger could win a duel with his
      if (gestorAplicacion->teclasDesarrollo) RelevaPeticion(std::move(m), jugador);
      break;
    case SEND_CRC:
      if (m.Get(campo::kDeDatos)) return ComparaVersion(m);
      [[fallthrough]];
    case SALVAR_PARTIDA:
    case SALIR_DE_BRIEFING:
    case ABANDONAR_JUEGO:
    case PAUSAR_JUEGO:
    case FIN_WAVE: return RelevaPeticion(std::move(m), jugador);
    default: break;
  }
}

// Only for the tick whose orders its sender still owes: no machine can have run that one yet.
void PartidaRed::RelevaPeticion(MensajeRed m, size_t jugador) {
  Servidor& s = servidor;
  if (m.Tick() != s.siguienteOrden[jugador] || !anillo.Casilla(m.Tick())) return;
  if (std::exchange((m.Tipo() == SEND_CRC ? s.siguienteSuma : s.siguientePeticion)[jugador], m.Tick() + 1) >
      m.Tick())
    return;
  if (EstanDeAcuerdo(m.Tipo(), jugador)) Concede(std::move(m), jugador);
}

void PartidaRed::Concede(MensajeRed m, size_t jugador) {
  Servidor& s = servidor;
  // With other data a load would play on, and a save take the place of a good one.
  const bool soloSalir = s.estado == EstadoServidor::VERSIONES_DISTINTAS;
  if (soloSalir ? m.Tipo() != ABANDONAR_JUEGO : s.estado != EstadoServidor::NORMAL) return;
  const auto cuenta = [&s](EstadoServidor estado) {
    s.estado = estado;
    s.respuestas.reset();
  };
  switch (m.Tipo()) {
    case SALVAR_PARTIDA:
      if (m.Tick() < s.siguienteGuardado) return;
      s.siguienteGuardado = m.Tick() + kTicksEntreGuardados;
      Sesion().EnviaATodos(MensajeRed::ConTextos(
          SEND_ID_QUICKSAVE, {IdQuickSave(NombreDe(jugador), m.Tick()), sala->Mision()->mision.nombre}));
      break;
    case CARGAR_PARTIDA:
      if (!sala->quickSaveComun) return;
      cuenta(EstadoServidor::ESPERANDO_MENSAJES_PARTIDAS_CARGADAS);
      break;
    case RESTART_MISION: cuenta(EstadoServidor::ESPERANDO_MENSAJES_MISION_RESTARTEADA); break;
    case ABANDONAR_JUEGO: cuenta(EstadoServidor::ESPERANDO_MENSAJES_JUEGO_ABANDONADO); break;
    default: break;
  }
  Sesion().EnviaATodos(m.RelevaDe(jugador));
}

// What one side of a duel has won the other can't undo alone: both have to ask for the same. What was asked
// for before the end no longer counts after it.
bool PartidaRed::EstanDeAcuerdo(TipoMensajeRed tipo, size_t jugador) {
  if (!sala->EsVersus() || (tipo != CARGAR_PARTIDA && tipo != RESTART_MISION)) return true;
  const auto bando = static_cast<size_t>(sala->Jugadores()[jugador].datos != 0);
  const bool decidido = mundo->Reglas().finMision.NoValeGuardar();
  servidor.deseos.at(bando) = {tipo, TicksEjecutados(), decidido};
  const auto& otro = servidor.deseos.at(1 - bando);
  return otro && otro->tipo == tipo && otro->decidido == decidido &&
         TicksEjecutados() < otro->tick + kTicksDeseo;
}

// Behind the pages of a duel no tick brings what both sides have agreed on, so this leads to one: the first
// for which somebody still owes his orders, since all machines get to that. Until then each may think again.
void PartidaRed::RelevaDeseo(MensajeRed m, size_t jugador) {
  Servidor& s = servidor;
  if (sala->EsVersus() && EstanDeAcuerdo(m.Tipo(), jugador))
    return Concede(
        m.PonTick(*std::ranges::min_element(std::span(s.siguienteOrden).first(sala->Jugadores().size()))),
        jugador);
  if (!sala->EsVersus() &&
      std::exchange(s.siguienteDeseo[jugador], TicksEjecutados() + 1) > TicksEjecutados())
    return;
  Sesion().EnviaATodos(m.RelevaDe(jugador, true));
}

// Whoever looks at a page goes with the others, but in a duel he is asked.
void PartidaRed::RecibeDeseo(const MensajeRed& m) {
  if (sala->EsVersus())
    CuentaQuienRecomienza(m, false);
  else
    tramo.seVaConOtro |= EnPaginaQueEspera();
}

void PartidaRed::AvisaOtrosDatos() {
  tramo.otrosDatos = true;
  Avisa("VJUI", kFramesVersiones);
}

void PartidaRed::ComparaVersion(const MensajeRed& m) {
  const SumaXor8 suya{m.Get(campo::kSumaA), m.Get(campo::kSumaB)};
  if (!servidor.version) servidor.version = suya;
  if (servidor.version == suya || tramo.otrosDatos) return;
  AvisaOtrosDatos();
  Sesion().EnviaSoloATodos(MensajeRed(m).Releva());
  servidor.estado = EstadoServidor::VERSIONES_DISTINTAS;
  servidor.cuentaFinal = kFramesVersiones;
}

void PartidaRed::ActualizaServidor() {
  Servidor& s = servidor;
  const auto reanuda = [this](TipoMensajeRed tipo) {
    if (!Todos(servidor.respuestas)) return;
    Sesion().EnviaATodos(MensajeRed(tipo));
    CebaAnillo();
  };
  switch (s.estado) {
    case EstadoServidor::ESPERANDO_MENSAJES_PARTIDAS_CARGADAS:
      return reanuda(REANUDAR_DESPUES_DE_PARTIDA_CARGADA);
    case EstadoServidor::ESPERANDO_MENSAJES_MISION_RESTARTEADA:
      return reanuda(REANUDAR_DESPUES_DE_RESTART_MISION);
    case EstadoServidor::ESPERANDO_MENSAJES_JUEGO_ABANDONADO:
      if (Todos(s.respuestas)) TerminaJuego(Despedida());
      break;
    case EstadoServidor::MISION_FRACASADA:
      if (!Todos(s.fracasadas) || !s.trasFracaso) break;
      Sesion().EnviaATodos(*s.trasFracaso);
      s.estado = s.trasFracaso->Tipo() == CARGAR_PARTIDA
                     ? EstadoServidor::ESPERANDO_MENSAJES_PARTIDAS_CARGADAS
                     : EstadoServidor::ESPERANDO_MENSAJES_MISION_RESTARTEADA;
      s.respuestas.reset();
      break;
    case EstadoServidor::VERSIONES_DISTINTAS:
      if (--s.cuentaFinal <= 0) TerminaJuego(Despedida());
      break;
    default: break;
  }
}

// Nobody has ordered anything for the first ticks. The switches go with them, since a mission's start may
// set them otherwise on a developer's machine.
void PartidaRed::CebaAnillo() {
  const uint32_t colchon = sala->GetAjustes().ticksColchon;
  servidor = {};
  servidor.estado = EstadoServidor::NORMAL;
  servidor.siguienteOrden.fill(colchon);
  sala->EnviaDatosCheats();
  for (uint32_t tick = 0; tick < colchon; ++tick)
    for (const JugadorPartida& jugador : sala->Jugadores())
      Sesion().EnviaATodos(MensajeRed(ORDENES_USUARIO).PonTick(tick).PonJugador(jugador.id).Releva());
}
