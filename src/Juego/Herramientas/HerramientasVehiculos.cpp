/*
 * Decides who can board a vehicle, who drives it and which tool the pointer has while somebody is
 * aboard. Most answers start from Plaza, which finds the actor's seat through his passenger
 * record. HerramientaABordo chooses between driving and firing from the seat, the cabin's flags
 * and the weapon cursor key, while HerramientaDeVehiculos finds a tool by its enum value; both
 * hand out the same shared constants. For a group, Embarque filters the members with PuedeMontar
 * and then shares out the free seats.
 */
#include "Juego/Herramientas/HerramientasVehiculos.h"

#include <algorithm>

#include "Input/MapeadorInput.h"
#include "Juego/EstadoPersonaje.h"
#include "Juego/GestorAplicacion.h"
#include "Juego/Habitaculos/UsaHabitaculo.h"
#include "Juego/Herramientas/CondicionesAccion.h"
#include "Juego/Herramientas/Familias.h"
#include "Juego/Herramientas/Rasgos.h"
#include "Juego/Vehiculos/DescriptorVehiculo.h"

namespace {

using enum VerboOrden;

constexpr uint32_t kFlota = 0x20, kArmado = 0x80;  // of a cabin's flagsTipo

// Null when he uses no cabin, isn't a passenger of it or has no seat. Callers read GetTransporte()
// without a test once this gives a seat, so whoever has a seat must have a transport too.
const PlazaHabitaculo* Plaza(const Bicho& actor) {
  const PasajeroHabitaculo* pasajero = actor.usaHabitaculo ? actor.usaHabitaculo->GetPasajero() : nullptr;
  return pasajero ? pasajero->plaza : nullptr;
}

class HerramientaConduceAPunto final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero&, Bicho& actor) const override {
    const Habitaculo* cabina = Plaza(actor) ? actor.GetTransporte()->habitaculo.get() : nullptr;
    // A balloon gets the sailing cursor by its type, even without the kFlota bit. Without a seat
    // the answer is Conduce.
    return cabina && (cabina->flagsTipo & kFlota || cabina->tipo == TipoHabitaculo::Globo) ? Cursor::Navega
                                                                                           : Cursor::Conduce;
  }
  bool PuedeUsarse(const Bicho& actor) const override { return EsConductor(actor); }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho&) const override {
    return e.info.lugar.sector ? e.AlPunto(CONDUCE_A_PUNTO) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_CONDUCIR); }
};

class HerramientaVehiculoDisparaBicho final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    // His own vehicle is left out, or the gun could be aimed at what it is mounted on.
    return objetivo.mascaraInterfaz & rasgo::kBlanco && &objetivo != actor.GetTransporte();
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Tiro(info, actor) != NULO ? Cursor::Canon : Cursor::NoCanon;
  }
  // HerramientaABordo returns this tool directly without asking here, so the false doesn't keep it
  // from being used aboard.
  bool PuedeUsarse(const Bicho&) const override { return false; }

 private:
  // The checks are made for the vehicle and not for the man in it. A valid target that
  // CompruebaAccion refuses gives NULO at once; the ground is tried only when no valid target is
  // pointed at.
  VerboOrden Tiro(const InfoPuntero& info, Bicho& actor) const {
    Bicho* vehiculo = actor.GetTransporte();
    if (!vehiculo) return NULO;
    if (SenalaObjetivo(info, actor))
      return CompruebaAccion(Ataque::ALIADO_DISPARA_TANQUE_BICHO, *vehiculo, *info.bicho)
                 ? VEHICULO_DISPARA_BICHO
                 : NULO;
    return info.lugar.sector &&
                   CompruebaAccionPos(Ataque::ALIADO_DISPARA_TANQUE_POS, *vehiculo, info.lugar.punto)
               ? VEHICULO_DISPARA_POSICION
               : NULO;
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const VerboOrden verbo = Tiro(e.info, actor);
    Orden orden = verbo == VEHICULO_DISPARA_BICHO ? e.AlBicho(verbo) : e.AlPunto(verbo);
    // Cleared whatever the event put there, so a shot from a vehicle is the same with or without
    // the modifier.
    orden.modificador = false;
    return orden;
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return {}; }
};

class HerramientaReparaVehiculo final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho&) const override {
    return objetivo.habitaculo && objetivo.habitaculo->flagsTipo & Habitaculo::kSeMueve;
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return SenalaObjetivo(info, actor) ? Cursor::Repara : Cursor::NoRepara;
  }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    // A click on anything that can't be repaired becomes an order to walk, not an empty one.
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(REPARA_VEHICULO) : e.Anda();
  }
};

const HerramientaConduceAPunto conduceAPunto;
const HerramientaVehiculoDisparaBicho vehiculoDispara;
const HerramientaReparaVehiculo repara;

}  // namespace

const HerramientaAccion* HerramientaDeVehiculos(Herramienta cual) {
  switch (cual) {
    case Herramienta::ConduceAPunto: return &conduceAPunto;
    case Herramienta::VehiculoDisparaBicho: return &vehiculoDispara;
    case Herramienta::ReparaVehiculo: return &repara;
    default: return nullptr;
  }
}

// Lifts and guns on a mount are got into by actions of their own.
bool PuedeMontar(const Bicho& cosa, const Bicho& actor) {
  using enum TipoHabitaculo;
  // The two masks need one bit in common: 0x6 and 0x4 match, 0x2 and 0x4 don't. The cabin is
  // tested first because the lines below read it.
  if (!cosa.habitaculo || !(cosa.clasesMontura & actor.personaje->clasesMontables)) return false;
  if (cosa.habitaculo->NumPasajerosAlemanes() > 0 && !cosa.habitaculo->montableAunHabiendoAlemanes)
    return false;
  const TipoHabitaculo tipo = cosa.habitaculo->tipo;
  return tipo != Ascensor && tipo != NidoAmetralladoras && tipo != CanionEstatico;
}

// Answers who of the group gets in, possible drivers first and otherwise in the group's order. If
// A, B and C can mount, only C can drive and two seats are free, the partition gives C, A, B and
// the cut leaves C, A.
std::vector<Bicho*> Embarque(const InfoPuntero& info, std::span<Bicho* const> miembros) {
  std::vector<Bicho*> montan;
  for (Bicho* const miembro : miembros)
    if (info.bicho && PuedeMontar(*info.bicho, *miembro)) montan.push_back(miembro);
  // With nothing pointed at the list stays empty, so this return also protects the dereference of
  // info.bicho below.
  if (montan.empty()) return montan;
  Habitaculo& cabina = *info.bicho->habitaculo;
  std::ranges::stable_partition(montan, [&](const Bicho* b) { return cabina.PuedeConducirlo(*b); });
  // Taking the smaller number means that resize can only shorten the list; growing it would add
  // null pointers.
  montan.resize(static_cast<size_t>(
      std::min(std::ssize(montan), std::ranges::count(cabina.Plazas(), false, &PlazaHabitaculo::ocupada))));
  return montan;
}

bool EsConductor(const Bicho& actor) { return Plaza(actor) && Plaza(actor)->conConductor; }

bool TieneEscotilla(const Bicho& actor) {
  return Plaza(actor) && Plaza(actor)->tieneExterior && !Plaza(actor)->conductor &&
         actor.GetTransporte()->Datos<DescriptorVehiculo>();
}

// Has three answers: empty when he doesn't drive or the transport has no DescriptorVehiculo,
// otherwise true or false. An optional that holds false still counts as true in a condition, so
// callers must look at the value as well.
std::optional<bool> ConduceConTeclado(const Bicho& actor) {
  const auto* vehiculo = EsConductor(actor) ? actor.GetTransporte()->Datos<DescriptorVehiculo>() : nullptr;
  return vehiculo ? std::optional(vehiculo->conTeclado) : std::nullopt;
}

// Without a seat the flags are 0 and the answer is nullptr. In an armed vehicle the driver gets
// the gun while CURSOR_ARMAS is active and drives otherwise, and any other passenger has the gun
// all the time. In an unarmed one only the driver gets a tool.
const HerramientaAccion* HerramientaABordo(const Bicho& actor) {
  const uint32_t flags = Plaza(actor) ? actor.GetTransporte()->habitaculo->flagsTipo : 0;
  if (!(flags & Habitaculo::kSeMueve)) return nullptr;
  const bool apunta = gestorAplicacion && gestorAplicacion->Mapeador().OrdenActiva(OrdenJuego::CURSOR_ARMAS);
  if (flags & kArmado && (apunta || !EsConductor(actor))) return &vehiculoDispara;
  return EsConductor(actor) ? &conduceAPunto : nullptr;
}
