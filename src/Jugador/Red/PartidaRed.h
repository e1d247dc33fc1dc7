// The network game. Nothing that changes the world is done when it is asked for: it goes through the host to
// every machine, meant for a later tick, and a tick runs only when every player's orders for it are there.
#pragma once

#include <bitset>
#include <optional>
#include <string>
#include <utility>

#include "Jugador/Aplicacion/ModoPartida.h"
#include "Jugador/Partida/ResumenPartida.h"
#include "Jugador/Red/AnilloTicks.h"
#include "Jugador/Red/ChatRed.h"
#include "Jugador/Red/RedDirectPlay.h"
#include "Jugador/Red/SalaRed.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mision/Intendencia/FinalMision.h"

class LineaOrdenes;

class PartidaRed final : public ModoPartida {
 public:
  enum class EstadoJuego {  // ticks run in the first one only
    NORMAL,
    ESPERANDO_REANUDAR_DESPUES_DE_PARTIDA_CARGADA,
    ESPERANDO_SESION_LOST_DESPUES_DE_ABANDONAR_JUEGO,
    ESPERANDO_REANUDAR_DESPUES_DE_RESTART_MISION,
    MISION_FRACASADA,
    JUEGO_PAUSADO
  };
  enum class EstadoServidor {
    NO_SOY_SERVER,
    NORMAL,
    ESPERANDO_MENSAJES_PARTIDAS_CARGADAS,
    ESPERANDO_MENSAJES_JUEGO_ABANDONADO,
    ESPERANDO_MENSAJES_MISION_RESTARTEADA,
    MISION_FRACASADA,
    VERSIONES_DISTINTAS
  };
  // What a player may ask of the game. One request is sent a tick, the first in this order; the others wait.
  enum Peticion {
    kSalvar,
    kCargar,
    kRestart,
    kSwitchCheat,
    kSetCheat,
    kSalirDeBriefing,
    kAbandonar,
    kPausar,
    kFinWave
  };
  enum Truco : uint32_t {
    kInvisible = 2,
    kSinChequeoDistancia = 3,
    kLanzaEvento = 5,
    kCompletaObjetivos = 6
  };

  PartidaRed();

  // --- Before the game. Each answers whether it worked. ---
  // -playername NAME with either -host or -ip ADDRESS; without a name it does nothing. Failure is shown.
  bool ArrancaDesdeLineaOrdenes(const LineaOrdenes& opciones);
  bool PorLineaOrdenes() const { return iniciadoPorLineaOrdenes; }
  bool AnfitrionPorLineaOrdenes() const { return anfitrionPedido; }
  static bool TextoValido(std::string_view direccion);
  std::string NombreJugador() const;  // who plays here; while nobody does, whoever the command line names
  bool EligeConexion(ConexionRed conexion, std::string_view direccion);
  bool CreaSesion(size_t mision);
  bool UneSesion(size_t indice);
  void SalSesion();
  void EligeNivel(Dificultad nivel);  // the host's, also for the lobbies that he opens after this one
  void ActualizaSala();               // once a frame; asks for the mission when the host starts it

  RedDirectPlay& Red() { return red; }
  ListaMisionesRed& Misiones() { return misiones; }
  SalaRed* Sala() { return sala ? &*sala : nullptr; }  // from joining a session until leaving it
  // What this machine keeps of the last game that was saved over a network.
  const std::optional<ResumenPartida>& Guardada() const { return guardada; }

  // --- The game ---
  bool EnJuego() const { return enJuego; }
  // Once a frame, after the screen's own step: it may replace the screen and the mission.
  void Actualiza();
  void Cierra();  // at once, and the others lose their connection
  // The game is over, and the program with it, once its player has read why: it was begun from the command
  // line, or he wished so.
  bool Acabada() const { return acabada; }
  bool TomaVuelta() { return std::exchange(vuelve, false); }  // true once after each game
  // Why the session has ended; empty for whoever asked for it, unless he waited for a save that never came.
  std::string MotivoFin() const;
  bool SePuedeSeguir() const { return !Sesion().Perdida(); }  // also from the pages of a mission's end

  void Pide(Peticion peticion);
  // What a save would cost: the one of another mission, and whoever plays alone the one from an earlier game,
  // which others may have as well. Empty if nothing.
  std::string QueSePierde() const;
  // Why whoever leaves now can't save first, and what all have then. Empty if he can.
  std::string PorQueNoGuarda() const;
  // Ends it for all, once it is saved for all if so wished, and then the program too. Whoever couldn't save
  // reads why in the menu first.
  void Abandona(bool guarda, bool conPrograma);
  // From a menu or a page: kCargar, or kRestart for the mission that is played. The page of one that has
  // failed stays until all do it, and so do those of a duel.
  void PideRecomienzo(Peticion peticion);
  void PideTruco(Truco cual, uint32_t valor = 0);
  // A sign of life: once all machines have given one, the wait of each begins anew. The game itself never
  // gives one, for a long wait only shows its players a way out; it heeds those of machines that do.
  void PideRefresco();

  // --- The requests of a mission ---
  void PidePausa() override { Pide(kPausar); }
  void PideArrancaMision(const NombreMision& /*mision*/) override { PideRecomienzo(kRestart); }
  void PideCargaPartida(const std::string& /*fichero*/) override { Pide(kCargar); }
  // For all. Whoever it would cost something is told so first, and has to ask again.
  void PideGrabaPartida(const std::string& fichero, std::function<void(bool)> despues) override;
  void PideGrabaRapida() override { PideGrabaPartida({}, {}); }
  void PideCargaRapida() override { Pide(kCargar); }
  void ConmutaInvisible() override { PideTruco(kInvisible); }
  void ConmutaSinChequeoDistancia() override { PideTruco(kSinChequeoDistancia); }
  bool EnPausa() const override { return estadoJuego == EstadoJuego::JUEGO_PAUSADO; }
  // Every machine begins it after the same tick, whatever its player is looking at.
  void PideBriefing() override;
  // True for a win, and for what follows a win: they are shown when all machines have got there.
  bool RetieneFin(const FinalMision& final) override;
  TipoPantalla PantallaPara(TipoPantalla tipo) const override;

  EstadoJuego GetEstadoJuego() const { return estadoJuego; }
  uint32_t TicksEjecutados() const { return anillo.TickActual(); }  // since the last start or load
  bool Desincronizado() const { return desincronizado; }
  static SumaXor8 ChecksumMundo();  // of where everybody is and looks

  // --- What the player sees and types ---
  ChatRed& Chat() { return chat; }
  void AbreChat() { chat.Abre(sala->BuscaJugador(Sesion().IdLocal())->nombre + ": "); }
  // Called before the screen gets the event; true: the chat has taken it.
  bool RecibeEvento(const EventoInput& evento);
  void PintaEstado(const AreaDibujo& area);
  void PintaEstadisticas(const AreaDibujo& area, bool conColchon) const;

 private:
  using Jugadores = std::bitset<plataforma::kMaxJugadores>;  // by player index

  SesionRed& Sesion() const { return *red.Sesion(); }
  bool AbreSala(bool conectado);
  bool Todos(const Jugadores& quienes) const { return quienes.count() == sala->Jugadores().size(); }

  // --- Its start and its end ---
  void IniciaJuego(SalaRed::Variante variante);
  bool CambiaMision(bool guardada);
  void Reanuda();
  void TerminaJuego(std::string motivo = {});
  std::string Despedida() const;
  std::string ConLoQueQueda(const std::string& motivo) const;
  std::string QuienYCuando() const;
  void FracasaMision();
  std::string NombreQuickSave() const;
  void Salva();
  std::function<void(bool)> TrasEscribirla();
  void VuelveALaDeAntes();

  // --- Messages ---
  void ProcesaRecepcion();
  void SeDespide();
  void RecibeMensaje(MensajeRed m);
  void RecibeComoServidor(MensajeRed m, size_t jugador);
  void RelevaPeticion(MensajeRed m, size_t jugador);
  void Concede(MensajeRed m, size_t jugador);
  bool EstanDeAcuerdo(TipoMensajeRed tipo, size_t jugador);
  void RelevaDeseo(MensajeRed m, size_t jugador);
  void RecibeDeseo(const MensajeRed& m);
  void AvisaOtrosDatos();
  void ComparaVersion(const MensajeRed& m);
  void OlvidaQuickSave(const MensajeRed& m);
  void ActualizaServidor();
  void CebaAnillo();

  // --- The tick ---
  void TickLockstep();
  void TickNormal();
  void EjecutaMensaje(const MensajeRed& m);
  void EjecutaTruco(const MensajeRed& m);
  void Recomienza(const MensajeRed& m);
  void RecomienzaTrasFracaso(const MensajeRed& m);
  void CuentaQuienRecomienza(const MensajeRed& m, bool hecho) const;
  std::string NombreDe(size_t jugador) const;
  bool EnPaginaQueEspera() const;
  void EntregaOrdenes();
  void EnviaControlTick(uint32_t etiqueta);
  void EnviaOrdenesTick(uint32_t etiqueta);
  void MarcaTick();
  void MideEspera();
  bool EstaParada() const;

  std::string TextoEspera();
  void Avisa(std::string_view id, int frames);
  void PintaAviso(const AreaDibujo& area, std::string_view texto) const;

  RedDirectPlay red;
  ListaMisionesRed misiones;
  ChatRed chat;
  std::optional<SalaRed> sala;
  std::optional<ResumenPartida> guardada;
  std::optional<Dificultad> nivelSala;
  LibreriaGrafica libreriaRed;
  std::string nombrePedido;
  bool iniciadoPorLineaOrdenes = false, anfitrionPedido = false, acabada = false, vuelve = false;
  bool saleDelPrograma = false;
  bool enJuego = false;
  std::array<bool, 5> conmutadoresPropios{};  // the developer's, while the host's take their place

  EstadoJuego estadoJuego = EstadoJuego::NORMAL;
  AnilloTicks anillo{1, 0};
  bool desincronizado = false;

  // What lasts from a start or a load to the next.
  struct Tramo {
    std::bitset<kFinWave + 1> peticiones;
    uint32_t truco = 0, valorTruco = 0;
    Jugadores marcasFinWave;
    bool esperandoSincro = false, enTick = false;
    std::optional<std::string> briefing;
    std::optional<FinalMision> victoria;
    bool seVaConOtro = false;    // a load or a new beginning is under way
    bool guardaAntes = false;    // this player leaves once the game is saved
    bool guardadaYa = false;     // and now it is
    bool despedido = false;      // the host knows that this machine is ready for the end
    std::optional<size_t> seVa;  // the player who has asked to leave, by index
    size_t quienPausa = 0;       // likewise
    int64_t instantePausa = 0;   // when that began here
    bool otrosDatos = false;     // the machines have different data, and can't play this mission together
  };
  Tramo tramo;
  std::string textoIdQuickSave, textoMisionQuickSave, idQuickSaveFallida;
  std::string idGuardada;   // of the saved game that this machine would load
  std::string idAlEmpezar;  // the same when this game began: until they differ, nothing has been saved in it
  struct {                  // the common one before it, which is back if a machine can't write the newest
    std::string id, bytes;
  } guardadaAntes;

  struct Servidor {
    EstadoServidor estado = EstadoServidor::NO_SOY_SERVER;
    Jugadores respuestas, fracasadas, terminadas;
    std::optional<MensajeRed> trasFracaso;  // what all do once they have failed: begin again, or load
    std::array<uint32_t, plataforma::kMaxJugadores> contadoresRefresco{};
    // For each player, the first tick for which he may still send orders, and the first at which he may ask
    // for something, end a pause, send a checksum, or tell a wish.
    std::array<uint32_t, plataforma::kMaxJugadores> siguienteOrden{}, siguientePeticion{}, siguienteReanuda{},
        siguienteSuma{}, siguienteDeseo{};
    struct Deseo {
      TipoMensajeRed tipo;
      uint32_t tick;
      bool decidido;  // whether the duel was over by then
    };
    std::array<std::optional<Deseo>, 2> deseos;  // what each side of a duel would like to do
    uint32_t siguienteGuardado = 0;              // the first tick that may bring another quick save
    std::optional<SumaXor8> version;
    int cuentaFinal = 0;
  };
  Servidor servidor;

  struct Espera {
    int64_t instanteUltimoTick = 0, instanteActividad = 0, duracionTick = 0;
    int cuentaActividad = 0;  // ticks after a load, a save or a page, in which even a short wait is told
    bool aviso = false, larga = false;
    int cuentaLarga = 0, cuentaSesionPerdida = 0;
    bool perdidaContada = false;  // on a page that stays all the same
  };
  static constexpr int kTicksActividad = 20, kFramesSinCarga = 50;
  Espera espera;
  std::string_view idAviso;
  int cuentaAviso = 0;
};

extern PartidaRed* partidaRed;

inline bool HayPartidaRed() { return partidaRed && partidaRed->EnJuego(); }
