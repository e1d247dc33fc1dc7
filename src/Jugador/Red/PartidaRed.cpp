// How a network game comes about, changes its mission, and ends.
#include "Jugador/Red/PartidaRed.h"

#include <cstdio>
#include <utility>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Reloj.h"
#include "Base/utils/Configuracion.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/ParametrosGlobales.h"
#include "Base/utils/SistemaFicheros.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"

using enum TipoMensajeRed;

PartidaRed* partidaRed = nullptr;

PartidaRed::PartidaRed() {
  constexpr std::string_view kLibreria = "DATA\\RED\\Red.grl";
  misiones.Lee();
  if (sistemaFicheros->Longitud(kLibreria) >= 0 && libreriaRed.Carga(kLibreria)) libreriaRed.CalculaPaletas();
}

// --- Before the game ---

bool PartidaRed::ArrancaDesdeLineaOrdenes(const LineaOrdenes& opciones) {
  if (!opciones.Existe("playername")) return true;
  std::string_view nombre = opciones.Valor("playername");
  if (gestorPerfiles->IdDe(nombre) < 0) nombre = opciones.Palabra("playername");
  nombrePedido = nombre.substr(0, plataforma::kLetrasNombre);
  anfitrionPedido = opciones.Existe("host");
  const std::string_view direccion = opciones.Palabra("ip");
  if (nombrePedido.empty() || (anfitrionPedido ? opciones.Existe("ip") : direccion.empty()) ||
      !EligeConexion(ConexionRed::Remota, direccion)) {
    plataforma::Cuadro(tablaCadenas->GetTextoPorClave("ECON"), tablaCadenas->GetTextoPorClave("MFPC"),
                       plataforma::Botones::Aceptar, plataforma::Icono::Error);
    return false;
  }
  iniciadoPorLineaOrdenes = true;
  perfil->Activa(gestorPerfiles->IdDe(nombrePedido));
  return true;
}

bool PartidaRed::TextoValido(std::string_view direccion) {
  direccion.remove_prefix(std::min(direccion.find_first_not_of(' '), direccion.size()));
  return direccion.substr(0, direccion.find(' ')).size() >= 4;
}

bool PartidaRed::EligeConexion(ConexionRed conexion, std::string_view direccion) {
  SalSesion();
  return red.EligeConexion(conexion, direccion);
}

std::string PartidaRed::NombreJugador() const {
  return perfil->GetProgreso() ? perfil->GetProgreso()->nombre : nombrePedido;
}

bool PartidaRed::CreaSesion(size_t mision) {
  SalSesion();
  const ParametrosGlobales& p = *parametrosGlobales;
  const int32_t colchon = std::max(1, red.EsRemota() ? p.ticksColchonRedRemota : p.ticksColchonRedLocal);
  // Easier levels multiply the life of one side of a duel.
  const bool duelo = misiones.Misiones().at(mision).tipo == TipoMisionRed::Versus;
  const Dificultad nivel = duelo ? Dificultad::Normal : nivelSala.value_or(DificultadActual());
  return AbreSala(red.CreaSesion({.nombre = "(" + NombreJugador() + ")",
                                  .datos = {static_cast<uint32_t>(mision), static_cast<uint32_t>(nivel),
                                            static_cast<uint32_t>(colchon)}},
                                 NombreJugador()));
}

bool PartidaRed::UneSesion(size_t indice) {
  SalSesion();
  return AbreSala(red.UneSesion(indice, NombreJugador()));
}

bool PartidaRed::AbreSala(bool conectado) {
  if (!conectado) return false;
  conmutadoresPropios = gestorAplicacion->GetOpciones().conmutadores;
  tramo = {};
  guardada = ResumenPartida::Lee(NombreQuickSave());
  sala.emplace(Sesion(), misiones, chat, guardada);
  return true;
}

void PartidaRed::SalSesion() {
  if (sala)
    gestorAplicacion->SetOpciones(
        {configuracion->GetResolucion(), conmutadoresPropios, gestorAplicacion->teclasDesarrollo});
  sala.reset();
  red.CierraSesion();
  chat = {};
}

void PartidaRed::EligeNivel(Dificultad nivel) {
  sala->PonDificultad(nivel);
  if (!sala->EsVersus()) nivelSala = nivel;
}

void PartidaRed::ActualizaSala() {
  dispositivoRaton->ReiniciaInactividad();  // waiting for the others isn't being away
  if (const auto variante = sala->Actualiza())
    gestorAplicacion->guardadosPendientes.push_back([this, variante] { IniciaJuego(*variante); });
}

// --- The mission ---

void PartidaRed::IniciaJuego(SalaRed::Variante variante) {
  if (!sala) return;
  gestorAplicacion->ordenPendiente = {};
  gestorAplicacion->rolling.TerminaEntradaGrabada();
  gestorAplicacion->cargadas = {};  // not all machines may have been there
  enJuego = true;
  if (const ProgresoPerfil* const progreso = perfil->GetProgreso()) idGuardada = progreso->textoRed1;
  idAlEmpezar = idGuardada;
  servidor = {};
  espera = {};
  cuentaAviso = 0;
  if (!sala->Mision()) return TerminaJuego(tablaCadenas->GetTextoPorClave("VJUI"));
  gestorPerfiles->ImponeDificultad(sala->GetAjustes().dificultad);
  if (!CambiaMision(variante == SalaRed::kGuardada)) return;
  Reanuda();
  if (configuracion->usarComprobacionCrc && configuracion->comprobarVersionDatos) {
    SumaLectura suma;  // of the mission's files, which a saved game doesn't read, and of the rules
    if (variante == SalaRed::kNueva) suma = sistemaFicheros->sumaLectura;
    const std::string reglas = parametrosGlobales->Reglas();
    suma.Anade({reinterpret_cast<const uint8_t*>(reglas.data()), reglas.size()});
    Sesion().EnviaAlServidor(MensajeRed(SEND_CRC)
                                 .PonTick(1)
                                 .Pon(campo::kSumaA, suma.suma0)
                                 .Pon(campo::kSumaB, suma.suma1)
                                 .Pon(campo::kDeDatos, 1));
  }
  if (Sesion().EsHost()) CebaAnillo();
}

// A machine that can't follow the others leaves, rather than play another game than theirs.
bool PartidaRed::CambiaMision(bool guardada) {
  const bool seVa = tramo.peticiones[kAbandonar];
  tramo = {};
  tramo.peticiones[kAbandonar] = seVa;
  sala->ReparteMandos();
  perfil->mision = sala->Mision()->mision;
  if (!guardada) gestorPerfiles->MarcaMision(perfil->id, perfil->mision);
  gestorAplicacion->ordenPendiente = {};
  const bool hecho = guardada ? sala->quickSaveComun && gestorAplicacion->CargaPartida(NombreQuickSave())
                              : gestorAplicacion->ArrancaPartida(perfil->mision);
  if (hecho)
    partida->mandos = sala->Mandos();
  else
    TerminaJuego(tablaCadenas->GetTextoPorClave(guardada ? "NOCA" : "NOMI"));
  espera.instanteUltimoTick = espera.instanteActividad = plataforma::Cuenta();
  espera.cuentaActividad = kTicksActividad;
  return hecho;
}

void PartidaRed::Reanuda() {
  estadoJuego = EstadoJuego::NORMAL;
  anillo = AnilloTicks(sala->GetAjustes().ticksColchon, sala->Jugadores().size());
  desincronizado = false;
}

std::string PartidaRed::NombreQuickSave() const {
  return configuracion->probandoRedEnUnSoloOrdenata && Sesion().EsHost()
             ? "OUTPUT\\QUICKSAVERED_S.SAV"
             : Perfil::FicheroRapidaRed(perfil->id);
}

// Asked as it is done, for it is so on all machines then.
void PartidaRed::Salva() {
  const bool seVa = std::exchange(tramo.guardaAntes, false);
  if (const std::string porQueNo = campana::PorQueNoGraba(); !porQueNo.empty()) {
    if (seVa) gestorAplicacion->avisoMenu = porQueNo;
    return gestorAplicacion->AvisaDeMision(porQueNo);
  }
  if (textoIdQuickSave == idQuickSaveFallida) return;  // all keep the one before
  const auto bytes = sistemaFicheros->LeeFicheroEntero(NombreQuickSave());
  guardadaAntes = {std::exchange(idGuardada, textoIdQuickSave), {}};
  if (bytes && sala->quickSaveComun) guardadaAntes.bytes.assign(bytes->begin(), bytes->end());
  sala->quickSaveComun = true;  // it can be loaded before it is on the disk
  tramo.guardadaYa = seVa && !saleDelPrograma;
  const auto despues = [this, id = idGuardada, apunta = TrasEscribirla()](bool guardada) {
    if (!guardada || id == idGuardada) CuentaGuardado(guardada);  // else another disk has failed meanwhile
    apunta(guardada);
  };
  gestorAplicacion->GrabaAparte(NombreQuickSave(), despues);
  espera.cuentaActividad = kTicksActividad;
}

std::function<void(bool)> PartidaRed::TrasEscribirla() {
  return [this, quien = perfil->id, id = idGuardada, mision = textoMisionQuickSave](bool escrita) {
    if (escrita) return gestorPerfiles->DescribeRapidaRed(quien, id, mision);
    if (!enJuego || id != idGuardada) return;
    sala->quickSaveComun = false;
    Sesion().EnviaAlServidor(MensajeRed::ConTextos(SEND_ID_QUICKSAVE, {id, ""}));
  };
}

// The disk on which the new one has failed still has the old one, and may have no room to write it again.
void PartidaRed::VuelveALaDeAntes() {
  auto [id, bytes] = std::exchange(guardadaAntes, {});
  idGuardada = std::move(id);
  sala->quickSaveComun = !bytes.empty() && !tramo.seVaConOtro;  // a load that is under way means the new one
  if (bytes.empty()) return;
  const std::string nombre = NombreQuickSave();
  sistemaFicheros->EscribeAparte(nombre, bytes, [nombre, bytes, despues = TrasEscribirla()](bool escrita) {
    const auto hay = sistemaFicheros->LeeFicheroEntero(nombre);
    despues(escrita || (hay && std::string(hay->begin(), hay->end()) == bytes));
  });
}

void PartidaRed::TerminaJuego(std::string motivo) {
  gestorAplicacion->ordenPendiente = {};
  dispositivoRaton->ReiniciaInactividad();  // or a demonstration would hide this from one who only watched
  if (!motivo.empty()) gestorAplicacion->avisoMenu = std::move(motivo);
  gestorAplicacion->TerminaPartida();
}

// By this the players know a saved game.
std::string PartidaRed::QuienYCuando() const {
  return " " + idGuardada.substr(0, idGuardada.rfind(':')) + ".";
}

std::string PartidaRed::QueSePierde() const {
  const bool hay = guardada && perfil->GetProgreso() && idGuardada == idAlEmpezar;
  const bool solo = sala->Jugadores().size() == 1;
  if (!hay || (!solo && guardada->mision == partida->GetMision())) return {};
  return (solo ? tablaCadenas->GetTextoO("GRSO",
                                         "Once you save alone, nobody else can go on with the game saved by")
               : tablaCadenas->GetTextoO("GROT", "Saving replaces the game of another mission, saved by")) +
         QuienYCuando();
}

// Why it is over, and how to go on with those who have left. Whoever has saved and left knows why, but not
// where that game is.
std::string PartidaRed::Despedida() const {
  const std::string motivo = MotivoFin();
  return motivo.empty() && !tramo.guardadaYa ? "" : ConLoQueQueda(motivo);
}

// All have the same saved game. Whoever has won, if only up to the closing scene, needs none; but a duel's
// end counts for both sides.
std::string PartidaRed::ConLoQueQueda(const std::string& motivo) const {
  if (mundo->Reglas().alGanar && !sala->EsVersus())
    return motivo + "\n" + tablaCadenas->GetTextoO("YAGA", "The mission is won.");
  if (!sala->quickSaveComun || !perfil->GetProgreso() || tramo.otrosDatos) return motivo;
  return motivo + (motivo.empty() ? "" : "\n") +
         tablaCadenas->GetTextoO(
             "VOLV", "Meet again under Play together: the host can go on with the game saved by") +
         QuienYCuando();
}

std::string PartidaRed::NombreDe(size_t jugador) const {
  return jugador < sala->Jugadores().size() ? sala->Jugadores()[jugador].nombre : "";
}

// The host goes whenever somebody does, so he is the last to be named.
std::string PartidaRed::MotivoFin() const {
  if (tramo.otrosDatos) return tablaCadenas->GetTextoPorClave("VJUI");
  if (tramo.peticiones[kAbandonar] && !tramo.guardaAntes) return {};
  for (size_t i = sala->Jugadores().size(); i-- > 0;) {
    const JugadorPartida& jugador = sala->Jugadores()[i];
    if (tramo.seVa ? *tramo.seVa != i : Sesion().IndiceJugador(jugador.id) >= 0) continue;
    if (jugador.id == Sesion().IdLocal()) return {};
    return tablaCadenas->GetTextoO("SEFU", "The game is over, since this player has left:") + " " +
           jugador.nombre;
  }
  return tramo.guardaAntes
             ? tablaCadenas->GetTextoO("NGAB", "Not saved, since the other players don't answer.")
             : tablaCadenas->GetTextoPorClave("COLO");
}

void PartidaRed::Cierra() {
  SalSesion();
  red.Cierra();
  if (enJuego) gestorPerfiles->ImponeDificultad(std::nullopt);
  vuelve = std::exchange(enJuego, false);
  controlPersonajes->Limpia();
  acabada = iniciadoPorLineaOrdenes || saleDelPrograma;
}

TipoPantalla PartidaRed::PantallaPara(TipoPantalla tipo) const {
  switch (tipo) {
    case TipoPantalla::Juego: return TipoPantalla::JuegoRed;
    case TipoPantalla::MenuEnJuego: return TipoPantalla::MenuEnJuegoRed;
    case TipoPantalla::Inventario: return TipoPantalla::InventarioRed;
    case TipoPantalla::Briefing: return TipoPantalla::BriefingRed;
    case TipoPantalla::Libreta: return TipoPantalla::LibretaRed;
    default: return tipo;
  }
}

// --- What the player and the mission ask for ---

void PartidaRed::Pide(Peticion peticion) {
  tramo.peticiones.set(peticion);
  if (EnPausa() && (peticion == kRestart || (peticion == kCargar && sala->quickSaveComun)))
    tramo.peticiones.set(kPausar);  // these end it
  if ((EnPausa() || espera.aviso) && peticion == kSalvar)
    gestorAplicacion->AvisaDeMision(
        tablaCadenas->GetTextoO("GRPA", "The game is saved as soon as it goes on."));
  // The others may still be reading theirs.
  if (gestorAplicacion->GetTipoPantalla() == TipoPantalla::Resultado)
    espera.cuentaActividad = kTicksActividad;
  if (peticion == kSalirDeBriefing || peticion == kFinWave) tramo.esperandoSincro = true;
  // No tick may run until the others leave their pages, so they hear of this before it comes to its tick.
  if (estadoJuego == EstadoJuego::NORMAL &&
      (peticion == kRestart || (peticion == kCargar && sala->quickSaveComun)))
    Sesion().EnviaAlServidor(
        MensajeRed(peticion == kRestart ? RESTART_MISION : CARGAR_PARTIDA).PonTick(kSinTick));
}

void PartidaRed::PideGrabaPartida(const std::string& /*fichero*/, std::function<void(bool)> /*despues*/) {
  const std::string sePierde = QueSePierde();
  const std::string aviso = sePierde + " " + tablaCadenas->GetTextoO("GRSI", "Save again if you mean it.");
  if (!sePierde.empty() && !gestorAplicacion->SeLee(aviso)) return gestorAplicacion->PreguntaEnMision(aviso);
  gestorAplicacion->RetiraAviso(aviso);
  Pide(kSalvar);
}

void PartidaRed::Abandona(bool guarda, bool conPrograma) {
  saleDelPrograma = conPrograma;
  tramo.guardaAntes = guarda || tramo.peticiones[kSalvar];  // which he may have asked for in a pause
  tramo.peticiones[kSalvar] = tramo.guardaAntes;
  if (tramo.guardaAntes && EnPausa()) espera.instanteActividad = plataforma::Cuenta();  // it ends first
  Pide(kAbandonar);
}

void PartidaRed::PideTruco(Truco cual, uint32_t valor) {
  Pide(cual == kInvisible || cual == kSinChequeoDistancia ? kSwitchCheat : kSetCheat);
  tramo.truco = cual;
  tramo.valorTruco = valor;
}

void PartidaRed::PideRefresco() { Sesion().EnviaAlServidor(MensajeRed(REFRESCAR)); }

void PartidaRed::FracasaMision() {
  estadoJuego = EstadoJuego::MISION_FRACASADA;
  tramo.peticiones.reset();
  tramo.guardaAntes = saleDelPrograma = false;
  Sesion().EnviaAlServidor(MensajeRed(MISION_FRACASADA));
  if (Sesion().EsHost()) servidor.estado = EstadoServidor::MISION_FRACASADA;
}

void PartidaRed::PideRecomienzo(Peticion peticion) {
  const bool enPagina = gestorAplicacion->GetTipoPantalla() == TipoPantalla::Resultado;
  if (estadoJuego != EstadoJuego::MISION_FRACASADA && !(enPagina && sala->EsVersus()))
    gestorAplicacion->PideJuego();
  Pide(peticion);
}

void PartidaRed::PideBriefing() {
  if (tramo.enTick && gestorAplicacion->GetTipoPantalla() != TipoPantalla::BriefingRed)
    tramo.briefing = partida->GetVentanas()->briefings.TomaBriefing();
}

bool PartidaRed::RetieneFin(const FinalMision& final) {
  if (!tramo.victoria && final.pagina == PaginaResultado::Exito) {
    tramo.victoria = final;
    Sesion().EnviaAlServidor(MensajeRed(MISION_TERMINADA));
  }
  if (!tramo.victoria && final.pagina == PaginaResultado::Fracaso) FracasaMision();
  return tramo.victoria.has_value();
}
