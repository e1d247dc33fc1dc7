#include "Jugador/Herramientas/HerramientasVehiculos.h"

#include <cmath>

#include "Base/utils/Distancia.h"
#include "Cosas/Armas/CondicionesAccion.h"
#include "Cosas/Transportes/ComporAscensor.h"
#include "Cosas/Vehiculos/AccionesTripulacion.h"
#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Cosas/Vehiculos/GestorAnimCanionEstatico.h"
#include "Cosas/Vehiculos/PuestosTripulacion.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Motores/MotorPuntos.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Herramientas/ConsultasEquipo.h"
#include "Jugador/Herramientas/Familias.h"
#include "Medios/Input/MapeadorInput.h"
#include "Mundo/Bicho/EstadoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Suelo/Sector.h"

namespace {

using enum VerboOrden;

const PlazaHabitaculo* Plaza(const Bicho& actor) {
  const PasajeroHabitaculo* pasajero = actor.usaHabitaculo ? actor.usaHabitaculo->GetPasajero() : nullptr;
  return pasajero ? pasajero->plaza : nullptr;
}

bool EsArmaEstatica(const Habitaculo& cabina) {
  return cabina.tipo == TipoHabitaculo::NidoAmetralladoras || cabina.tipo == TipoHabitaculo::CanionEstatico;
}

const ComporAsientoConductor* AsientoConductorDe(const Bicho& actor) {
  return dynamic_cast<const ComporAsientoConductor*>(AccionAsiento::AsientoDe(actor));
}

bool VaDondeLoMandan(const Bicho& conductor) {
  const auto* vehiculo = Plaza(conductor) ? conductor.GetTransporte()->Datos<DatosConducible>() : nullptr;
  return !vehiculo || vehiculo->admitePunto;
}

// Neither its wheels nor its gun heed anybody.
bool EnUnoEstropeado(const Bicho& actor) {
  const Bicho* const vehiculo = VehiculoDe(actor);
  const auto* const datos = vehiculo ? vehiculo->Datos<DatosConducible>() : nullptr;
  return datos && datos->estropeado;
}

class HerramientaConduceAPunto final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    const Habitaculo* cabina = Plaza(actor) ? actor.GetTransporte()->habitaculo.get() : nullptr;
    if (EnUnoEstropeado(actor)) return Cursor::Estropeado;
    if (!VaDondeLoMandan(actor)) return Cursor::SoloTeclas;
    if (!info.lugar.sector) return Cursor::SinSuelo;
    if (cabina && cabina->flagsTipo & Habitaculo::kFlota)
      return info.lugar.sector->EsMojado() ? Cursor::Navega : Cursor::Atraca;
    return cabina && cabina->tipo == TipoHabitaculo::Globo ? Cursor::Navega : Cursor::Conduce;
  }
  bool PuedeUsarse(const Bicho& actor) const override { return EsConductor(actor); }

 private:
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    const bool va = VaDondeLoMandan(actor) && !EnUnoEstropeado(actor);
    return e.info.lugar.sector && va ? e.AlPunto(CONDUCE_A_PUNTO) : Orden();
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_CONDUCIR); }
};

class HerramientaVehiculoDisparaBicho final : public HerramientaAccion {
 public:
  bool EsObjetivoValido(Bicho& objetivo, Bicho& actor) const override {
    return objetivo.mascaraInterfaz & kRasgoBlanco && &objetivo != VehiculoDe(actor);
  }
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    if (EnUnoEstropeado(actor)) return Cursor::Estropeado;
    return Tiro(info, actor) != NULO ? Cursor::Canon : Cursor::NoCanon;
  }
  bool PuedeUsarse(const Bicho&) const override { return false; }

 private:
  VerboOrden Tiro(const InfoPuntero& info, Bicho& actor) const {
    Bicho* vehiculo = VehiculoDe(actor);
    if (!vehiculo) return NULO;
    // The attack on somebody has no range, but the gun has.
    if (SenalaObjetivo(info, actor))
      return CompruebaAccion(Ataque::ALIADO_DISPARA_TANQUE_BICHO, *vehiculo, *info.bicho) &&
                     Distancia(vehiculo->GetPosicion(), info.bicho->GetPosicion()) <=
                         GetAlcance(TipoAlcance::Tanque, RosterAliados::IndiceDeBicho(actor))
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
    orden.modificador = false;
    return orden;
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho& actor) const override {
    return AccionAsiento::AsientoDe(actor) ? Simple(SAL_DE_ASIENTO_ARTILLERO) : Orden();
  }
};

// It is the point that is tested, also when somebody stands there.
class HerramientaArmaEstaticaDisparaBicho final : public HerramientaAccion {
 public:
  Cursor GetCursor(const InfoPuntero& info, Bicho& actor) const override {
    return Alcanza(info, actor) ? Cursor::Canon : Cursor::NoCanon;
  }

 private:
  static bool Alcanza(const InfoPuntero& info, Bicho& actor) {
    const auto* arma = actor.GetTransporte() ? actor.GetTransporte()->Datos<DescriptorVehiculo>() : nullptr;
    const ClaseCanion* clase = arma ? ClaseCanion::Busca(arma->tipo) : nullptr;
    return clase && info.lugar.sector && CompruebaAccionPos(clase->ataque, actor, info.lugar.punto);
  }
  Orden Clic(const EventoEnVisor& e, Bicho& actor) const override {
    if (!Alcanza(e.info, actor)) return {};
    Orden orden =
        e.info.bicho ? e.AlBicho(ARMA_ESTATICA_DISPARA_BICHO) : e.AlPunto(ARMA_ESTATICA_DISPARA_POSICION);
    orden.modificador = false;
    return orden;
  }
  Orden ClicDerecho(const EventoEnVisor&, Bicho&) const override { return Simple(DEJA_DE_IR); }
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
    return SenalaObjetivo(e.info, actor) ? e.AlBicho(REPARA_VEHICULO) : e.Anda();
  }
};

const HerramientaConduceAPunto conduceAPunto;
const HerramientaVehiculoDisparaBicho vehiculoDispara;
const HerramientaArmaEstaticaDisparaBicho armaEstaticaDispara;
const HerramientaReparaVehiculo repara;

}  // namespace

const HerramientaAccion* HerramientaDeVehiculos(Herramienta cual) {
  switch (cual) {
    case Herramienta::ConduceAPunto: return &conduceAPunto;
    case Herramienta::VehiculoDisparaBicho: return &vehiculoDispara;
    case Herramienta::ArmaEstaticaDisparaBicho: return &armaEstaticaDispara;
    case Herramienta::ReparaVehiculo: return &repara;
    default: return nullptr;
  }
}

// Guns on a mount are got into by an action of their own, and one hides under some tables and beds.
bool PuedeMontar(const Bicho& cosa, const Bicho& actor) {
  if (cosa.tipo == TipoBicho::ASIENTOESCONDITE) return false;
  if (!cosa.habitaculo || !(cosa.clasesMontura & actor.personaje->clasesMontables)) return false;
  if (cosa.habitaculo->LlevaEnemigosDe(actor) && !cosa.habitaculo->montableAunHabiendoAlemanes) return false;
  if (cosa.habitaculo->tipo == TipoHabitaculo::Ascensor && !ParadaDeAscensor(cosa)) return false;
  return !EsArmaEstatica(*cosa.habitaculo);
}

bool PuedeServirArma(const Bicho& cosa, const Bicho& actor) {
  return cosa.habitaculo && EsArmaEstatica(*cosa.habitaculo) &&
         cosa.clasesMontura & actor.personaje->clasesMontables && SabeHacer(actor, USA_ARMA_ESTATICA);
}

VerboOrden VerboParaMontar(const Bicho& cosa) {
  return cosa.habitaculo && cosa.habitaculo->tipo == TipoHabitaculo::Ascensor ? USA_ASCENSOR : MONTA_VEHICULO;
}

Bicho* VehiculoDe(const Bicho& actor) {
  const PuestoTripulacion* asiento = AccionAsiento::AsientoDe(actor);
  return asiento ? asiento->GetVehiculo() : actor.GetTransporte();
}

bool PuedeApearse(const Bicho& actor) {
  return !EnGloboVolando(actor) && (AccionAsiento::AsientoDe(actor) ||
                                    (actor.GetTransporte() && (SabeHacer(actor, SAL_DE_VEHICULO) ||
                                                               SabeHacer(actor, USA_ARMA_ESTATICA))));
}

bool EsConductor(const Bicho& actor) {
  return Plaza(actor) ? Plaza(actor)->conConductor : AsientoConductorDe(actor) != nullptr;
}

Bicho* ConductorDe(const Bicho& pasajero) {
  const PasajeroHabitaculo* const conductor =
      Plaza(pasajero) ? pasajero.GetTransporte()->habitaculo->GetConductor() : nullptr;
  return conductor && conductor->bicho && EsConductor(*conductor->bicho) ? conductor->bicho.Get() : nullptr;
}

bool ConduceArmado(const Bicho& actor) {
  return Plaza(actor) && EsConductor(actor) &&
         actor.GetTransporte()->habitaculo->flagsTipo & Habitaculo::kArmado;
}

bool TieneEscotilla(const Bicho& actor) {
  return Plaza(actor) && Plaza(actor)->tieneExterior && !Plaza(actor)->conductor &&
         actor.GetTransporte()->Datos<DescriptorVehiculo>();
}

std::optional<bool> ConduceConTeclado(const Bicho& actor) {
  if (const ComporAsientoConductor* asiento = AsientoConductorDe(actor))
    return asiento->GetVehiculo() ? std::optional(asiento->ConTeclado()) : std::nullopt;
  const auto* vehiculo = EsConductor(actor) ? actor.GetTransporte()->Datos<DatosConducible>() : nullptr;
  return vehiculo && vehiculo->admiteTeclado ? std::optional(vehiculo->conTeclado) : std::nullopt;
}

const HerramientaAccion* HerramientaABordo(const Bicho& actor) {
  if (AsientoConductorDe(actor)) return &conduceAPunto;
  if (AccionAsiento::AsientoDe(actor)) return &vehiculoDispara;
  if (Plaza(actor) && EsArmaEstatica(*actor.GetTransporte()->habitaculo)) return &armaEstaticaDispara;
  if (AscensorDe(actor)) return GetHerramienta(Herramienta::SubeEscala);
  const uint32_t flags = Plaza(actor) ? actor.GetTransporte()->habitaculo->flagsTipo : 0;
  if (!(flags & Habitaculo::kSeMueve)) return nullptr;
  const bool apunta = gestorAplicacion && gestorAplicacion->Mapeador().OrdenActiva(OrdenJuego::CURSOR_ARMAS);
  if (flags & Habitaculo::kArmado && (apunta || !EsConductor(actor))) return &vehiculoDispara;
  return EsConductor(actor) ? &conduceAPunto : nullptr;
}

bool DejaElAscensor(const InfoPuntero& info, const Bicho& actor) {
  constexpr float kMismoPiso = 10;
  const DatosAscensor* const ascensor = AscensorDe(actor);
  const NodoPuntos* const parada =
      ascensor && ascensor->puedeBajar ? ParadaDeAscensor(*actor.GetTransporte()) : nullptr;
  return parada && !info.bicho && info.lugar.sector && info.escenario == parada->escenario &&
         std::abs(info.lugar.punto.z - parada->posicion.z) < kMismoPiso;
}
