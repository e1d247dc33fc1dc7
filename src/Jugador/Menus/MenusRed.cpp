// The menus of a network game: the connection, the sessions found on it, the lobby, and the menu in play.
#include <algorithm>
#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/FilasCuadernos.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaResultado.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mundo/Bicho/CodigosBicho.h"

namespace {

SalaRed& Sala() { return *partidaRed->Sala(); }
bool SoyHost() { return partidaRed->Red().Sesion()->EsHost(); }
EstadoFila SoloSi(bool visible) { return visible ? EstadoFila::Activa : EstadoFila::Oculta; }

bool Conectado(PantallaConMenu& pantalla, bool si, const std::string& porQueNo = {}) {
  if (!si) pantalla.Di(tablaCadenas->GetTextoPorClave("ECON") + " " + porQueNo);
  return si;
}

// --- The lobby ---

// What each of them is good at, by ControlPersonajes::kPersonajes.
constexpr std::array<std::string_view, ControlPersonajes::kPersonajes.size()> kOficios = {
    "HSPY", "HNAT", "HBRE", "HFCT", "HCTR", "HART", "HLCH", "HRAT", "HWHI", "HWIL"};

std::vector<EntradaMenu> Duenos() {
  std::vector<EntradaMenu> entradas;
  for (const size_t i : Sala().Personajes()) {
    const JugadorPartida* const dueno = Sala().BuscaJugador(static_cast<uint32_t>(Sala().Duenos()[i]));
    const std::string_view token = ControlPersonajes::kPersonajes[i];
    entradas.push_back(
        {.texto = panel::Nombre(RosterAliados::IndicePorNombre(token), token),
         .detalle = dueno ? dueno->nombre : Traduce("Q010", "nobody's"),
         .color = dueno ? Sala().ColorJugador(dueno->id) : estilo::kGris,
         .cara = gestorAplicacion->Caras().De(token),
         .nota = tablaCadenas->GetTextoO(kOficios[i], "") + " " +
                 Traduce("N034", "Enter or a click takes command of this one, or gives it up.")});
  }
  return entradas;
}

std::string TextoBando(int bando) {
  return bando == static_cast<int>(Bando::Aliado) ? Traduce("Q011", "Allies") : Traduce("Q012", "Enemy");
}

constexpr AjusteMenu kBando = {
    2, [] { return Sala().BuscaJugador(partidaRed->Red().Sesion()->IdLocal())->datos; },
    [](int bando) { Sala().EnviaDatosJugador(bando); }, TextoBando};

constexpr AjusteMenu kDificultadSala = {static_cast<int>(kDificultades.size()),
                                        [] { return static_cast<int>(Sala().GetAjustes().dificultad); },
                                        [](int numero) { partidaRed->EligeNivel(Dificultad{numero}); },
                                        [](int numero) { return TextoDificultad(Dificultad{numero}); }};

constexpr TextoMenu kSinRepartir = {"N037", "The host starts, once the people or the sides are shared out."};

// Those whom nobody has taken are shared out, but a saved duel, too, needs somebody on each side.
void SigueLaGuardada(PantallaConMenu& pantalla, int) {
  if (Sala().EsVersus() && !Sala().PuedeEmpezar()) return pantalla.Di(Traduce(kSinRepartir));
  Sala().EmpiezaPartida(SalaRed::kGuardada);
}

// Its level holds, whatever the lobby's is.
std::vector<EntradaMenu> PartidaComun() {
  const bool hay = Sala().quickSaveComun;
  const auto& guardada = partidaRed->Guardada();
  return {{.texto = Traduce("F017", "Go on with the saved game"),
           .detalle = hay && guardada ? TextoDificultad(guardada->dificultad) : "",
           .activa = hay && SoyHost()}};
}

constexpr FilaMenu kSala[] = {
    {.elige = [](PantallaConMenu&, int cual) { Sala().EnviaAliadoEscogido(Sala().Personajes()[cual]); },
     .entradas = Duenos,
     .estado = [] { return SoloSi(!Sala().EsVersus()); }},
    {.texto = {"F014", "Your side"},
     .nota = {"NBAN", "The squad, or its enemies. The side left standing wins."},
     .ajuste = &kBando,
     .estado = [] { return SoloSi(Sala().EsVersus()); }},
    {.texto = {"F001", "Difficulty"},
     .nota = {"N083", "For all who play."},
     .falta = {"N084", "The host chooses it for all."},
     .ajuste = &kDificultadSala,
     .estado = [] { return Si(SoyHost()); }},
    {.texto = {"F015", "Say something"},
     .nota = {"N035", "Type a line, then Enter. In the mission, F2."},
     .elige = [](PantallaConMenu&, int) { partidaRed->AbreChat(); }},
    {.texto = {"F016", "Start"},
     .nota = {"N036", "The mission from its start, for all who are here."},
     .falta = kSinRepartir,
     .elige = [](PantallaConMenu&, int) { Sala().EmpiezaPartida(SalaRed::kNueva); },
     .estado = [] { return Si(SoyHost() && Sala().PuedeEmpezar()); }},
    {.nota = {"N038", "From where you last saved together."},
     .falta = {"N039", "For the host, once all have the same saved game. Each keeps only the last one."},
     .elige = SigueLaGuardada,
     .entradas = PartidaComun},
};

void ActualizaSala(PantallaConMenu& pantalla) {
  partidaRed->ActualizaSala();
  if (!partidaRed->Red().Sesion()->Perdida()) return pantalla.Refresca();
  const std::string motivo = partidaRed->MotivoFin();
  pantalla.Vuelve();
  pantalla.Di(motivo);
}

// The mission, the players and what they say, on a plate beside the rows.
void PintaSala(const AreaDibujo& area) {
  constexpr Rect kPlaca = {466, 108, 166, 320};
  constexpr int kMargen = 8, kPaso = 16, kLado = 8;
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuenteChat;
  estilo::Placa(area, kPlaca);
  const AreaDibujo dentro = area.Parte(
      {kPlaca.x + kMargen, kPlaca.y + kMargen, kPlaca.ancho - 2 * kMargen, kPlaca.alto - 2 * kMargen});
  int y = 0;
  const auto escribe = [&](std::string_view texto, uint16_t color, std::optional<uint16_t> marca = {}) {
    const int x = marca ? kLado + 5 : 0;
    if (marca) dentro.RellenaRect({0, y + (kPaso - kLado) / 2, kLado, kLado}, *marca);
    for (const std::string& linea : PartirTexto(texto, fuente, dentro.Ancho() - x)) {
      estilo::Escribe(dentro, fuente, {x, y, dentro.Ancho(), kPaso}, color, linea);
      y += kPaso;
    }
  };
  escribe(Sala().Mision() ? Sala().Mision()->titulo : tablaCadenas->GetTextoPorClave("VJUI"), estilo::kFoco);
  y += kMargen;
  for (const JugadorPartida& j : Sala().Jugadores())
    escribe(j.nombre + (j.id == partidaRed->Red().Sesion()->IdLocal() ? " " + Traduce("Q031", "(you)") : "") +
                (Sala().EsVersus() ? ", " + TextoBando(j.datos) : ""),
            estilo::kTexto, Sala().ColorJugador(j.id));
  y += kMargen;
  dentro.LineaHorizontal(0, y, dentro.Ancho(), estilo::kGris);
  y += kMargen;
  // The newest lines, as many as still fit.
  const auto& dichas = partidaRed->Chat().Lineas();
  size_t primera = dichas.size();
  for (int libre = (dentro.Alto() - y) / kPaso; primera > 0; --primera) {
    const std::string& texto = dichas[primera - 1].texto;
    libre -= static_cast<int>(PartirTexto(texto, fuente, dentro.Ancho() - kLado - 5).size());
    if (libre < 0) break;
  }
  for (; primera < dichas.size(); ++primera)
    escribe(dichas[primera].texto, estilo::kTexto, dichas[primera].color);
  partidaRed->Chat().PintaEntrada(area);
}

void SalDeSala() {
  if (partidaRed->PorLineaOrdenes())
    partidaRed->Cierra();
  else
    partidaRed->SalSesion();
}

constexpr TablaMenu kMenuPartidaRed = {
    {"MFPV", "Play together"}, kSala, false, ActualizaSala, PintaSala, SalDeSala};

// --- A session of one's own ---

std::vector<EntradaMenu> Misiones() {
  partidaRed->Misiones().ActualizaDisponibles();
  std::vector<EntradaMenu> entradas;
  for (const MisionRed& m : partidaRed->Misiones().Misiones())
    entradas.push_back({m.titulo,
                        m.tipo == TipoMisionRed::Versus ? Traduce("Q013", "against each other")
                                                        : Traduce("Q014", "together"),
                        m.disponible});
  return entradas;
}

void Acoge(PantallaConMenu& pantalla, int cual) {
  const std::string porQueNo =
      Traduce("Q042", "Does another game on this computer host already? Then join that one.");
  if (Conectado(pantalla, partidaRed->CreaSesion(static_cast<size_t>(cual)), porQueNo))
    pantalla.Abre(kMenuPartidaRed);
}

constexpr FilaMenu kMisiones[] = {{.nota = {"N040", "Others can join you once you have chosen."},
                                   .falta = {"N041", "You haven't got that far in the campaign."},
                                   .elige = Acoge,
                                   .entradas = Misiones}};

constexpr TablaMenu kMenuMisionesRed = {{"MCSE", "Choose a mission"}, kMisiones};

// --- Those of others ---

std::vector<EntradaMenu> Sesiones() {
  std::vector<EntradaMenu> entradas;
  for (const plataforma::SesionHallada& hallada : partidaRed->Red().Sesiones()) {
    const plataforma::Descripcion& d = hallada.descripcion;
    if (d.compilacion != plataforma::compilacion) {
      entradas.push_back(
          {.texto = Traduce("Q038", "A host with another version: all need the same one"), .activa = false});
      continue;
    }
    const MisionRed* const mision = partidaRed->Misiones().GetMision(d.datos[0]);
    // More can come, but they would have nobody to command.
    const size_t caben = std::min<size_t>(SalaRed::PersonajesDe(mision).size(), plataforma::kMaxJugadores);
    entradas.push_back(
        {(d.jugadores.empty() ? d.nombre : d.jugadores[0].nombre) + (mision ? ": " + mision->titulo : ""),
         d.abierta ? std::to_string(d.jugadores.size()) + " / " + std::to_string(caben)
                   : Traduce("Q039", "has begun"),
         mision && d.abierta && d.jugadores.size() < plataforma::kMaxJugadores});
  }
  // In the local network somebody may still begin one; an address may be wrong.
  const RedDirectPlay& red = partidaRed->Red();
  const bool nadie = !red.Direccion().empty() && red.NadieResponde();
  if (entradas.empty())
    entradas.push_back(
        {.texto = nadie ? Traduce("Q043", "Nobody hosts at") : Traduce("Q015", "Looking for games..."),
         .detalle = red.Direccion(),
         .activa = false});
  return entradas;
}

void Une(PantallaConMenu& pantalla, int cual) {
  if (Conectado(pantalla, partidaRed->UneSesion(static_cast<size_t>(cual)))) pantalla.Abre(kMenuPartidaRed);
}

constexpr FilaMenu kSesiones[] = {
    {.nota = {"N042", "Enter or a click joins the game."},
     .falta = {"N043", "A game can be joined until it begins."},
     .elige = Une,
     .entradas = Sesiones},
    {.texto = {"F018", "Host a game"},
     .nota = {"N044", "Choose a mission and wait for the others."},
     .falta = {"N045", "DATA\\MISIONES\\MISIONESRED.DAT has no missions."},
     .elige = [](PantallaConMenu& p, int) { p.Abre(kMenuMisionesRed); },
     .estado = [] { return Si(!partidaRed->Misiones().Misiones().empty()); }},
};

void BuscaSesiones(PantallaConMenu& pantalla) {
  dispositivoRaton->ReiniciaInactividad();  // waiting for a host isn't being away
  partidaRed->Red().BuscaSesiones();
  pantalla.Refresca();
}

constexpr TablaMenu kMenuSesionRed = {{"MSES", "Network games"},   kSesiones, false, BuscaSesiones, nullptr,
                                      [] { partidaRed->Cierra(); }};

// --- The connection ---

bool Conecta(PantallaConMenu& pantalla, ConexionRed conexion, std::string_view direccion,
             const TablaMenu& luego) {
  const std::string porQueNo = direccion.empty() ? "" : Traduce("Q044", "There is no such address.");
  if (!Conectado(pantalla, partidaRed->EligeConexion(conexion, direccion), porQueNo)) return false;
  pantalla.Abre(luego);
  return true;
}

constexpr FilaMenu kConexion[] = {
    {.texto = {"CTCL", "Local network"},
     .nota = {"N046", "Host or join a game in this house."},
     .elige = [](PantallaConMenu& p, int) { Conecta(p, ConexionRed::Local, {}, kMenuSesionRed); }},
    {.texto = {"CTCI", "Internet address"},
     .nota = {"N047", "Type the host's address, then Enter."},
     .escribe =
         [](PantallaConMenu& p, std::string_view direccion) {
           if (!PartidaRed::TextoValido(direccion)) {
             p.Nota(Traduce("Q016", "That is too short for an address."));
             return false;
           }
           return Conecta(p, ConexionRed::Remota, direccion.substr(0, direccion.find(' ')), kMenuSesionRed);
         },
     .letras = 32},
    {.texto = {"F019", "Host over the Internet"},
     .nota = {"N048", "The others need your address, and your UDP port open (usually 24661)."},
     .elige = [](PantallaConMenu& p, int) { Conecta(p, ConexionRed::Remota, {}, kMenuMisionesRed); }},
};

// --- In play ---

bool EnPausa() { return partidaRed->EnPausa(); }

constexpr FilaMenu kEnJuego[] = {
    {.texto = {"F008", "Play on"},
     .nota = {"N049", "The mission doesn't stop for this menu."},
     .elige = [](PantallaConMenu& p, int) { p.Vuelve(); },
     .estado = [] { return SoloSi(!EnPausa()); }},
    {.texto = {"F008", "Play on"},
     .nota = {"N024", "Esc does the same."},
     .elige = [](PantallaConMenu& p, int) { p.Vuelve(); },
     .estado = [] { return SoloSi(EnPausa()); }},
    {.texto = {"F020", "Pause"},
     .nota = {"N050", "For all players. Choose it again to go on."},
     .elige =
         [](PantallaConMenu&, int) {
           partidaRed->Pide(PartidaRed::kPausar);
           gestorAplicacion->PideJuego();
         }},
    {.texto = {"F021", "Save"},
     .nota = {"N051", "Each machine keeps the game as it stands."},
     .elige =
         [](PantallaConMenu&, int) {
           campana::GrabaRapida();
           gestorAplicacion->PideJuego();
         }},
    {.texto = {"F022", "Load"},
     .nota = {"N052", "Back to where you last saved together."},
     .falta = {"N053", "You haven't saved together yet."},
     .elige = [](PantallaConMenu& p, int) { PreguntaSiRecomienza(p, true); },
     .estado = [] { return Si(Sala().quickSaveComun); }},
    kFilaLibreta,
    kFilaAlbum,
    {.nota = {"N019", "Picture, sound, game and keys."}, .abre = &kMenuOpciones},
    {.texto = {"F012", "Begin again"},
     .nota = {"N032", "From the very start."},
     .elige = [](PantallaConMenu& p, int) { PreguntaSiRecomienza(p, false); }},
    {.texto = {"F013", "Leave"},
     .nota = {"N054", "The game ends for all."},
     .elige = [](PantallaConMenu& p, int) { PreguntaSiAbandona(p, false); }},
};

}  // namespace

const TablaMenu kMenuConexion = {{"MFPV", "Play together"}, kConexion};
const TablaMenu kMenuEnJuegoRed = {{"MFPV", "Play together"}, kEnJuego, true};

// What was played is the others' too, who have no say in this.
void PreguntaSiAbandona(PantallaConMenu& pantalla, bool conPrograma) {
  enum { Guarda, SinGuardar };  // the answers; any other one plays on
  std::string pregunta = tablaCadenas->GetTextoPorClave("Q017");
  std::vector<std::string> respuestas{Traduce("F013", "Leave"), Traduce("F008", "Play on")};
  const std::string porQueNo = partidaRed->PorQueNoGuarda();
  const bool seGuarda = porQueNo.empty() && campana::PorQueNoGraba().empty();
  if (seGuarda) respuestas.insert(respuestas.begin(), Traduce("FGYS", "Save and leave"));
  pregunta += " " + (seGuarda ? partidaRed->QueSePierde() : porQueNo);
  pantalla.Pregunta(pregunta, std::move(respuestas),
                    [primera = seGuarda ? Guarda : SinGuardar, conPrograma](int respuesta) {
                      const int cual = primera + respuesta;
                      if (cual <= SinGuardar) partidaRed->Abandona(cual == Guarda, conPrograma);
                      gestorAplicacion->PideJuego();
                    });
}

void PreguntaSiRecomienza(PantallaConMenu& pantalla, bool guardada) {
  const auto recomienza = [guardada] {
    partidaRed->PideRecomienzo(guardada ? PartidaRed::kCargar : PartidaRed::kRestart);
  };
  const auto* const pagina = dynamic_cast<const PantallaResultado*>(&pantalla);
  // Nothing can be lost; but after a win all who still read their pages are taken along, except in a duel.
  if (pagina && !pagina->SePuedeSeguir() && (!pagina->Gana() || Sala().EsVersus())) return recomienza();
  pantalla.Pregunta(pagina && pagina->Gana()
                        ? Traduce("Q040", "All players begin again.")
                        : Traduce("Q018", "All players go back. What you didn't save is lost."),
                    {guardada ? Traduce("F022", "Load") : Traduce("F012", "Begin again"),
                     pagina ? Traduce("Q025", "Stay") : Traduce("F008", "Play on")},
                    [recomienza, pagina](int respuesta) {
                      if (pagina && !partidaRed->SePuedeSeguir()) return;  // the others have left meanwhile
                      if (respuesta == 0)
                        recomienza();
                      else if (!pagina)
                        gestorAplicacion->PideJuego();
                    });
}

void AbreMenusRed(PantallaConMenu& pantalla) {
  pantalla.Abre(kMenuSesionRed);
  if (partidaRed->AnfitrionPorLineaOrdenes()) pantalla.Abre(kMenuMisionesRed);
}
