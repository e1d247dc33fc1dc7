// The menus outside a mission.
#include <algorithm>
#include <utility>

#include "Base/utils/GestorNotacion.h"
#include "Jugador/Aplicacion/BucleFrames.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Menus/AjustesMenu.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PantallaConMenu.h"
#include "Jugador/Menus/PartidasGuardadas.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mision/Intendencia/EstadisticasMision.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

// --- Missions ---

bool EstaAbierta(const FichaMision& ficha) {
  if (ficha.tipo == TipoMision::Tutorial) return true;
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  const ProgresoMision* const m = progreso ? progreso->BuscaMision(ficha.mision) : nullptr;
  return m && m->estado.Actual() != EstadoMision::SinAlcanzar;
}

// In the campaign's order. That there is a mission to be won by collecting isn't told beforehand.
template <bool tutoriales>
std::vector<const FichaMision*> Ofrecidas() {
  std::vector<const FichaMision*> ofrecidas;
  for (const FichaMision& ficha : gestorAplicacion->Misiones().Fichas())
    if ((ficha.tipo == TipoMision::Tutorial) == tutoriales &&
        (ficha.tipo != TipoMision::Chichinabo || EstaAbierta(ficha)))
      ofrecidas.push_back(&ficha);
  return ofrecidas;
}

std::string MejorTiempo(const NombreMision& mision) {
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  const ProgresoMision* const m = progreso ? progreso->BuscaMision(mision) : nullptr;
  return m && m->mejorTiempo.Actual() ? TextoTiempo(*m->mejorTiempo.Actual()) : "";
}

// What it is about or who takes part, and what the player has won there; of a lesson nothing is recorded.
std::string NotaMision(const FichaMision& ficha) {
  if (!ficha.nota.empty()) return ficha.nota;
  std::string nota;
  for (const Nombre32& quien : ficha.aliados)
    nota += (nota.empty() ? "" : ", ") + panel::Nombre(RosterAliados::IndicePorNombre(quien), quien.Vista());
  if (!nota.empty()) nota = Traduce("Q045", "You lead") + " " + nota + ". ";
  if (ficha.tipo == TipoMision::Tutorial) return nota;
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  const ProgresoMision* const m = progreso ? progreso->BuscaMision(ficha.mision) : nullptr;
  if (!m || !m->mejorTiempo.Actual()) return nota + Traduce("Q033", "Not won yet at this difficulty.");
  nota += Traduce("Q034", "Won in") + " " + TextoTiempo(*m->mejorTiempo.Actual());
  if (const int puntos = m->estadisticas[kPuntuacion].Actual(); puntos > 0)
    nota += ", " + Traduce("Q035", "score") + " " + std::to_string(puntos);
  if (m->medalla.Actual() > 0) nota += ", " + Traduce("Q036", "with a medal");
  return nota + ".";
}

// The first that is marked gets the focus: the lesson played last, or the campaign's next mission to be won.
template <bool tutoriales>
std::vector<EntradaMenu> Misiones() {
  const auto sigue = [](const FichaMision& m) {
    if (tutoriales) return m.mision == gestorAplicacion->UltimaMision();
    return m.tipo == TipoMision::Principal && MejorTiempo(m.mision).empty();
  };
  std::vector<EntradaMenu> entradas;
  for (const FichaMision* m : Ofrecidas<tutoriales>())
    entradas.push_back({.texto = m->titulo == " " ? m->mision.nombre : m->titulo,
                        .detalle = MejorTiempo(m->mision),
                        .activa = EstaAbierta(*m),
                        .marcada = sigue(*m),
                        .nota = NotaMision(*m)});
  if (entradas.empty())
    entradas.push_back({.texto = "DATA\\MISIONES\\MISIONES.DAT has no missions", .activa = false});
  return entradas;
}

void Arranca(const NombreMision& mision) {
  perfil->mision = mision;
  campana::ArrancaMision();
}

// What choosing a mission plays. Whoever has seen a briefing wants the mission next.
bool soloBriefing = false;
constexpr AjusteMenu kQueSeJuega = {
    2, [] { return static_cast<int>(soloBriefing); }, [](int si) { soloBriefing = si != 0; },
    [](int si) { return si ? Traduce("Q030", "The briefing") : Traduce("Q029", "The mission"); }};

template <bool tutoriales>
void ArrancaMision(PantallaConMenu&, int cual) {
  const NombreMision& mision = Ofrecidas<tutoriales>()[cual]->mision;
  if (!tutoriales && std::exchange(soloBriefing, false))
    gestorAplicacion->PideSoloBriefing(mision);
  else
    Arranca(mision);
}

bool ArrancaConClave(PantallaConMenu& pantalla, std::string_view clave) {
  const ListaMisiones& lista = gestorAplicacion->Misiones();
  if (const FichaMision* m = lista.GetMision(lista.IndiceDeClave(clave))) {
    // Each level has a code of its own.
    const auto suya =
        std::ranges::find_if(m->claves, [=](const std::string& c) { return IgualSinCaja(c, clave); });
    ajustes::kDificultad.pon(static_cast<int>(suya - m->claves.begin()));
    Arranca(m->mision);
    return true;
  }
  pantalla.Nota(Traduce("Q001", "No mission has that code."));
  return false;
}

EstadoFila HayClaves() {
  const auto& fichas = gestorAplicacion->Misiones().Fichas();
  const auto tiene = [](const FichaMision& m) {
    return std::ranges::any_of(m.claves, [](const auto& c) { return !c.empty(); });
  };
  return std::ranges::any_of(fichas, tiene) ? EstadoFila::Activa : EstadoFila::Oculta;
}

const FilaMenu kDificultad = {.texto = {"F001", "Difficulty"},
                              .nota = {"N001", "How well your enemies see, hear and shoot."},
                              .ajuste = &ajustes::kDificultad};

const FilaMenu kMisiones[] = {
    kDificultad,
    {.texto = {"F053", "Play"},
     .nota = {"N080", "The mission, or its briefing alone, which leads back to this list."},
     .ajuste = &kQueSeJuega},
    {.texto = {"F002", "Code"},
     .nota = {"N002", "Type a mission's code, then Enter."},
     .escribe = ArrancaConClave,
     .estado = HayClaves},
    {.nota = {"N003", "Enter or a click starts the mission."},
     .falta = {"N089", "Win another mission at this difficulty first."},
     .elige = ArrancaMision<false>,
     .entradas = Misiones<false>},
};

const FilaMenu kTutoriales[] = {
    kDificultad,
    {.nota = {"N004", "Enter or a click starts the lesson."},
     .elige = ArrancaMision<true>,
     .entradas = Misiones<true>},
};

// --- Players ---

std::vector<EntradaMenu> Jugadores() {
  std::vector<EntradaMenu> entradas;
  for (const ProgresoPerfil& p : gestorPerfiles->Perfiles())
    entradas.push_back({.texto = p.nombre,
                        .detalle = p.id == perfil->id ? Traduce("Q002", "plays") : "",
                        .marcada = p.id == perfil->id});
  return entradas;
}

void Juega(PantallaConMenu& pantalla, int id) {
  perfil->Activa(id);
  pantalla.Vuelve();
  pantalla.Nota(perfil->GetProgreso()->nombre + " " + Traduce("Q002", "plays") + ".");
}

void EligeJugador(PantallaConMenu& pantalla, int cual) {
  Juega(pantalla, gestorPerfiles->Perfiles()[cual].id);
}

bool EsDeOtro(PantallaConMenu& pantalla, std::string_view nombre, int suyo = -1) {
  const int id = gestorPerfiles->IdDe(nombre);
  const bool deOtro = id >= 0 && id != suyo;
  if (deOtro) pantalla.Nota(Traduce("Q003", "There is a player of that name."));
  return deOtro;
}

bool CreaJugador(PantallaConMenu& pantalla, std::string_view nombre) {
  if (EsDeOtro(pantalla, nombre)) return false;
  Juega(pantalla, gestorPerfiles->CreaPerfil(nombre));
  return true;
}

bool Renombra(PantallaConMenu& pantalla, std::string_view nombre) {
  if (EsDeOtro(pantalla, nombre, perfil->id)) return false;
  gestorPerfiles->Renombra(perfil->id, nombre);
  pantalla.Refresca();
  return true;
}

void Borra(PantallaConMenu& pantalla, int) {
  pantalla.Pregunta(
      perfil->GetProgreso()->nombre + ": " + Traduce("Q028", "delete with all progress and saved games?"),
      {Traduce("Q004", "Delete"), Traduce("Q005", "Keep")}, [&pantalla](int respuesta) {
        if (respuesta == 0) gestorPerfiles->BorraPerfil(perfil->id);
        pantalla.Refresca();
      });
}

constexpr FilaMenu kJugadores[] = {
    {.nota = {"N005", "Each player has progress and saved games of his own."},
     .elige = EligeJugador,
     .entradas = Jugadores},
    {.texto = {"F003", "New player"},
     .nota = {"N006", "Type a name in Latin letters, then Enter."},
     .escribe = CreaJugador},
    {.texto = {"F004", "New name"},
     .nota = {"N007", "Type a new name for whoever plays, in Latin letters, then Enter."},
     .falta = {"N008", "Nobody plays."},
     .escribe = Renombra,
     .estado = HayJugador},
    {.texto = {"F005", "Delete player"},
     .nota = {"N009", "Whoever plays, with all progress."},
     .falta = {"N008", "Nobody plays."},
     .elige = Borra,
     .estado = HayJugador},
};

// --- Credits ---

std::vector<EntradaMenu> LeeCreditos() {
  std::vector<EntradaMenu> entradas;
  const auto arbol = gestorNotacion->CargaFichero("DATA\\MENUS\\CREDITOS.DAT");
  for (int i = 0; arbol && i < arbol->Raiz().NumHijos(); ++i) {
    const ElementoNotacion& linea = *arbol->Raiz().GetHijoPorIndice(i);
    if (linea.NumHijos() != 2) continue;
    entradas.push_back({std::string(linea.GetHijoPorIndice(0)->ComoTexto()),
                        std::string(linea.GetHijoPorIndice(1)->ComoTexto()), false});
  }
  return entradas;
}

EstadoFila HayCreditos() { return Si(!LeeCreditos().empty()); }

// They roll up a plate, and begin anew once the last line has gone.
struct Rodillo {
  std::vector<EntradaMenu> creditos;
  int subido = 0;
} rodillo;

void RuedaCreditos(PantallaConMenu&) {
  if (rodillo.subido++ == 0) rodillo.creditos = LeeCreditos();
}

void PintaCreditos(const AreaDibujo& area) {
  constexpr Rect kPlaca = {270, 108, 346, 316};
  constexpr int kMargen = 16, kPaso = 20, kHueco = 14;
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
  estilo::Placa(area, kPlaca);
  const AreaDibujo dentro = area.Parte(
      {kPlaca.x + kMargen, kPlaca.y + kMargen, kPlaca.ancho - 2 * kMargen, kPlaca.alto - 2 * kMargen});
  int y = dentro.Alto() - rodillo.subido;
  const auto escribe = [&](std::string_view texto, uint16_t color) {
    for (const std::string& linea : PartirTexto(texto, fuente, dentro.Ancho())) {
      estilo::Escribe(dentro, fuente, {0, y, dentro.Ancho(), kPaso}, color, linea, estilo::Lado::Centro);
      y += kPaso;
    }
  };
  for (const EntradaMenu& credito : rodillo.creditos) {
    escribe(credito.texto, estilo::kNota);
    escribe(credito.detalle, estilo::kTexto);
    y += kHueco;
  }
  if (y < 0) rodillo.subido = 0;
}

// --- Decorations, which each difficulty has of its own ---

// Whoever looks at what he won at another one goes on playing his.
std::optional<Dificultad> mirada;
Dificultad Mirada() { return mirada.value_or(DificultadActual()); }
constexpr AjusteMenu kMirada = {static_cast<int>(kDificultades.size()),
                                [] { return static_cast<int>(Mirada()); },
                                [](int numero) { mirada = Dificultad{numero}; },
                                [](int numero) { return TextoDificultad(Dificultad{numero}); }};

std::vector<EntradaMenu> Condecoraciones() {
  constexpr uint16_t kOro = 0xFE60;
  const Dificultad d = Mirada();
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  if (!progreso) return {};
  std::vector<EntradaMenu> entradas;
  const auto anade = [&](std::string que, std::string valor) {
    entradas.push_back({.texto = std::move(que), .detalle = std::move(valor), .activa = false});
  };
  anade(Traduce("F050", "Rank"), EstadisticasMision::TextoRango(EstadisticasMision::RangoPerfil(d)));
  anade(Traduce("F051", "Score"), std::to_string(progreso->total[d]));
  anade(Traduce("F052", "Medals"), std::to_string(progreso->SumaMedallas(d)));
  for (const FichaMision& ficha : gestorAplicacion->Misiones().Fichas()) {
    const ProgresoMision* const m = progreso->BuscaMision(ficha.mision);
    if (!m || m->estadisticas[kPuntuacion][d] <= 0) continue;
    anade(ficha.titulo == " " ? ficha.mision.nombre : ficha.titulo,
          std::to_string(m->estadisticas[kPuntuacion][d]));
    if (m->medalla[d] > 0) entradas.back().color = kOro;
  }
  return entradas;
}

constexpr FilaMenu kCondecoraciones[] = {
    {.texto = {"F001", "Difficulty"},
     .nota = {"N085", "What you won at this difficulty."},
     .ajuste = &kMirada},
    {.entradas = Condecoraciones},
};

// --- The first menu ---

void Sal(PantallaConMenu&, int) { PideSalir(); }

EstadoFila HayTutoriales() { return Si(!Ofrecidas<true>().empty()); }

constexpr FilaMenu kPrincipal[] = {
    {.nota = {"N010", "Choose a mission and play."},
     .falta = {"N011", "First choose who plays."},
     .abre = &kMenuMisiones,
     .estado = HayJugador},
    {.nota = {"N012", "Go on with a saved game."},
     .falta = {"N090", "No game has been saved yet. Those saved together are under Play together."},
     .abre = &kMenuCargar,
     .estado = HayPartidas},
    {.nota = {"N014", "Learn what your people can do."},
     .falta = {"N015", "There are no lessons yet."},
     .abre = &kMenuTutoriales,
     .estado = HayTutoriales},
    {.nota = {"N016", "With others, over a network."},
     .falta = {"N011", "First choose who plays."},
     .abre = &kMenuConexion,
     .estado = HayJugador},
    {.nota = {"N017", "Who plays."}, .abre = &kMenuJugadores},
    {.nota = {"N018", "What the player has won."},
     .falta = {"N008", "Nobody plays."},
     .abre = &kMenuCondecoraciones,
     .estado = HayJugador},
    {.nota = {"N019", "Picture, sound, game and keys."}, .abre = &kMenuOpciones},
    {.nota = {"N020", "Who and what made the game."},
     .falta = {"N021", "DATA\\MENUS\\CREDITOS.DAT is missing."},
     .abre = &kMenuCreditos,
     .estado = HayCreditos},
    {.texto = {"F007", "Quit"}, .nota = {"N022", "Back to the desktop."}, .elige = Sal},
};

}  // namespace

const TablaMenu kMenuPrincipal = {{"MMAI", "Main menu"}, kPrincipal, true};
const TablaMenu kMenuMisiones = {{"MMIS", "Missions"}, kMisiones};
const TablaMenu kMenuTutoriales = {{"F041", "Training"}, kTutoriales};
const TablaMenu kMenuJugadores = {{"MPLA", "Players"}, kJugadores};
const TablaMenu kMenuCondecoraciones = {
    .titulo = {"F006", "Decorations"}, .filas = kCondecoraciones, .alVolver = [] { mirada.reset(); }};
const TablaMenu kMenuCreditos = {{"F042", "Credits"}, {}, true, RuedaCreditos, PintaCreditos,
                                 [] { rodillo = {}; }};
