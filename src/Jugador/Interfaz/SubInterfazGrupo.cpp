#include "Jugador/Interfaz/SubInterfazGrupo.h"

#include <algorithm>
#include <array>
#include <utility>

#include "Base/utils/FlujoMemoria.h"
#include "Cosas/Escondites/ComporEscondite.h"
#include "Cosas/Transportes/ComporAscensor.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Gente/Acciones/AccionesAndar.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/HerramientaGrupoDisparaABichoRaw.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Sector.h"

namespace {

// Ways, and places for several. Of everything else one takes care for all.
bool EsParaTodos(VerboOrden verbo) {
  using enum VerboOrden;
  constexpr std::array kTodos{USA_TRANSFER,
                              USA_TRANSFER_SUMERGIDO,
                              USA_TRANSFER_ACUATICO,
                              CUELATE_POR_TRANSFER,
                              SALTA_POR_VENTANA_CON_IMPULSO,
                              SALTA_POR_VENTANA_A_ESCALA,
                              SALTA_POR_VENTANA_A_GANCHO,
                              SALTA_POR_VENTANA_A_CABLE,
                              SALTA_POR_VENTANA_A_CANALON,
                              SALTA_POR_VENTANA_A_FACHADA,
                              USA_ESCALA,
                              USA_ACCESO_A_ESCALA,
                              USA_GARFIO,
                              USA_ASCENSOR,
                              USA_POSTE_CON_CABLE,
                              USA_TRAMPOLIN,
                              MONTA_VEHICULO,
                              MONTA_INTERIOR_VEHICULO,
                              SAL_POR_ESCOTILLA,
                              ESCONDETE,
                              TIRA_MUERTO};
  return std::ranges::count(kTodos, verbo) > 0;
}

bool VaAUnPunto(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == VETE_A_PUNTO || verbo == NADA_A_PUNTO || verbo == SAL_DEL_AGUA_EN_PUNTO;
}

bool NoLlegaria(Cursor cursor) {
  using enum Cursor;
  return cursor == SinPaso || cursor == SinSuelo || cursor == NoLlega || cursor == NoMonta ||
         cursor == NoGobierna || cursor == Estropeado || cursor == NoTodos;
}

bool Llega(const Bicho& uno, const Sector* alli) {
  return !uno.GetTransporte() && alli && uno.GetEscenario() == alli->escenario->indice &&
         !SinPasoHasta(uno, *alli);
}

// Both are on foot, and the one gets to where the other is.
bool EstaCon(const Bicho& uno, const Bicho& otro) {
  return !otro.GetTransporte() && Llega(uno, EnElSuelo(otro) ? SueloDePartida(otro) : otro.GetSector());
}

std::optional<PosicionMundo> LoMasCerca(const Bicho& uno, const PosicionMundo& lugar, bool corre) {
  const ComporUsuario* const suyo = UsuarioDe(uno);
  return suyo ? suyo->LoMasCerca(PisableJuntoA(*suyo, lugar, corre).value_or(lugar), corre) : std::nullopt;
}

bool Cuelga(const Bicho* bicho) { return bicho->estadoFisico == EstadoFisico::PasandoCable; }

bool Trepa(const Bicho& bicho) {
  using enum EstadoFisico;
  const EstadoFisico fisico = bicho.estadoFisico;
  return fisico == Escalando || fisico == Trepando || fisico == EscalandoMuro || fisico == EnGancho;
}

bool EnVehiculo(const SubInterfazBicho* panel) {
  return panel->GetBicho()->GetTransporte() && !AscensorDe(*panel->GetBicho());
}

}  // namespace

std::vector<Bicho*> Seleccionables(const std::vector<Ref<Bicho>>& bichos) {
  std::vector<Bicho*> quedan;
  for (Bicho* const bicho : bichos)
    if (bicho && EsSeleccionable(*bicho)) quedan.push_back(bicho);
  return quedan;
}

void SerializaLista(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos) {
  bichos.resize(flujo.Cuenta(bichos.size()));
  for (Ref<Bicho>& bicho : bichos) SerializaRef(flujo, bicho);
}

void SubInterfazGrupo::PonMiembros(std::span<Bicho* const> nuevos) {
  Deselecciona();
  miembros.assign(nuevos.begin(), nuevos.end());
}

void SubInterfazGrupo::Serializa(FlujoMemoria& flujo) {
  SerializaLista(flujo, miembros);
  SubInterfaz::Serializa(flujo);
}

// --- Whom a click is for ---

// Drawn pistols count only while all have both feet on the ground.
bool SubInterfazGrupo::Disparan() const {
  using enum EstadoFisico;
  return GetSeleccionado() && std::ranges::none_of(GetMiembros(), [](const Bicho* b) {
           const EstadoFisico fisico = b->estadoFisico;
           return b->GetTransporte() || fisico == Escalando || fisico == Trepando ||
                  fisico == EscalandoMuro || fisico == Nadando;
         });
}

// As far as its master does; without him it goes nowhere.
bool SubInterfazGrupo::VaConSuDueno(const Bicho& perro) const {
  const Bicho* const dueno = perro.personaje->dueno;
  return dueno && ContieneBicho(*dueno);
}

// All but those who lean out of a window, and whoever rides where somebody else drives or the others walk: he
// would fire there.
SubInterfazGrupo::Suyos SubInterfazGrupo::Atentos() const {
  const std::vector<Bicho*> todos = GetMiembros();
  const auto monta = [](const Bicho* b) { return b->GetTransporte() && !AscensorDe(*b); };
  const auto guia = [](const Bicho* b) {
    return HerramientaABordo(*b) == GetHerramienta(Herramienta::ConduceAPunto);
  };
  const bool otroLoHace = std::ranges::any_of(todos, [&](const Bicho* b) { return !monta(b) || guia(b); });
  Suyos atentos;
  for (const Bicho* const miembro : todos) {
    const bool deMas = monta(miembro) && !guia(miembro) && otroLoHace;
    const bool perroSolo = RosterAliados::IndiceDeBicho(*miembro) == Rol::Canelo && !VaConSuDueno(*miembro);
    const auto panel = std::ranges::find(paneles, miembro, &SubInterfazBicho::GetBicho);
    if (panel != paneles.end() && MiembroDisponible(*miembro) && EstaEnDistanciaDeControl(*miembro) &&
        !(miembro->marcas & kMarcaDetenido) && !deMas && !perroSolo)
      atentos.push_back(panel->get());
  }
  return atentos;
}

// Whoever hangs on a cable would slide to its end, or let go and fall: that is for those alone who are told
// so.
SubInterfazGrupo::Suyos SubInterfazGrupo::SinQuienCuelga() const {
  Suyos suyos = Atentos();
  if (!std::ranges::all_of(GetMiembros(), Cuelga))
    std::erase_if(suyos, [](const SubInterfazBicho* panel) { return Cuelga(panel->GetBicho()); });
  return suyos;
}

// None when they could do nothing with what is pointed at, and would only walk up to it.
std::optional<SubInterfazGrupo::Reparto> SubInterfazGrupo::Usan(const InfoPuntero& info) const {
  if (!info.bicho) return {};
  Suyos usan, vienen;                               // these out of the water, or off a ladder
  std::optional<Reparto> rehusa;                    // by whoever can't, though it is meant for him
  std::vector<std::pair<Bicho*, Cursor>> noPueden;  // those who don't come along if the others use it
  for (SubInterfazBicho* const panel : Atentos()) {
    Bicho& miembro = *panel->GetBicho();
    if (miembro.GetTransporte()) continue;
    const Cursor suyo = panel->GetCursor(info);
    if (panel->ActuaSobre(info)) {
      usan.push_back(panel);
    } else if (EsDeMarcha(suyo) || panel->OrdenAlClic(info).verbo != VerboOrden::NULO) {
      if (EnElSuelo(miembro))
        noPueden.emplace_back(&miembro, Cursor::NoTodos);
      else if (!Cuelga(&miembro))
        vienen.push_back(panel);
    } else {
      if (NoLlegaria(suyo)) noPueden.emplace_back(&miembro, suyo);
      if (!rehusa) rehusa = Reparto{suyo, {}};
    }
  }
  if (usan.empty()) return rehusa;
  const auto lejos = [&](const SubInterfazBicho* panel) {
    const Bicho& miembro = *panel->GetBicho();
    return std::pair(miembro.GetEscenario() != info.bicho->GetEscenario(),
                     LongitudCuadrada(miembro.GetPosicion() - info.bicho->GetPosicion()));
  };
  SubInterfazBicho* const primero = *std::ranges::min_element(usan, {}, lejos);
  const VerboOrden verbo = primero->OrdenAlClic(info).verbo;
  const Cursor cursor = primero->GetCursor(info);
  if (!EsParaTodos(verbo)) return Reparto{cursor, {primero}};
  // One from each end of a ladder would only change places.
  if (verbo != VerboOrden::MONTA_VEHICULO)
    std::erase_if(usan, [&](auto* panel) {
      const Bicho &miembro = *panel->GetBicho(), &cercano = *primero->GetBicho();
      return panel != primero && miembro.GetEscenario() == cercano.GetEscenario() &&
             !EstaCon(miembro, cercano);
    });
  if (verbo == VerboOrden::ESCONDETE) {
    const auto* const escondite = info.bicho->Datos<Escondite>();
    if (escondite && usan.size() > escondite->PlazasLibres()) usan.resize(escondite->PlazasLibres());
    return Reparto{cursor, usan};
  }
  Reparto uso{cursor, {}};
  for (const auto& [miembro, suyo] : noPueden) {
    if (std::ranges::any_of(usan, [&](auto* panel) { return EstaCon(*miembro, *panel->GetBicho()); }))
      return Reparto{suyo, {}, {miembro}};
    uso.impedidos.push_back(miembro);
  }
  if (verbo == VerboOrden::MONTA_VEHICULO) {  // as far as its seats go: first one who can drive it
    Habitaculo& cabina = *info.bicho->habitaculo;
    std::ranges::stable_partition(usan,
                                  [&](auto* panel) { return cabina.PuedeConducirlo(*panel->GetBicho()); });
    const auto libres = std::ranges::count(cabina.Plazas(), false, &PlazaHabitaculo::ocupada);
    usan.resize(std::min(usan.size(), static_cast<size_t>(libres)));
  }
  usan.insert(usan.end(), vienen.begin(), vienen.end());
  uso.quienes = std::move(usan);
  return uso;
}

// Whoever is on a ladder while others of them stand at one of its ends comes there, or to the other end when
// the click has them climb as well. True: that is up.
std::optional<bool> SubInterfazGrupo::SubeHastaEllos(const Bicho& miembro, const Suyos& ellos,
                                                     const InfoPuntero* info) {
  if (!Trepa(miembro)) return {};
  for (const bool arriba : {false, true})
    for (const SubInterfazBicho* const panel : ellos) {
      const Bicho& otro = *panel->GetBicho();
      if (!EnElSuelo(otro) || !Llega(otro, PeatonDe(miembro)->SueloAlExtremo(arriba))) continue;
      const Cursor suyo = info ? panel->GetCursor(*info) : Cursor::Flecha;
      return arriba != ((suyo == Cursor::Escala || suyo == Cursor::Poste) && !PeatonDe(otro)->EncaraEscala());
    }
  return {};
}

// Whether he is about to leave them by a ladder.
bool SubInterfazGrupo::LosDeja(const Bicho& miembro, const Suyos& ellos) {
  const ComporUsuario* const suyo = EnElSuelo(miembro) ? UsuarioDe(miembro) : nullptr;
  const AccionUsuario* const accion = suyo ? suyo->GetAccionEnCurso() : nullptr;
  return accion && accion->GetIdAccion() == IdAccion::UsarEscala &&
         std::ranges::any_of(ellos,
                             [&](auto* panel) { return Llega(*panel->GetBicho(), miembro.GetSector()); });
}

// What the click is to him there. Where nobody stands all who climb to one place go the way of the first.
InfoPuntero SubInterfazGrupo::EnSuEscala(const Bicho& miembro, const Suyos& ellos, InfoPuntero info) {
  if (!Trepa(miembro)) return info;
  const auto altura = [&](const Bicho& b) { return info.proyeccion.Proyecta(b.GetPosicion()).y; };
  const auto conEl = [&](const SubInterfazBicho* panel) {
    const Bicho& otro = *panel->GetBicho();
    return Trepa(otro) && PeatonDe(otro)->SueloAlExtremo(true) == PeatonDe(miembro)->SueloAlExtremo(true);
  };
  if (const std::optional<bool> sube = SubeHastaEllos(miembro, ellos, &info))
    info.enImagen.y = altura(miembro) + (*sube ? -1.0f : 1.0f);
  else if (const auto primero = std::ranges::find_if(ellos, conEl); primero != ellos.end())
    info.enImagen.y += altura(miembro) - altura(*(*primero)->GetBicho());
  return info;
}

// Those who are left when these go, and the ones who ride with them or come to them off a ladder.
std::vector<Bicho*> SubInterfazGrupo::SinEllos(const Suyos& ellos) const {
  std::vector<Bicho*> quedan = GetMiembros();
  std::erase_if(quedan, [&](const Bicho* uno) {
    return std::ranges::any_of(ellos, [&](const SubInterfazBicho* panel) {
      const Bicho& otro = *panel->GetBicho();
      return uno == &otro || (uno->GetTransporte() && uno->GetTransporte() == otro.GetTransporte());
    });
  });
  std::erase_if(quedan, [&](const Bicho* uno) { return SubeHastaEllos(*uno, ellos); });
  return quedan;
}

SubInterfazGrupo::Reparto SubInterfazGrupo::Marchan(const InfoPuntero& info) const {
  Reparto todos;
  Suyos van, noVan;
  bool iguales = true, saltando = false, andan = false;
  Cursor suCursor = Cursor::Flecha;  // of the first who gets there
  const Suyos atentos = SinQuienCuelga();
  for (SubInterfazBicho* const panel : atentos) {
    if (SubeHastaEllos(*panel->GetBicho(), atentos)) continue;
    const InfoPuntero suya = EnSuEscala(*panel->GetBicho(), atentos, info);
    Cursor suyo = panel->GetCursorDeMarcha(suya, panel->GetCursor(suya));
    if (suyo == Cursor::LejosDelDueno) suyo = Cursor::Suelo;
    if (suyo == Cursor::Flecha || suyo == Cursor::Neutro) continue;  // no click moves him
    if (todos.quienes.empty()) todos.cursor = suyo;
    iguales &= suyo == todos.cursor;
    saltando |= suyo == Cursor::SoloCorriendo;
    todos.quienes.push_back(panel);
    // Whoever throws a body into the water stays on the bank.
    const bool va = !NoLlegaria(suyo) && suyo != Cursor::DejaCuerpo;
    if (va && van.empty()) suCursor = suyo;
    andan |= va && !EnVehiculo(panel) && suyo != Cursor::Sube && suyo != Cursor::Baja;
    (va ? van : noVan).push_back(panel);
  }
  // A vehicle goes only where nobody walks, whom it might run over, and no second one to the same place.
  bool ocupado = !SobreAgua(info) && andan;
  for (SubInterfazBicho* const panel : std::exchange(van, {}))
    (EnVehiculo(panel) && std::exchange(ocupado, true) ? noVan : van).push_back(panel);
  if (van.empty() || (iguales && noVan.empty())) {
    if (!van.empty() || todos.cursor == Cursor::SinPaso) todos.impedidos = SinEllos(todos.quienes);
    return todos;
  }
  todos.cursor = SobreAgua(info) || !andan ? suCursor : saltando ? Cursor::SoloCorriendo : Cursor::Suelo;
  for (const SubInterfazBicho* const panel : noVan) {
    Bicho& miembro = *panel->GetBicho();
    if (std::ranges::any_of(van, [&](auto* otro) { return EstaCon(miembro, *otro->GetBicho()); }))
      return {Cursor::SinPaso, todos.quienes, {&miembro}, &miembro};
  }
  // The others would leave their cover for nothing, unless they have to get away from a bomb.
  std::erase_if(todos.quienes, [&](auto* panel) {
    return std::ranges::count(noVan, panel) > 0 && panel->GetFaseCarga() == FaseCarga::Libre;
  });
  todos.impedidos = SinEllos(van);
  return todos;
}

SubInterfazGrupo::Reparto SubInterfazGrupo::Reparte(const InfoPuntero& info) const {
  const std::optional<Reparto> uso = Usan(info);
  return uso ? *uso : Marchan(info);
}

// --- The mouse ---

bool SubInterfazGrupo::AceptaZona(const Area& zona) const {
  const Suyos suyos = Atentos();
  return !suyos.empty() &&
         std::ranges::all_of(suyos, [&](const SubInterfazBicho* panel) { return panel->AceptaZona(zona); });
}

bool SubInterfazGrupo::EsObjetivo(Bicho& cosa) const {
  InfoPuntero info;
  info.bicho = &cosa;
  return Disparan() && GetCursor(info) == Cursor::Dispara;
}

Cursor SubInterfazGrupo::GetCursor(const InfoPuntero& info) const {
  if (Disparan()) return HerramientaGrupoDisparaABichoRaw::GetCursor(info, GetMiembros());
  if (const std::optional<Reparto> uso = Usan(info)) return uso->cursor;
  const Cursor marcha = Marchan(info).cursor;
  return NoLlegaria(marcha) || marcha == Cursor::SoloCorriendo ? Cursor::Suelo : marcha;
}

Cursor SubInterfazGrupo::GetCursorDeMarcha(const InfoPuntero& info, Cursor) const {
  return Marchan(info).cursor;
}

// A bomb that ticks, or is about to be laid, is spoken of to all, and so is a boat that one of them can leave
// at a bank only.
std::string_view SubInterfazGrupo::Consejo(Cursor cursor, Bicho* senalado) const {
  for (const auto& panel : paneles) {
    if (!panel->GetBicho() || !ContieneBicho(*panel->GetBicho())) continue;
    const std::string_view suyo = panel->Consejo(cursor, senalado);
    if (suyo == "PTIC" || suyo == "PLUE" || suyo == "PCNO") return suyo;
  }
  const Bicho* const elegido = cursor == Cursor::Selecciona ? ASeleccionar(senalado) : nullptr;
  return elegido && ContieneBicho(*elegido) ? "PSEG" : SubInterfaz::Consejo(cursor, senalado);
}

std::vector<Bicho*> SubInterfazGrupo::Impedidos(const InfoPuntero& info) const {
  return Disparan() ? std::vector<Bicho*>() : Reparte(info).impedidos;
}

void SubInterfazGrupo::RatonEnMundo(const EventoEnVisor& e) {
  const std::vector<Bicho*> todos = GetMiembros();
  const bool disparan = Disparan();
  if (e.EsClicDerecho()) {
    Deselecciona();  // first, or putting the weapon away would call off a watch
    for (Bicho* const miembro : todos)
      if (e.SoloConControl()) RecibeOrdenMiembro(VigilaZonaSenalada(e, *miembro), *miembro);
    if (!e.SoloConControl() && !disparan)
      for (SubInterfazBicho* const panel : SinQuienCuelga()) panel->RatonEnMundo(e);
  } else if (disparan) {
    const bool mueve = e.tipo == TipoInput::PunteroMovido;
    for (const auto& [miembro, orden] : mueve ? HerramientaGrupoDisparaABichoRaw::ApuntaAPunto(e, todos)
                                              : HerramientaGrupoDisparaABichoRaw::GeneraOrden(e, todos))
      RecibeOrdenMiembro(orden, *miembro);
  } else if (e.EsClic()) {
    Clic(e);
  }
}

// Where nobody gets, they stay with him who is left the farthest behind.
Bicho* SubInterfazGrupo::ElRezagado(const Suyos& quienes, const EventoEnVisor& e) {
  const auto loSiguen = [&](const SubInterfazBicho* panel) {
    const Bicho& uno = *panel->GetBicho();
    const auto cerca = LoMasCerca(uno, e.info.lugar, e.EsDoble());
    return cerca && std::ranges::none_of(quienes, [&](const SubInterfazBicho* otro) {
             return EstaCon(*otro->GetBicho(), uno) && SinPasoHasta(*otro->GetBicho(), *cerca->sector);
           });
  };
  const auto ultimo = std::ranges::find_if(quienes, loSiguen);
  return (ultimo != quienes.end() ? *ultimo : quienes.front())->GetBicho();
}

// Those who are sent to one place stand side by side there, and nobody hugs its walls.
void SubInterfazGrupo::Clic(const EventoEnVisor& e) {
  InfoPuntero info = e.info;
  info.borde = nullptr;
  auto [cursor, quienes, impedidos, hasta] = Reparte(info);
  if (cursor == Cursor::SinPaso && !hasta) hasta = ElRezagado(quienes, e);
  if (hasta) info.lugar = LoMasCerca(*hasta, info.lugar, e.EsDoble()).value_or(info.lugar);
  if (e.EsDoble() && encargado)
    std::erase_if(quienes, [&](auto* panel) { return panel->GetBicho() != encargado; });
  encargado = quienes.size() == 1 ? quienes.front()->GetBicho() : nullptr;
  const Suyos van = quienes;
  for (SubInterfazBicho* const panel : SinQuienCuelga()) {
    Bicho& miembro = *panel->GetBicho();
    if (std::ranges::count(van, panel) > 0) continue;
    if (SubeHastaEllos(miembro, van))
      quienes.push_back(panel);
    else if (LosDeja(miembro, van))
      RecibeOrdenMiembro(Simple(VerboOrden::DEJA_DE_IR), miembro);
  }

  const auto nada = [](const Bicho* b) { return b->estadoFisico == EstadoFisico::Nadando; };
  const auto vaAparte = [&](const Bicho& b) { return b.GetTransporte() || (hasta && !EstaCon(b, *hasta)); };
  std::vector<Bicho*> caminan;
  for (const SubInterfazBicho* const panel : quienes)
    if (Bicho& miembro = *panel->GetBicho();
        !vaAparte(miembro) && (VaAUnPunto(panel->OrdenAlClic(info).verbo) || VaConSuDueno(miembro)))
      caminan.push_back(&miembro);
  const bool nadan = std::ranges::any_of(caminan, nada);
  std::vector<Puesto> puestos;
  if (nadan || !SobreAgua(info))
    puestos = Formacion(caminan, info.lugar, nadan ? Movilidad::AliadoAnfibio : Movilidad::Aliado);
  for (SubInterfazBicho* const panel : quienes) {
    Bicho& miembro = *panel->GetBicho();
    InfoPuntero suya = EnSuEscala(miembro, quienes, vaAparte(miembro) ? e.info : info);
    if (const auto puesto = std::ranges::find(puestos, &miembro, &Puesto::miembro); puesto != puestos.end())
      suya.lugar = puesto->lugar;
    const EventoEnVisor suyo{e.tipo, e.modificadores, suya};
    if (!VaConSuDueno(miembro))
      panel->RatonEnMundo(suyo);
    else
      RecibeOrdenMiembro(suyo.AlPunto(!nada(&miembro)   ? VerboOrden::VETE_A_PUNTO
                                      : SobreAgua(suya) ? VerboOrden::NADA_A_PUNTO
                                                        : VerboOrden::SAL_DEL_AGUA_EN_PUNTO),
                         miembro);
  }
}

// Where they differ the others follow the most of them, and a tie stands up. The dog has no say.
VerboOrden SubInterfazGrupo::PosturaComun() const {
  int tumbados = 0, dePie = 0;
  for (const Bicho* const miembro : GetMiembros())
    if (RosterAliados::IndiceDeBicho(*miembro) != Rol::Canelo)
      ++(miembro->estado & Bicho::kTumbado ? tumbados : dePie);
  return tumbados == 0 || (dePie > 0 && tumbados > dePie) ? VerboOrden::AGACHATE : VerboOrden::LEVANTATE;
}

// Whoever sits in a vehicle would get out for them.
static bool PideEstarDePie(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == AGACHATE || verbo == LEVANTATE || verbo == DESENFUNDA_PISTOLA || verbo == ENFUNDA_ARMA;
}

void SubInterfazGrupo::RecibeOrden(const Orden& orden) {
  const Orden comun = orden.verbo == VerboOrden::AGACHA_LEVANTA ? Simple(PosturaComun()) : orden;
  for (Bicho* const miembro : GetMiembros())
    if (MiembroDisponible(*miembro) && !(miembro->GetTransporte() && PideEstarDePie(comun.verbo)))
      RecibeOrdenMiembro(comun, *miembro);
}
