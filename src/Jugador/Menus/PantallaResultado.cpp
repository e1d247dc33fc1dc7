#include "Jugador/Menus/PantallaResultado.h"

#include <algorithm>
#include <utility>

#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/Menus.h"
#include "Jugador/Menus/PartidasGuardadas.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/LibreriaGrafica/TextoPartido.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Mundo.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

const FichaMision* Ficha() {
  const ListaMisiones& lista = gestorAplicacion->Misiones();
  return lista.GetMision(lista.IndiceDe(partida->GetMision()));
}

// Lessons have neither score nor campaign: they lead back to their list.
bool EsLeccion() { return gestorAplicacion->Misiones().EsLeccion(partida->GetMision()); }

// --- What the player can do ---

void Sigue(PantallaConMenu& p, int) { static_cast<PantallaResultado&>(p).PasaHoja(); }

void Reinicia(PantallaConMenu& pantalla, int) {
  if (HayPartidaRed())
    PreguntaSiRecomienza(pantalla, false);
  else if (static_cast<PantallaResultado&>(pantalla).SePuedeSeguir())
    PreguntaSiReinicia(pantalla, 0);
  else
    campana::ArrancaMision();
}

// A network game, which ends for all with whoever leaves it. Whoever is left alone has only his page.
bool HayOtros() { return HayPartidaRed() && partidaRed->SePuedeSeguir(); }

void PreguntaSiSale(PantallaConMenu& pantalla) {
  pantalla.Pregunta(
      Traduce("Q037", "Leave now?") + (HayOtros() ? " " + Traduce("N054", "The game ends for all.") : ""),
      {Traduce("F013", "Leave"), Traduce("Q025", "Stay")}, [](int respuesta) {
        if (respuesta == 0) gestorAplicacion->PideTerminaPartida();
      });
}

void Termina(PantallaConMenu& pantalla, int) {
  const auto& pagina = static_cast<PantallaResultado&>(pantalla);
  if (HayOtros() && !pagina.Gana())
    PreguntaSiSale(pantalla);
  else if (!HayPartidaRed() && pagina.SePuedeSeguir())
    PreguntaSiTermina(pantalla, 0);
  else
    gestorAplicacion->PideTerminaPartida();
}

void AbreGuardadas(PantallaConMenu& pantalla, int) {
  if (!static_cast<PantallaResultado&>(pantalla).SePuedeSeguir()) return pantalla.Abre(kMenuCargar);
  pantalla.Pregunta(Traduce("Q046", "Load a game? What you didn't save is lost."),
                    {Traduce("MSDA", "Load game"), Traduce("F008", "Play on")}, [&pantalla](int respuesta) {
                      if (respuesta == 0)
                        pantalla.Abre(kMenuCargar);
                      else
                        gestorAplicacion->PideJuego();
                    });
}

void Siguiente(PantallaConMenu&, int) { campana::SiguienteMision(mundo->Reglas().AbreSecundaria()); }

EstadoFila HaySiguiente() {
  if (HayPartidaRed()) return EstadoFila::Oculta;
  return Si(perfil->BuscaSiguienteMision(mundo->Reglas().AbreSecundaria()).has_value());
}

// Whoever begins with the lessons is led on to the campaign.
const FichaMision* PrimeraMision() { return gestorAplicacion->Misiones().GetMision(0); }

void JuegaLaPrimera(PantallaConMenu&, int) {
  perfil->mision = PrimeraMision()->mision;
  campana::ArrancaMision();
}

EstadoFila FaltaLaPrimera() {
  const ProgresoPerfil* const progreso = perfil->GetProgreso();
  if (HayPartidaRed() || !progreso || !PrimeraMision()) return EstadoFila::Oculta;
  const ProgresoMision* const suya = progreso->BuscaMision(PrimeraMision()->mision);
  const bool ganada =
      suya && std::ranges::any_of(suya->mejorTiempo, [](const auto& t) { return t.has_value(); });
  return ganada ? EstadoFila::Oculta : EstadoFila::Activa;
}

// Whoever played one with others came from their lobby. Behind the last one nothing else leads on.
template <bool leccion>
EstadoFila Solo() {
  if ((EsLeccion() && !HayPartidaRed()) != leccion) return EstadoFila::Oculta;
  const bool fin = mundo->Reglas().alGanar && HaySiguiente() == EstadoFila::Gris &&
                   (!leccion || FaltaLaPrimera() == EstadoFila::Oculta);
  return fin ? EstadoFila::Marcada : EstadoFila::Activa;
}

EstadoFila HayPartidaComun() {
  return HayOtros() && partidaRed->Sala()->quickSaveComun ? EstadoFila::Activa : EstadoFila::Oculta;
}

// Its key asks nobody, as in play.
void CargaLaRapida() {
  if (!HayPartidaRed())
    OrdenesTeclado(OrdenJuego::QUICK_LOAD);
  else if (HayPartidaComun() == EstadoFila::Activa)
    partidaRed->PideRecomienzo(PartidaRed::kCargar);
}

constexpr FilaMenu kOtraVez = {.texto = {"F012", "Begin again"},
                               .nota = {"N032", "From the very start."},
                               .elige = Reinicia,
                               .estado =
                                   [] {
                                     return HayPartidaRed() && !HayOtros() ? EstadoFila::Oculta
                                                                           : EstadoFila::Activa;
                                   }},
                   kSalir = {.texto = {"F037", "Main menu"},
                             .nota = {"N072", "Leave the mission."},
                             .elige = Termina,
                             .estado = Solo<false>},
                   kALaLista = {.texto = {"F041", "Training"},
                                .nota = {"N081", "Back to the list of lessons."},
                                .elige = Termina,
                                .estado = Solo<true>};

// All of these pages have their rows in one order: on with the game, once more, out of it.
constexpr FilaMenu kContratiempo[] = {
    {.texto = {"F008", "Play on"},
     .nota = {"N024", "Esc does the same."},
     .elige = [](PantallaConMenu& p, int) { p.Vuelve(); }},
    kOtraVez,
    {.texto = {"MSDA", "Load game"},
     .nota = {"N012", "Go on with a saved game."},
     .falta = {"N013", "No game has been saved yet."},
     .elige = AbreGuardadas,
     .estado = [] { return HayPartidaRed() ? EstadoFila::Oculta : HayPartidas(); }},
    {.texto = {"F022", "Load"},
     .nota = {"N052", "Back to where you last saved together."},
     .elige = [](PantallaConMenu& p, int) { PreguntaSiRecomienza(p, true); },
     .estado = HayPartidaComun},
    kSalir,
    kALaLista,
};
constexpr FilaMenu kSeguir[] = {{.texto = {"F038", "Go on"}, .elige = Sigue}};
constexpr FilaMenu kGanada[] = {
    {.texto = {"F039", "Next mission"},
     .nota = {"N074", "The campaign goes on."},
     .falta = {"N075", "This was the last one."},
     .elige = Siguiente,
     .estado = HaySiguiente},
    kOtraVez,
    kSalir,
};
constexpr FilaMenu kAprendida[] = {
    {.texto = {"F054", "Next lesson"},
     .nota = {"N082", "The next one on the list."},
     .falta = {"N075", "This was the last one."},
     .elige = Siguiente,
     .estado = HaySiguiente},
    {.texto = {"F055", "First mission"},
     .nota = {"N088", "Play the first mission of the campaign, which teaches as it goes."},
     .elige = JuegaLaPrimera,
     .estado = FaltaLaPrimera},
    kOtraVez,
    kSalir,
    kALaLista,
};

// The loser's pages are those of a win, but for how they begin. A duel has no score.
bool PierdeDuelo() { return mundo->Reglas().finMision.Mostrado() == Desenlace::DueloPerdido; }

constexpr TablaMenu kMenuContratiempo = {{"RES1", "Something is amiss"}, kContratiempo, true},
                    kMenuFracaso = {{"RES2", "Mission failed"}, std::span(kContratiempo).subspan(1), true},
                    kMenuSuspensa = {{"RES6", "Lesson failed"}, std::span(kContratiempo).subspan(1), true},
                    kMenuExito = {{"RES3", "Mission complete"}, kSeguir, true},
                    kMenuDueloPerdido = {{"RES5", "The duel is over"}, kSeguir, true},
                    kMenuAprendida = {{"RES4", "Lesson complete"}, kAprendida, true},
                    kMenuEstadisticas = {{"REST", "Statistics"}, kSeguir, true},
                    kMenuFinDuelo = {{"REST", "Statistics"}, kGanada, true},
                    kMenuPuntuacion = {{"RPUN", "Score"}, kGanada, true};

// --- What he reads, on a plate beside that ---

constexpr Rect kPlaca = {300, 108, 316, 316};
constexpr int kMargen = 16, kAltoLinea = 22, kLadoCasilla = 8, kPasoCasilla = 11;
constexpr int kAnchoNota = EstadisticasMision::kNotaMaxima * kPasoCasilla;

struct Linea {
  std::string texto, valor = {};
  int nota = 0;
};

std::vector<Linea> LineasTexto(std::string_view texto) {
  std::vector<Linea> lineas;
  if (const FichaMision* ficha = Ficha()) lineas = {{ficha->titulo}, {}};
  for (std::string& l : PartirTexto(texto, *gestorAplicacion->Fuentes().fuente14, kPlaca.ancho - 2 * kMargen))
    lineas.push_back({std::move(l)});
  return lineas;
}

// The mission counts for the squad's side. In a duel there are no soldiers who would count whom they see, and
// somebody may have played the other side, for which nobody counts who was tied up.
std::vector<Linea> LineasEstadisticas(const EstadisticasMision& e) {
  using enum EstadisticasMision::Clase;
  const bool enElOtro = controlPersonajes->Versus() && controlPersonajes->GetBando() != 0;
  const EstadisticasMision& todo = mundo->Reglas().puntuacion;  // the last bomb's victims fall behind the win
  const auto& suyo = todo.De(enElOtro ? kAlemanes : kEquipo);
  int64_t enemigos = todo.De(kAlemanes).bajas;
  int64_t propios = int64_t{todo.De(kEquipo).bajas} + todo.De(kAliados).bajas;
  // Whoever can still be brought back isn't counted as dead, but when the mission is over nobody does it.
  propios += std::ranges::count_if(mundo->Bichos(), [](const Bicho* b) {
    return b->GetBandoInicial() == Bando::Aliado && b->tipoColision == TipoColision::Peaton &&
           (b->estado & Bicho::kMuerto) && PuedeRevivir(*b);
  });
  if (enElOtro) std::swap(enemigos, propios);

  std::vector<Linea> lineas{{Traduce("E001", "Time"), TextoTiempo(e.TiempoEmpleado())}};
  const auto pon = [&](const TextoMenu& t, int64_t n) { lineas.push_back({Traduce(t), std::to_string(n)}); };
  pon({"E006", "Games loaded"}, e.cargas);
  if (!controlPersonajes->Versus()) pon({"E002", "Times seen"}, e.Valor(Criterio::VecesVisto));
  pon({"E007", "Hits dealt, knock-outs apart"}, suyo.impactosDados);
  pon({"E008", "Hits taken"}, suyo.impactosRecibidos);
  pon({"E009", "Enemy losses"}, enemigos);  // also those whom nobody has hit
  if (!enElOtro) pon({"E010", "Enemies tied up"}, e.Valor(Criterio::Amordazados));
  pon({"E011", "Own losses"}, propios);
  return lineas;
}

std::vector<Linea> LineasPuntuacion(const EstadisticasMision& e) {
  constexpr std::array<TextoMenu, kNumCriterios> kNombres{{{"E001", "Time"},
                                                           {"E012", "Side objectives"},
                                                           {"E013", "Enemies down"},
                                                           {"E014", "Without a shot"},
                                                           {"E015", "Tied up"},
                                                           {"E016", "Damage taken"},
                                                           {"E002", "Times seen"},
                                                           {"E017", "Places visited"}}};
  std::vector<Linea> lineas;
  for (int i = 0; i < kNumCriterios; ++i)
    if (const Criterio c{i}; const int nota = e.Nota(c))
      lineas.push_back({Traduce(kNombres[i]),
                        c == Criterio::Tiempo ? TextoTiempo(e.TiempoEmpleado()) : std::to_string(e.Valor(c)),
                        nota});
  if (!lineas.empty()) lineas.emplace_back();
  lineas.push_back({Traduce("E004", "Score"), e.Puntuacion() ? "" : Traduce("E003", "none"), e.Puntuacion()});
  // For which it counts: the lowest that was played.
  const Dificultad nivel = partida->GetDificultadJugada();
  lineas.push_back({Traduce("F001", "Difficulty"), TextoDificultad(nivel)});
  lineas.push_back(
      {Traduce("E005", "Rank"), EstadisticasMision::TextoRango(EstadisticasMision::RangoPerfil(nivel))});
  if (!controlPersonajes->EsJugadorPrincipal())
    lineas.push_back({Traduce("E018", "Recorded for the host alone.")});
  return lineas;
}

void PintaLinea(const AreaDibujo& area, Rect sitio, const Linea& linea) {
  const Fuente& fuente = *gestorAplicacion->Fuentes().fuente14;
  estilo::Escribe(area, fuente, sitio, estilo::kTexto, linea.texto);
  if (linea.nota) sitio.ancho -= kAnchoNota + kLadoCasilla;
  estilo::Escribe(area, fuente, sitio, estilo::kFoco, linea.valor, estilo::Lado::Derecho);
  for (int i = 0; linea.nota && i < EstadisticasMision::kNotaMaxima; ++i)
    area.RellenaRect({sitio.x + sitio.ancho + (i + 1) * kPasoCasilla,
                      sitio.y + (sitio.alto - kLadoCasilla) / 2, kLadoCasilla, kLadoCasilla},
                     i < linea.nota ? estilo::kFoco : estilo::kGris);
}

void PintaLineas(const AreaDibujo& area, const std::vector<Linea>& lineas) {
  const int alto = std::min(kPlaca.alto, static_cast<int>(lineas.size()) * kAltoLinea + 2 * kMargen);
  estilo::Placa(area, {kPlaca.x, kPlaca.y, kPlaca.ancho, alto});
  for (int y = kPlaca.y + kMargen; const Linea& linea : lineas) {
    PintaLinea(area, {kPlaca.x + kMargen, y, kPlaca.ancho - 2 * kMargen, kAltoLinea}, linea);
    y += kAltoLinea;
  }
}

}  // namespace

void PantallaResultado::PonFinal(const FinalMision& cual) {
  final = cual;
  hoja = Hoja::Texto;
  perfil->mision = partida->GetMision();
  PonTextoSuyo();
}

// A mission's own texts may say what its win has changed, and advise whoever has lost it. Lessons share
// theirs, so they tell the first clue that still holds again.
void PantallaResultado::PonTextoSuyo() {
  constexpr std::string_view kAlGanar = "GANA", kAlPerder = "PIER";
  const TablaCadenas& textos = partida->GetTextos();
  if (mundo->Reglas().finMision.Mostrado() == Desenlace::Cumplida)
    final.texto = textos.GetTextoO(kAlGanar, final.texto);
  if (Gana() || SePuedeSeguir()) return;
  const auto infos = mundo->Reglas().infoJug.Infos();
  const auto pista = std::ranges::find_if(
      infos, [](const InfoJug& info) { return info.tipo == TipoInfo::Pista && info.visible; });
  if (textos.Tiene(IdTextoDe(kAlPerder)))
    final.texto += " " + textos.GetTextoPorClave(kAlPerder);
  else if (EsLeccion() && pista != infos.end())
    final.texto += " " + gestorAplicacion->Mapeador().ConTeclas(textos.GetTextoO(pista->nombre, ""));
}

void PantallaResultado::PasaHoja() {
  hoja = hoja == Hoja::Texto ? Hoja::Estadisticas : Hoja::Puntuacion;
  PantallaConMenu::Entra();
}

const TablaMenu& PantallaResultado::Primero() const {
  if (Gana() && EsLeccion()) return kMenuAprendida;
  if (Gana())
    return hoja == Hoja::Texto          ? PierdeDuelo() ? kMenuDueloPerdido : kMenuExito
           : hoja == Hoja::Estadisticas ? QuedanHojas() ? kMenuEstadisticas : kMenuFinDuelo
                                        : kMenuPuntuacion;
  return SePuedeSeguir() ? kMenuContratiempo : EsLeccion() ? kMenuSuspensa : kMenuFracaso;
}

void PantallaResultado::Fuera() {
  if (QuedanHojas()) return PasaHoja();
  if (SePuedeSeguir()) return gestorAplicacion->PideJuego();
  if (Gana()) return gestorAplicacion->PideTerminaPartida();  // nothing can be lost
  PreguntaSiSale(*this);
}

bool PantallaResultado::QuedanHojas() const {
  const Hoja ultima = controlPersonajes->Versus() ? Hoja::Estadisticas : Hoja::Puntuacion;
  return Gana() && hoja != ultima && !EsLeccion();
}

bool PantallaResultado::SePuedeSeguir() const {
  return final.pagina == PaginaResultado::Contratiempo && !mundo->Reglas().finMision.MisionPerdida();
}

void PantallaResultado::Entra() {
  PantallaConMenu::Entra();
  frames = 0;
  gestorAplicacion->OlvidaAvisosDeMision();
  contenedorFondo = std::make_unique<LibreriaGrafica>();
  contenedorFondo->Carga("DATA\\MENUS\\RESULTADO.GRL");
  contenedorFondo->CalculaPaletas();
  graficoFondo = contenedorFondo->BuscaGrafico(Gana() && !PierdeDuelo() ? "EXITO" : "FRACASO");
  if (!graficoFondo) graficoFondo = gestorAplicacion->Cursores().BuscaGrafico("INTENDENCIA");
}

// Who took part, above the plate; more than there is room for overlap.
void PantallaResultado::PintaAliados(const AreaDibujo& area) const {
  constexpr int kAncho = CarasEquipo::kAncho, kAlto = CarasEquipo::kAlto, kPaso = kAncho + 6;
  const FichaMision* const ficha = Ficha();
  std::vector<const Grafico*> retratos;
  if (ficha)
    for (const Nombre32& quien : ficha->aliados)
      if (const Grafico* cara = gestorAplicacion->Caras().De(quien.Vista())) retratos.push_back(cara);
  const int otros = std::max(1, static_cast<int>(retratos.size()) - 1);
  Rect sitio{kPlaca.x, kPlaca.y - kAlto - 10, kAncho, kAlto};
  for (const Grafico* cara : retratos) {
    area.PintaGrafico(sitio.x, sitio.y, cara);
    area.Marco(sitio, estilo::kSombra);
    sitio.x += std::min(kPaso, (kPlaca.ancho - kAncho) / otros);
  }
}

void PantallaResultado::Sale() {
  graficoFondo = nullptr;
  contenedorFondo.reset();
  PantallaConMenu::Sale();
}

void PantallaResultado::Actualiza() {
  if (HayPartidaRed()) Refresca();  // the others may have left
  PantallaConMenu::Actualiza();
  ++frames;
  dispositivoRaton->ReiniciaInactividad();  // no demonstration takes its place
}

// It comes up unasked. What the player does before he can have seen it is meant for what was there: a whole
// double click on the ground, too.
void PantallaResultado::RecibeEvento(const EventoInput& evento) {
  constexpr int kFramesHastaVerla = 25;
  if (frames < kFramesHastaVerla) return;
  if (evento.tipo == TipoInput::IzquierdoPulsado && QuedanHojas() && !ventanas.Manejador()) return PasaHoja();
  if (!ventanas.Manejador() && SuTecla(OrdenJuego::QUICK_LOAD, evento)) return CargaLaRapida();
  if (HayOtros() && SuTecla(OrdenJuego::TECLEAR_CHAT, evento)) return partidaRed->AbreChat();
  PantallaConMenu::RecibeEvento(evento);
}

void PantallaResultado::Pinta(const AreaDibujo& area) {
  const AreaDibujo medio = area.Parte(estilo::EnMedio());
  area.RellenaRect({0, 0, area.Ancho(), area.Alto()}, graficoFondo ? 0 : AreaDibujo::ColorRGB(64, 64, 64));
  if (graficoFondo) medio.PintaGrafico(graficoFondo->puntoX, graficoFondo->puntoY, graficoFondo);
  const auto& e = mundo->Reglas().alGanar;  // without a win there is only the text
  if (EnElPrimero()) {
    PintaAliados(medio);
    PintaLineas(medio, hoja == Hoja::Texto          ? LineasTexto(final.texto)
                       : hoja == Hoja::Estadisticas ? LineasEstadisticas(*e)
                                                    : LineasPuntuacion(*e));
  }
  ventanas.Pinta(area);
}
