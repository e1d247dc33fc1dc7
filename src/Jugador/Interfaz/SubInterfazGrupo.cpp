#include "Jugador/Interfaz/SubInterfazGrupo.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"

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

void SubInterfazGrupo::PonMiembros(Miembros nuevos) {
  Deselecciona();
  miembros.assign(nuevos.begin(), nuevos.end());
}

void SubInterfazGrupo::Serializa(FlujoMemoria& flujo) {
  SerializaLista(flujo, miembros);
  SubInterfaz::Serializa(flujo);
}

const HerramientaAccionGrupo& SubInterfazGrupo::Actual() const {
  using enum EstadoFisico;
  const std::vector<Bicho*> todos = GetMiembros();
  const auto alguno = [&](EstadoFisico fisico) {
    return std::ranges::count(todos, fisico, &Bicho::estadoFisico) > 0;
  };
  if (std::ranges::any_of(todos, &Bicho::GetTransporte))
    return GetHerramientaGrupo(HerramientaGrupo::Conduce);
  if (alguno(Escalando) || alguno(Trepando) || alguno(EscalandoMuro))
    return GetHerramientaGrupo(HerramientaGrupo::Trepa);
  if (alguno(Nadando)) return GetHerramientaGrupo(HerramientaGrupo::VeteAPunto);
  return GetHerramientaGrupo(GetSeleccionado() ? HerramientaGrupo::Dispara : HerramientaGrupo::Contextual);
}

bool SubInterfazGrupo::EsObjetivo(Bicho& cosa) const {
  InfoPuntero info;
  info.bicho = &cosa;
  return GetSeleccionado() && GetCursor(info) == Cursor::Dispara;
}

Cursor SubInterfazGrupo::GetCursor(const InfoPuntero& info) const {
  return Actual().GetCursor(info, GetMiembros());
}

void SubInterfazGrupo::RatonEnMundo(const EventoEnVisor& e) {
  const std::vector<Bicho*> todos = GetMiembros();
  const bool mueve = e.tipo == TipoInput::PunteroMovido;
  const OrdenesGrupo ordenes = mueve ? Actual().ApuntaAPunto(e, todos) : Actual().GeneraOrden(e, todos);
  if (e.EsClicDerecho()) Deselecciona();  // first, or putting the weapon away would call off a watch
  for (const auto& [miembro, orden] : ordenes) RecibeOrdenMiembro(orden, *miembro);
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
