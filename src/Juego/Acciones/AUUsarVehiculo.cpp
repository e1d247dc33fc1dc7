/*
 * Walks a character to a vehicle, seats him, relays his orders to it and gets him out. Empieza
 * sets him walking, Actualizar calls Monta on arrival, and while he sits in phase Mantenida
 * ProcesarOrden passes orders to Manda, which leaves the driver's to Pilota. Sal begins the exit,
 * and Actualizar then follows Dentro() until he is out. The vehicle is worked through messages,
 * and where he sits is asked of his usaHabitaculo each time.
 */
#include "Juego/Acciones/AUUsarVehiculo.h"

#include "Juego/Comportamientos/ComporUsuario.h"
#include "Juego/Escenario.h"
#include "Juego/Vehiculos/DescriptorVehiculo.h"

// Manda and Sal dereference both of these without a test, so they may be called only after this
// has returned true.
bool AUUsarVehiculo::Dentro() const { return Actor().usaHabitaculo && Actor().GetTransporte(); }

bool AUUsarVehiculo::Conduce() const {
  const PasajeroHabitaculo* pasajero = Dentro() ? Actor().usaHabitaculo->GetPasajero() : nullptr;
  return pasajero && pasajero->plaza->conConductor;
}

void AUUsarVehiculo::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().usaHabitaculo) estado.clasesMontables |= Actor().conducibles;
}

// --- In ---

// Somebody else may have seated him.
void AUUsarVehiculo::Empieza() {
  Bicho* vehiculo = Objetivo();
  if (Dentro()) {
    // The phase comes first because the order may be one to get out: Sal then moves on to
    // Saliendo, which a later Entra would overwrite.
    Entra(Fase::Mantenida);
    Manda(orden);
  } else if (orden.verbo == VerboOrden::MONTA_VEHICULO && vehiculo && vehiculo->habitaculo &&
             Actor().usaHabitaculo) {
    EntraSi(compor->IrAPuntoManejo(*vehiculo, orden.modificador, ModoAproximacion::Montar), Fase::Yendo);
  }
}

void AUUsarVehiculo::IniciaPorMensaje(CodigoMensaje, ParametroMensaje) { EntraSi(Dentro(), Fase::Mantenida); }

void AUUsarVehiculo::Actualizar() {
  // Past the walk there is nothing to advance: the phase is kept for as long as he is inside.
  if (fase != Fase::Yendo) return EntraSi(Dentro(), fase);
  const EstadoMovimiento camino = compor->GetEstadoMovimiento();
  if (camino == EstadoMovimiento::Completado && Objetivo())
    Monta();
  else if (camino != EstadoMovimiento::EnMarcha || !Objetivo())
    Terminar(MotivoFin::OtraOrden);
}

void AUUsarVehiculo::Monta() {
  Bicho& vehiculo = *Objetivo();
  // EntrarEn is tried only if the vehicle shares a class bit with what he can drive: 0x4 against
  // 0x6 passes, 0x4 against 0x3 doesn't.
  const bool dentro =
      (vehiculo.clasesMontura & Actor().conducibles) && Actor().usaHabitaculo->EntrarEn(vehiculo);
  // A failed boarding must give back the places reserved for him, or they would stay held on the
  // vehicle.
  if (!dentro) Deshace();
  EntraSi(dentro, Fase::Mantenida);
}

void AUUsarVehiculo::Deshace() {
  if (Bicho* vehiculo = Objetivo(); vehiculo && vehiculo->habitaculo)
    vehiculo->habitaculo->AnulaReservas(Actor());
}

// --- Inside ---

bool AUUsarVehiculo::ProcesarOrden(const Orden& nueva) {
  const bool suya = TablaVerboAccion(nueva.verbo) == IdAccion::UsarVehiculo;
  // Outside, this action's own orders except mounting are taken and dropped, since there is no
  // vehicle to receive them.
  if (!Dentro())
    return (suya && nueva.verbo != VerboOrden::MONTA_VEHICULO) || AccionFases::ProcesarOrden(nueva);
  // While he is getting out, further vehicle orders are accepted but not carried out.
  if (suya && fase == Fase::Mantenida) Manda(nueva);
  return suya || nueva.verbo == VerboOrden::DEJA_DE_IR;
}

void AUUsarVehiculo::Manda(const Orden& nueva) {
  using enum VerboOrden;
  Bicho& vehiculo = *Actor().GetTransporte();
  const PasajeroHabitaculo* pasajero = Actor().usaHabitaculo->GetPasajero();
  switch (nueva.verbo) {
    case SAL_DE_VEHICULO:
    case SALTA_ZODIAK: return Sal(nueva.verbo == SALTA_ZODIAK);
    case VEHICULO_DISPARA_BICHO:
      if (Bicho* victima = std::get<operandos::Objetivo>(nueva.operandos).bicho)
        vehiculo.Mensaje(CodigoMensaje::VEHICULO_DISPARA_BICHO, *victima);
      return;
    case VEHICULO_DISPARA_POSICION:
      return vehiculo.Mensaje(CodigoMensaje::VEHICULO_DISPARA_POSICION,
                              std::get<operandos::Punto>(nueva.operandos).punto);
    case INTERIOR_EXTERIOR_VEHICULO:
      if (pasajero && pasajero->plaza->tieneExterior)
        vehiculo.Mensaje(pasajero->plaza->enExterior ? CodigoMensaje::TRIPULANTE_DE_TORRETA
                                                     : CodigoMensaje::TRIPULANTE_A_TORRETA);
      return;
    // The remaining verbs drive the vehicle, so from a passenger they have no effect.
    default:
      if (Conduce()) Pilota(nueva, vehiculo);
  }
}

void AUUsarVehiculo::Pilota(const Orden& nueva, Bicho& vehiculo) const {
  using enum VerboOrden;
  const bool globo = vehiculo.tipo == TipoBicho::GLOBOAEROSTATICO;
  switch (nueva.verbo) {
    case CONDUCE_A_PUNTO: {
      const DestinoVehiculo destino{std::get<operandos::Punto>(nueva.operandos).punto, nueva.modificador};
      // A destination without a sector, or in another scenario than the vehicle's, is ignored.
      if (!destino.lugar.sector || destino.lugar.sector->escenario->indice != vehiculo.GetEscenario()) return;
      if (!globo) return vehiculo.Mensaje(CodigoMensaje::CONDUCE_A_PUNTO, destino);
      // A balloon is halted first and then sent to the place alone; the order's modifier isn't
      // passed on.
      vehiculo.Mensaje(CodigoMensaje::DETENTE);
      return vehiculo.Mensaje(CodigoMensaje::VE_A_PUNTO, destino.lugar);
    }
    case CONDUCE_SEGUN_TECLADO: {
      const auto& t = std::get<operandos::Teclas>(nueva.operandos);
      const TeclasVehiculo teclas{t.izquierda, t.derecha, t.arriba, t.abajo, false, t.turbo, t.superturbo};
      return vehiculo.Mensaje(CodigoMensaje::CONDUCE_SEGUN_TECLADO, teclas);
    }
    case DEJA_DE_CONDUCIR:
      return vehiculo.Mensaje(globo ? CodigoMensaje::DETENTE : CodigoMensaje::DEJA_DE_CONDUCIR);
    case EMPIEZA_CONTROL_POR_TECLADO: return vehiculo.Mensaje(CodigoMensaje::EMPIEZA_CONTROL_TECLADO);
    case TERMINA_CONTROL_POR_TECLADO: return vehiculo.Mensaje(CodigoMensaje::TERMINA_CONTROL_TECLADO);
    case DESPEGA: return vehiculo.Mensaje(CodigoMensaje::DESPEGA);
    case ATERRIZA: return vehiculo.Mensaje(CodigoMensaje::ATERRIZA);
    default: return;
  }
}

// --- Out ---

void AUUsarVehiculo::SueltaMandos() const {
  if (!Conduce()) return;
  Actor().GetTransporte()->Mensaje(CodigoMensaje::DEJA_DE_CONDUCIR);
  Actor().GetTransporte()->Mensaje(CodigoMensaje::TERMINA_CONTROL_TECLADO);
}

// A passenger doesn't jump off under the wheels: the vehicle stops for him too.
void AUUsarVehiculo::Sal(bool alAgua) {
  using enum SalidaPredefinida;
  Bicho& vehiculo = *Actor().GetTransporte();
  SueltaMandos();
  vehiculo.Mensaje(CodigoMensaje::DEJA_DE_CONDUCIR);
  // Without a sector, the order alone decides whether he leaves into water.
  alAgua |= vehiculo.GetSector() && vehiculo.GetSector()->EsAgua();
  // Water outranks posture: a man lying down in a vehicle on water comes out swimming, not
  // crouched.
  if (Actor().usaHabitaculo->HacerAccionPredefinida(alAgua                             ? Nadando
                                                    : Actor().estado & Bicho::kTumbado ? Agachado
                                                                                       : Andando))
    EntraSi(Dentro(), Fase::Saliendo);
}

// Who dies in it is put out by his death.
void AUUsarVehiculo::Terminar(MotivoFin motivo) {
  if (!EstaEnCurso() || !Dentro()) return AccionFases::Terminar(motivo);
  // Any end but death only starts the exit, and only from Mantenida, so a repeated call while he
  // is leaving doesn't start it again. The action is still running on return.
  if (motivo != MotivoFin::Muerte) return fase == Fase::Mantenida ? Sal() : void();
  SueltaMandos();
  Acaba();
}
