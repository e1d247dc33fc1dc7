#include "Jugador/Red/SalaRed.h"

#include <algorithm>
#include <utility>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Interfaz/EstiloPanel.h"
#include "Jugador/Red/ChatRed.h"
#include "Mundo/Bicho/CodigosBicho.h"
#include "Mundo/Perfiles/Perfil.h"
#include "Mundo/Trucos.h"

using enum TipoMensajeRed;

namespace {

constexpr std::array<uint16_t, plataforma::kMaxJugadores> kColores = {0xF800, 0x07E0, 0x001F, 0xFFE0,
                                                                      0xF81F, 0x07FF, 0xFFFF, 0x0410};

SalaRed::Ajustes Acota(uint32_t mision, uint32_t dificultad, uint32_t colchon) {
  return {mision, AcotaDificultad(static_cast<int32_t>(dificultad)),
          std::clamp(colchon, 1u, SalaRed::kMaxColchon)};
}

}  // namespace

SalaRed::SalaRed(SesionRed& s, const ListaMisionesRed& l, ChatRed& c, const std::optional<ResumenPartida>& g)
    : sesion(s), lista(l), chat(c), guardada(g) {
  const auto [mision, dificultad, colchon] = sesion.Descripcion().datos;
  ajustes = Acota(mision, dificultad, colchon);
  duenos.fill(ControlPersonajes::kNadie);
  ActualizaJugadores();
  if (const ProgresoPerfil* progreso = perfil->GetProgreso(); progreso && guardada)
    sesion.EnviaAlServidor(
        MensajeRed::ConTextos(SEND_ID_QUICKSAVE, {progreso->textoRed1, progreso->textoRed2}));
}

size_t SalaRed::IndiceJugador(uint32_t id) const {
  return static_cast<size_t>(std::ranges::find(jugadores, id, &JugadorPartida::id) - jugadores.begin());
}

const JugadorPartida* SalaRed::BuscaJugador(uint32_t id) const {
  const size_t i = IndiceJugador(id);
  return i < jugadores.size() ? &jugadores[i] : nullptr;
}

uint16_t SalaRed::ColorJugador(uint32_t id) const {
  const JugadorPartida* const jugador = BuscaJugador(id);
  const size_t color = jugador ? static_cast<size_t>(jugador->color) : 0;
  return kColores[color < kColores.size() ? color : 0];
}

std::optional<SalaRed::Variante> SalaRed::Actualiza() {
  sesion.Recibe();
  if (sesion.jugadoresCambiados) ActualizaJugadores();
  while (auto m = sesion.Saca()) {
    if (m->Tipo() == EMPEZAR_PARTIDA) return m->Get(campo::kVariante) == kGuardada ? kGuardada : kNueva;
    if (!RecibeComun(*m)) Recibe(std::move(*m));
  }
  if (std::exchange(tablaCambiada, false)) EnviaTodo();
  return std::nullopt;
}

void SalaRed::ActualizaJugadores() {
  sesion.jugadoresCambiados = false;
  std::vector<JugadorPartida> nuevos;
  for (const auto& [id, nombre] : sesion.Jugadores()) {
    const JugadorPartida* const conocido = BuscaJugador(id);
    const auto enBando = [&nuevos](int bando) {
      return std::ranges::count(nuevos, bando, &JugadorPartida::datos);
    };
    const int bando = EsVersus() && enBando(0) > enBando(1);  // whoever comes joins the smaller side
    nuevos.push_back(conocido ? *conocido : JugadorPartida{.id = id, .nombre = nombre, .datos = bando});
  }
  jugadores = std::move(nuevos);
  if (!sesion.EsHost()) return;
  for (int32_t& dueno : duenos)
    if (!BuscaJugador(static_cast<uint32_t>(dueno))) dueno = ControlPersonajes::kNadie;
  AsignaColores();
  EnviaTodo();
}

void SalaRed::AsignaColores() {
  for (JugadorPartida& jugador : jugadores)
    for (int32_t color = 0; jugador.color < 0; ++color)
      if (std::ranges::count(jugadores, color, &JugadorPartida::color) == 0) jugador.color = color;
}

void SalaRed::ComparaQuickSaves() {
  const bool antes = quickSaveComun;
  quickSaveComun = Mision() && std::ranges::all_of(jugadores, [this](const JugadorPartida& j) {
                     return IgualSinCaja(j.misionQuickSave, Mision()->mision.nombre) &&
                            !j.idQuickSave.empty() && j.idQuickSave == jugadores[0].idQuickSave;
                   });
  if (quickSaveComun && !antes) DevuelveMandos();
}

// Whoever comes back to a saved game finds his own people, unless others took them meanwhile, or his side.
void SalaRed::DevuelveMandos() {
  if (!guardada) return;
  const auto delEquipo = [this](const JugadorPartida& j) {
    return std::ranges::count(guardada->mandos, j.nombre) > 0;
  };
  if (EsVersus() && !std::ranges::all_of(jugadores, delEquipo))  // older games name all
    for (JugadorPartida& j : jugadores) j.datos = !delEquipo(j);
  for (const size_t i : Personajes()) {  // the host had all who weren't in it
    const auto suyo = std::ranges::find(jugadores, guardada->mandos[i], &JugadorPartida::nombre);
    if (duenos[i] == ControlPersonajes::kNadie && suyo != jugadores.end())
      duenos[i] = static_cast<int32_t>(suyo->id);
  }
}

ResumenPartida::Mandos SalaRed::Mandos() const {
  ResumenPartida::Mandos nombres;
  for (size_t i = 0; i < duenos.size(); ++i)
    if (const JugadorPartida* const dueno = BuscaJugador(static_cast<uint32_t>(duenos[i]));
        dueno && !(EsVersus() && dueno->datos))  // of a duel, those of the squad's side
      nombres[i] = dueno->nombre;
  return nombres;
}

// The host's table is the original: he doesn't wait for his own copies of these, which could be out of date.
void SalaRed::EnviaTodo() {
  ComparaQuickSaves();
  EnviaDatosCheats();
  EnviaDatosPartida();
  for (const JugadorPartida& j : jugadores) {
    sesion.EnviaSoloATodos(
        MensajeRed(SET_COLOR_JUGADOR).PonJugador(j.id).Pon(campo::kDato, static_cast<uint32_t>(j.color)));
    if (EsVersus())
      sesion.EnviaSoloATodos(
          MensajeRed(SET_DATOS_JUGADOR).PonJugador(j.id).Pon(campo::kDato, j.datos != 0).Releva());
  }
}

void SalaRed::EnviaDatosCheats() {
  sesion.EnviaATodos(MensajeRed(SET_DATOS_CHEATS)
                         .Pon(campo::kInvulnerable, trucos.invulnerable)
                         .Pon(campo::kProtas, trucos.invulnerableProtas)
                         .Pon(campo::kInvisible, trucos.invisible)
                         .Pon(campo::kSinDistancia, trucos.sinChequeoDistancia));
}

void SalaRed::EnviaDatosPartida() {
  MensajeRed m(SET_DATOS_PARTIDA);
  for (size_t i = 0; i < duenos.size(); ++i) m.Pon(campo::Dueno(i), static_cast<uint32_t>(duenos[i]));
  m.Pon(campo::kMision, ajustes.mision).Pon(campo::kQuickSaveComun, quickSaveComun);
  sesion.EnviaSoloATodos(m.Pon(campo::kOpcion1, static_cast<uint32_t>(ajustes.dificultad))
                             .Pon(campo::kOpcion2, ajustes.ticksColchon));
}

void SalaRed::LeeDatosPartida(const MensajeRed& m) {
  for (size_t i = 0; i < duenos.size(); ++i) PonDueno(i, static_cast<int32_t>(m.Get(campo::Dueno(i))));
  ajustes = Acota(m.Get(campo::kMision), m.Get(campo::kOpcion1), m.Get(campo::kOpcion2));
  quickSaveComun = m.Get(campo::kQuickSaveComun);
}

// Whoever loses one of his people to another player reads it.
void SalaRed::PonDueno(size_t personaje, int32_t id) {
  const JugadorPartida* const otro = BuscaJugador(static_cast<uint32_t>(id));
  const auto yo = static_cast<int32_t>(sesion.IdLocal());
  if (std::exchange(duenos[personaje], id) != yo || id == yo || !otro) return;
  const std::string_view token = ControlPersonajes::kPersonajes[personaje];
  chat.AnadeLinea(otro->nombre + " " + tablaCadenas->GetTextoO("SAQU", "has taken") + " " +
                      panel::Nombre(RosterAliados::IndicePorNombre(token), token) + ".",
                  ColorJugador(otro->id));
}

bool SalaRed::RecibeComun(const MensajeRed& m) {
  if (m.Tipo() == CHAT) chat.AnadeLinea(m.Texto(0), ColorJugador(m.emisor));
  if (m.Tipo() != SET_COLOR_JUGADOR) return m.Tipo() == CHAT;
  if (JugadorPartida* const jugador = Busca(m.Jugador()))
    jugador->color = static_cast<int32_t>(m.Get(campo::kDato));
  return true;
}

void SalaRed::Recibe(MensajeRed m) {
  JugadorPartida* const emisor = Busca(m.emisor);
  if (!emisor || empezada) return;
  switch (m.Tipo()) {
    case SET_DATOS_PARTIDA: return LeeDatosPartida(m);
    case SET_ALIADO_ESCOGIDO:
      if (const uint32_t i = m.Get(campo::kPersonaje); i < duenos.size()) {
        const auto id = static_cast<int32_t>(m.emisor);
        PonDueno(i, duenos[i] == id ? ControlPersonajes::kNadie : id);
        tablaCambiada = true;
      }
      break;
    case SET_DATOS_JUGADOR:
      if (JugadorPartida* const jugador = Busca(m.Jugador())) jugador->datos = m.Get(campo::kDato) != 0;
      tablaCambiada = sesion.EsHost();
      break;
    case SET_DATOS_CHEATS:
      trucos.invulnerable = m.Get(campo::kInvulnerable);
      trucos.invulnerableProtas = m.Get(campo::kProtas);
      trucos.invisible = m.Get(campo::kInvisible);
      trucos.sinChequeoDistancia = m.Get(campo::kSinDistancia);
      break;
    case SEND_ID_QUICKSAVE:
      emisor->idQuickSave = m.Texto(0);
      emisor->misionQuickSave = m.Texto(1);
      tablaCambiada = sesion.EsHost();
      break;
    default: break;
  }
}

std::vector<size_t> SalaRed::PersonajesDe(const MisionRed* mision) {
  const ListaMisiones& campana = gestorAplicacion->Misiones();
  const FichaMision* const ficha = mision ? campana.GetMision(campana.IndiceDe(mision->mision)) : nullptr;
  constexpr auto& kTodos = ControlPersonajes::kPersonajes;
  std::vector<size_t> indices;
  if (!ficha || ficha->aliados.empty()) {
    for (size_t i = 0; i < kTodos.size(); ++i) indices.push_back(i);
    return indices;
  }
  for (const Nombre32& quien : ficha->aliados) {
    const auto cual = std::ranges::find_if(kTodos, [&](auto nombre) { return IgualSinCaja(quien, nombre); });
    if (cual != kTodos.end()) indices.push_back(static_cast<size_t>(cual - kTodos.begin()));
  }
  return indices;
}

void SalaRed::EnviaAliadoEscogido(size_t personaje) {
  sesion.EnviaAlServidor(
      MensajeRed(SET_ALIADO_ESCOGIDO).Pon(campo::kPersonaje, static_cast<uint32_t>(personaje)));
}

void SalaRed::EnviaDatosJugador(int32_t bando) {
  sesion.EnviaAlServidor(MensajeRed(SET_DATOS_JUGADOR)
                             .PonJugador(sesion.IdLocal())
                             .Pon(campo::kDato, static_cast<uint32_t>(bando)));
}

bool SalaRed::PuedeEmpezar() const {
  if (!EsVersus())
    return std::ranges::any_of(duenos, [](int32_t d) { return d != ControlPersonajes::kNadie; });
  return std::ranges::count(jugadores, 0, &JugadorPartida::datos) > 0 &&
         std::ranges::count(jugadores, 1, &JugadorPartida::datos) > 0;
}

void SalaRed::PonDificultad(Dificultad dificultad) {
  ajustes.dificultad = dificultad;
  EnviaDatosPartida();
}

void SalaRed::EmpiezaPartida(Variante variante) {
  if (std::exchange(empezada, true)) return;
  sesion.CierraEntradas();
  if (sesion.jugadoresCambiados) ActualizaJugadores();
  // One whom nobody has taken would stand about for the whole mission, and so would a player without anybody.
  for (const size_t i : Personajes()) {
    const auto sinNadie = [this](const JugadorPartida& j) {
      return std::ranges::count(duenos, static_cast<int32_t>(j.id)) == 0;
    };
    const auto suyo = std::ranges::find_if(jugadores, sinNadie);
    if (duenos[i] == ControlPersonajes::kNadie && suyo != jugadores.end())
      duenos[i] = static_cast<int32_t>(suyo->id);
  }
  std::ranges::replace(duenos, ControlPersonajes::kNadie, static_cast<int32_t>(sesion.IdLocal()));
  // The game stands whenever an order comes late for its tick: a long line needs more than the settings say.
  constexpr uint32_t kMsTick = 40, kMsRelevo = 2 * kMsTick;  // the host passes orders on once a frame
  if (const uint32_t ms = sesion.MsIdaYVuelta(); ms > kMsTick)
    ajustes.ticksColchon =
        std::clamp((ms + ms / 8 + kMsRelevo) / kMsTick + 1, ajustes.ticksColchon, kMaxColchon);
  EnviaDatosPartida();
  sesion.EnviaATodos(MensajeRed(EMPEZAR_PARTIDA).Pon(campo::kVariante, quickSaveComun ? variante : kNueva));
}

void SalaRed::ReparteMandos() const {
  controlPersonajes->enRed = true;
  if (EsVersus())
    controlPersonajes->EmpiezaVersus(BuscaJugador(sesion.IdLocal())->datos, 0);
  else
    controlPersonajes->EmpiezaCooperativa(duenos);
}
