/*
 * Decides which tool the pointer stands for while one character is commanded, and turns clicks in
 * the world into his orders. A tool that his situation forces on him comes first, then the chosen
 * one, then a default. The choice lives in two places, the selected item of the base class and
 * suelta, and Elegida joins them. Actualiza drops it once his state rules it out.
 */
#include "Juego/Interfaz/SubInterfazBicho.h"

#include <algorithm>

#include "Juego/Bicho.h"
#include "Juego/Herramientas/ConsultasEquipo.h"
#include "Juego/Herramientas/HerramientasVehiculos.h"
#include "Juego/Herramientas/UsoObjetos.h"
#include "Juego/Interfaz/Voces.h"
#include "Juego/Referencias.h"
#include "utils/FlujoMemoria.h"

namespace {

// Buttons that choose a tool without an item behind it. PulsaBoton takes a row only if his
// situation forces no other tool on him and he has the action.
constexpr struct {
  OrdenJuego orden;
  Herramienta herramienta;
  VerboOrden verbo;  // he has the action for it
} kSueltas[] = {
    {OrdenJuego::BOTON_MANO, Herramienta::CogeBichoYCadaver, VerboOrden::COGE_BICHO},
    {OrdenJuego::BOTON_ROMPER_CUELLO, Herramienta::RompeCuello, VerboOrden::ROMPE_CUELLO},
    {OrdenJuego::BOTON_AMORDAZAR, Herramienta::Amordaza, VerboOrden::AMORDAZA},
    {OrdenJuego::BOTON_ASOMAR, Herramienta::AsomateATransfer, VerboOrden::ASOMATE_A_TRANSFER},
    {OrdenJuego::BOTON_APUNTARVENTANA, Herramienta::ApuntaPorTransfer, VerboOrden::APUNTA_POR_TRANSFER},
    {OrdenJuego::BOTON_LLAVE, Herramienta::AbreConLlave, VerboOrden::ABRE_CON_LLAVE}};

// Where he is leaves him no hand for the tool that is chosen; but to look needs none. Null on free ground.
const HerramientaAccion* Obligada(const Bicho& bicho, Herramienta elegida) {
  using enum EstadoFisico;
  // The order counts: being aboard beats a window, and a window beats estadoFisico.
  if (const HerramientaAccion* const aBordo = HerramientaABordo(bicho)) return aBordo;
  if (bicho.personaje->ventanaDisparo) return GetHerramienta(Herramienta::DispventanaABicho);
  if (bicho.personaje->transferAsomado) return GetHerramienta(Herramienta::CuelatePorTransferAsomado);
  // Stands before the switch to spare him the tool of his state. In EnGancho before windows,
  // ExaminaBicho gives null here, while any tool but these two goes on to SubeEscala.
  if ((elegida == Herramienta::ExaminaBicho || elegida == Herramienta::AsomateATransfer) &&
      CuelgaAnteVentanas(bicho))
    return nullptr;
  switch (bicho.estadoFisico) {
    case Nadando: return GetHerramienta(Herramienta::NadaAPunto);
    case Escalando:
    case Trepando:
    case EscalandoMuro:
    case EnGancho: return GetHerramienta(Herramienta::SubeEscala);
    case Buceando: return GetHerramienta(Herramienta::BuceaAPunto);
    case PasandoCable:
    case PasandoCanalon: return GetHerramienta(Herramienta::GotoInicioCable);
    case PegandoseAFachada:
    case CambiandoDeFachada:
    case EnFachada: return GetHerramienta(Herramienta::MuevetePorPared);
    // This state covers more than bodies; with another load nothing is forced.
    case LlevandoAlgo:
      return bicho.personaje->bichoCargado ? GetHerramienta(Herramienta::TiraMuerto) : nullptr;
    default: return nullptr;
  }
}

// Verbs that leave no room for a chosen tool, so RatonEnMundo drops the choice before it sends
// them.
bool OcupaLasManos(VerboOrden verbo) {
  using enum VerboOrden;
  return verbo == COGE_CADAVER || verbo == TRANSPORTA_OBJETO || verbo == MONTA_VEHICULO ||
         verbo == NADA_A_PUNTO;
}

}  // namespace

SubInterfazBicho::SubInterfazBicho(Bicho* personaje) : bicho(personaje) {}

// Null also for an entity without personaje. Actual, AceptaZona and GetCursor read both without a
// test, so they need a character for whom this isn't null.
Bicho* SubInterfazBicho::GetBicho() const { return bicho && bicho->personaje ? bicho.Get() : nullptr; }

std::vector<Bicho*> SubInterfazBicho::GetMiembros() const {
  return GetBicho() ? std::vector{GetBicho()} : std::vector<Bicho*>();
}

void SubInterfazBicho::Actualiza() {
  SubInterfaz::Actualiza();
  // Obligada gets the choice itself, so a tool for looking survives where he hangs before windows.
  // A dropped choice doesn't come back when he is on free ground again.
  if (ConHerramienta() && (!EsSeleccionable(*bicho) || Obligada(*bicho, Elegida()))) Deselecciona();
}

void SubInterfazBicho::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, bicho);
  flujo.Campo(suelta);
  // Actual dereferences the tool of the choice, so a loaded value that has none must become
  // Ninguna.
  if (!GetHerramienta(suelta)) suelta = Herramienta::Ninguna;
  SubInterfaz::Serializa(flujo);
}

// --- The tool ---

Herramienta SubInterfazBicho::Elegida() const {
  // A selected item hides suelta, which is why PulsaBoton deselects first.
  return GetSeleccionado() ? GetSeleccionado()->herramienta : suelta;
}

const HerramientaAccion& SubInterfazBicho::Actual(const InfoPuntero& info) const {
  if (const HerramientaAccion* const obligada = Obligada(*bicho, Elegida())) return *obligada;
  if (ConHerramienta()) return *GetHerramienta(Elegida());
  if (bicho->personaje->dueno) return *GetHerramienta(Herramienta::VeteAPuntoConDueno);
  const HerramientaAccion& actuar = *GetHerramienta(Herramienta::ActuarSobre);
  // ActuarSobre is the default only with a valid target or area under the pointer; elsewhere a
  // click means PegateAPared.
  const bool hayQueHacer = (info.bicho && actuar.EsObjetivoValido(*info.bicho, *bicho)) ||
                           (info.zona && actuar.EsPuntoValido(*info.zona, *bicho));
  return hayQueHacer ? actuar : *GetHerramienta(Herramienta::PegateAPared);
}

bool SubInterfazBicho::AceptaZona(const Area& zona) const {
  if (const HerramientaAccion* const obligada = Obligada(*bicho, Elegida()))
    return obligada->EsPuntoValido(zona, *bicho);
  // With nothing chosen only ActuarSobre is asked; the other defaults of Actual have no say about
  // areas.
  return GetHerramienta(ConHerramienta() ? Elegida() : Herramienta::ActuarSobre)->EsPuntoValido(zona, *bicho);
}

Cursor SubInterfazBicho::GetCursor(const InfoPuntero& info) const {
  return Actual(info).GetCursor(info, *bicho);
}

void SubInterfazBicho::RatonEnMundo(const EventoEnVisor& e) {
  const HerramientaAccion& herramienta = Actual(e.info);
  // Moving the pointer only aims: it returns before anything that could speak or drop the choice.
  if (e.tipo == TipoInput::PunteroMovido) return RecibeOrden(herramienta.ApuntaAPunto(e, *bicho));
  const Orden orden = herramienta.GeneraOrden(e, *bicho);
  // Asked before the order goes out, so it judges him as he was at the click. A right click with a
  // tool that he can't use doesn't put it away.
  const bool laGuarda = e.EsClicDerecho() && herramienta.PuedeUsarse(*bicho);
  // He complains of the weight, but the order is sent all the same.
  if (e.EsClic() && herramienta.GetCursor(e.info, *bicho) == Cursor::NoCabe)
    LanzaVozBicho(*bicho, TipoVoz::NoMasPeso);
  if (OcupaLasManos(orden.verbo)) Deselecciona();
  RecibeOrden(orden);
  if (laGuarda) Deselecciona();
}

// --- Items ---

void SubInterfazBicho::Deselecciona() {
  // The base class has no part in suelta, so this half of the choice is cleared here.
  suelta = Herramienta::Ninguna;
  SubInterfaz::Deselecciona();
}

bool SubInterfazBicho::PulsaBoton(OrdenJuego orden) {
  for (const auto& fila : kSueltas)
    if (fila.orden == orden && !Obligada(*bicho, fila.herramienta) && SabeHacer(*bicho, fila.verbo)) {
      // Must come before the assignment, since it sets suelta to Ninguna.
      Deselecciona();
      suelta = fila.herramienta;
      return true;
    }
  return SubInterfaz::PulsaBoton(orden);
}

// In these his motor has emptied his hands already.
bool SubInterfazBicho::PuedeGuardar() const {
  using enum EstadoFisico;
  constexpr EstadoFisico kOcupado[] = {Escalando,
                                       PasandoCable,
                                       Nadando,
                                       Buceando,
                                       EnHabitaculo,
                                       Cayendo,
                                       SaltandoValla,
                                       Encaramandose,
                                       CogiendoEscala,
                                       SoltandoEscala,
                                       SaltandoTransfer,
                                       PasandoCanalon,
                                       Saltando,
                                       EscalandoMuro,
                                       CogiendoMuro,
                                       SoltandoMuro,
                                       EntrandoHabitaculo,
                                       SaliendoHabitaculo,
                                       EnExteriorHabitaculo,
                                       EnGancho,
                                       EnParacaidas,
                                       SujetandoGancho};
  // A state that isn't listed allows it, LlevandoAlgo for one.
  return std::ranges::count(kOcupado, bicho->estadoFisico) == 0;
}
