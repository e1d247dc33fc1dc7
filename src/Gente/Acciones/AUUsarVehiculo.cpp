#include "Gente/Acciones/AUUsarVehiculo.h"

#include "Cosas/Vehiculos/DescriptorVehiculo.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Mundo/Suelo/Escenario.h"

bool AUUsarVehiculo::Dentro() const { return Actor().usaHabitaculo && Actor().GetTransporte(); }

bool AUUsarVehiculo::Conduce() const {
  const PasajeroHabitaculo* pasajero = Dentro() ? Actor().usaHabitaculo->GetPasajero() : nullptr;
  return pasajero && pasajero->plaza->conConductor;
}

void AUUsarVehiculo::ActualizaEstadoDueno(EstadoPersonaje& estado) const {
  if (Actor().usaHabitaculo) estado.clasesMontables |= Actor().conducibles;
}

// A balloon lets its riders out above the ground: whoever has to come down first can't be sent anywhere yet.
bool AUUsarVehiculo::AunSale() const { return Dentro() || Actor().estadoFisico == EstadoFisico::Cayendo; }

// --- In ---

// Somebody else may have seated him.
void AUUsarVehiculo::Empieza() {
  Bicho* vehiculo = Objetivo();
  if (Dentro()) {
    Entra(Fase::Mantenida);
    Manda(orden);
  } else if (orden.verbo == verboMontar && vehiculo && vehiculo->habitaculo && Actor().usaHabitaculo) {
    EntraSi(Acercate(*vehiculo), Fase::Yendo);
  }
}

bool AUUsarVehiculo::Acercate(Bicho& vehiculo) const {
  return compor->IrAPuntoManejo(vehiculo, orden.modificador, ModoAproximacion::Montar);
}

void AUUsarVehiculo::IniciaPorMensaje(CodigoMensaje, ParametroMensaje) { EntraSi(Dentro(), Fase::Mantenida); }

void AUUsarVehiculo::Actualizar() {
  if (fase != Fase::Yendo) return EntraSi(fase == Fase::Saliendo ? AunSale() : Dentro(), fase);
  const EstadoMovimiento camino = compor->GetEstadoMovimiento();
  if (camino == EstadoMovimiento::EnMarcha && Objetivo()) return;
  if (camino == EstadoMovimiento::Completado && Objetivo()) return Monta();
  // Whoever has dived in comes up beside his way, and needs a swimmer's; whoever was kept from it by another
  // boat, one by land.
  if (!PrimeraVez() || !Objetivo() || !Acercate(*Objetivo())) Terminar(MotivoFin::OtraOrden);
}

void AUUsarVehiculo::Monta() {
  Bicho& vehiculo = *Objetivo();
  const bool dentro =
      (vehiculo.clasesMontura & Actor().conducibles) && Actor().usaHabitaculo->EntrarEn(vehiculo);
  if (!dentro) Deshace();
  EntraSi(dentro, Fase::Mantenida);
}

void AUUsarVehiculo::Deshace() {
  if (Bicho* vehiculo = Objetivo(); vehiculo && vehiculo->habitaculo)
    vehiculo->habitaculo->AnulaReservas(Actor());
}

// --- Inside ---

bool AUUsarVehiculo::ProcesarOrden(const Orden& nueva) {
  using enum VerboOrden;
  const IdAccion accion = TablaVerboAccion(nueva.verbo);
  const bool deABordo = accion == IdAccion::UsarVehiculo || accion == IdAccion::UsarArmaEstatica ||
                        accion == IdAccion::UsarAscensor;
  if (!Dentro())
    return (deABordo && nueva.verbo != MONTA_VEHICULO && nueva.verbo != USA_ARMA_ESTATICA &&
            nueva.verbo != USA_ASCENSOR) ||
           AccionFases::ProcesarOrden(nueva);
  // Whoever rides along doesn't leap off at a touch of the stick.
  if (nueva.verbo == AVANZA_SEGUN_PAD) return true;
  if (!deABordo && nueva.verbo != DEJA_DE_IR) return false;
  if (fase == Fase::Mantenida) Manda(nueva);
  return true;
}

void AUUsarVehiculo::Manda(const Orden& nueva) {
  using enum VerboOrden;
  Bicho& vehiculo = *Actor().GetTransporte();
  const PasajeroHabitaculo* pasajero = Actor().usaHabitaculo->GetPasajero();
  switch (nueva.verbo) {
    case SAL_DE_VEHICULO:
    case SALTA_ZODIAK: return Sal(nueva.verbo == SALTA_ZODIAK);
    case DEJA_DE_IR: return vehiculo.Mensaje(CodigoMensaje::ARMA_ESTATICA_PARAR);
    case SUBE_ASCENSOR: return vehiculo.Mensaje(CodigoMensaje::SUBE_ASCENSOR);
    case BAJA_ASCENSOR: return vehiculo.Mensaje(CodigoMensaje::BAJA_ASCENSOR);
    case INTERIOR_EXTERIOR_VEHICULO:
      if (pasajero && pasajero->plaza->tieneExterior)
        vehiculo.Mensaje(pasajero->plaza->enExterior ? CodigoMensaje::TRIPULANTE_DE_TORRETA
                                                     : CodigoMensaje::TRIPULANTE_A_TORRETA);
      return;
    default:
      PasaTiro(nueva, vehiculo);
      if (Conduce()) Pilota(nueva, vehiculo, vehiculo);
  }
}

void AUUsarVehiculo::PasaTiro(const Orden& nueva, Bicho& mandos) {
  using enum VerboOrden;
  const auto* objetivo = std::get_if<operandos::Objetivo>(&nueva.operandos);
  const auto* punto = std::get_if<operandos::Punto>(&nueva.operandos);
  Bicho* victima = objetivo ? objetivo->bicho.Get() : nullptr;
  if (victima && nueva.verbo == VEHICULO_DISPARA_BICHO)
    mandos.Mensaje(CodigoMensaje::VEHICULO_DISPARA_BICHO, *victima);
  else if (victima && nueva.verbo == ARMA_ESTATICA_DISPARA_BICHO)
    mandos.Mensaje(CodigoMensaje::ARMA_ESTATICA_DISPARA_POSICION, victima->GetLugar());
  else if (punto && nueva.verbo == VEHICULO_DISPARA_POSICION)
    mandos.Mensaje(CodigoMensaje::VEHICULO_DISPARA_POSICION, punto->punto);
  else if (punto && nueva.verbo == ARMA_ESTATICA_DISPARA_POSICION)
    mandos.Mensaje(CodigoMensaje::ARMA_ESTATICA_DISPARA_POSICION, punto->punto);
}

void AUUsarVehiculo::Pilota(const Orden& nueva, const Bicho& vehiculo, Bicho& mandos) {
  using enum VerboOrden;
  const bool globo = vehiculo.tipo == TipoBicho::GLOBOAEROSTATICO;
  switch (nueva.verbo) {
    case CONDUCE_A_PUNTO: {
      const DestinoVehiculo destino{std::get<operandos::Punto>(nueva.operandos).punto, nueva.modificador};
      if (!destino.lugar.sector || destino.lugar.sector->escenario->indice != vehiculo.GetEscenario()) return;
      if (!globo) return mandos.Mensaje(CodigoMensaje::CONDUCE_A_PUNTO, destino);
      mandos.Mensaje(CodigoMensaje::DETENTE);
      return mandos.Mensaje(CodigoMensaje::VE_A_PUNTO, destino.lugar);
    }
    case CONDUCE_SEGUN_TECLADO: {
      const auto& t = std::get<operandos::Teclas>(nueva.operandos);
      const TeclasVehiculo teclas{t.izquierda, t.derecha, t.arriba, t.abajo, false, t.turbo, t.superturbo};
      return mandos.Mensaje(CodigoMensaje::CONDUCE_SEGUN_TECLADO, teclas);
    }
    case DEJA_DE_CONDUCIR:
      return mandos.Mensaje(globo ? CodigoMensaje::DETENTE : CodigoMensaje::DEJA_DE_CONDUCIR);
    case EMPIEZA_CONTROL_POR_TECLADO: return mandos.Mensaje(CodigoMensaje::EMPIEZA_CONTROL_TECLADO);
    case TERMINA_CONTROL_POR_TECLADO: return mandos.Mensaje(CodigoMensaje::TERMINA_CONTROL_TECLADO);
    case DESPEGA: return mandos.Mensaje(CodigoMensaje::DESPEGA);
    case ATERRIZA: return mandos.Mensaje(CodigoMensaje::ATERRIZA);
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
  if (EnGloboVolando(Actor())) return;
  Bicho& vehiculo = *Actor().GetTransporte();
  SueltaMandos();
  vehiculo.Mensaje(CodigoMensaje::DEJA_DE_CONDUCIR);
  // Whoever can't swim gets out ashore only.
  alAgua = (alAgua || (vehiculo.GetSector() && vehiculo.GetSector()->EsAgua())) &&
           compor->BuscaAccion(IdAccion::Nadar);
  if (Actor().usaHabitaculo->HacerAccionPredefinida(alAgua                             ? Nadando
                                                    : Actor().estado & Bicho::kTumbado ? Agachado
                                                                                       : Andando))
    EntraSi(AunSale(), Fase::Saliendo);
}

// Whoever dies in it is put out by his death.
void AUUsarVehiculo::Terminar(MotivoFin motivo) {
  const bool porOrden = motivo == MotivoFin::OtraOrden || motivo == MotivoFin::OtraOrdenRapida;
  if (porOrden && fase == Fase::Saliendo && AunSale()) return;
  if (!EstaEnCurso() || !Dentro()) return AccionFases::Terminar(motivo);
  if (motivo != MotivoFin::Muerte) return fase == Fase::Mantenida ? Sal() : void();
  SueltaMandos();
  Acaba();
}
