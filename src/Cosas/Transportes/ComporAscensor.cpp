#include "Cosas/Transportes/ComporAscensor.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Cuerpo/Motores/MotorPuntos.h"
#include "Mundo/Mundo.h"

namespace {

MotorPuntos* MotorDeAscensor(const Bicho& ascensor) {
  return dynamic_cast<MotorPuntos*>(ascensor.motor.get());
}

int PisoMasCercano(const Motor& motor) { return mates::AEntero(motor.GetAlturaPiso() + 0.5); }

// Those who died between two stops found no ground there to be put on.
void SacaMuertos(const Bicho& ascensor) {
  std::vector<Bicho*> muertos;
  for (const auto& pasajero : ascensor.habitaculo->Pasajeros())
    if (pasajero->bicho && (pasajero->bicho->estado & Bicho::kMuerto)) muertos.push_back(pasajero->bicho);
  for (Bicho* muerto : muertos)
    if (muerto->usaHabitaculo->HacerAccionPredefinida(SalidaPredefinida::NadandoAlAzar, false))
      mundo->DesregistraBicho(*muerto, CHOC);
}

}  // namespace

bool ComporAscensor::LeerDefinicion(const ElementoNotacion& d) {
  if (!Barquilla::LeerDefinicion(d)) return false;
  estropeado = d.GetBool("ESTROPEADO");
  subida = d.GetHijo("VEL")->GetReal("SUBIDA");
  bajada = d.GetHijo("VEL")->GetReal("BAJADA");
  return true;
}

bool ComporAscensor::AsignarDueno(Bicho& bicho) {
  if (!Barquilla::AsignarDueno(bicho)) return false;
  bicho.tipo = TipoBicho::ASCENSOR;
  bicho.datosTipo = &datos;
  return true;
}

void ComporAscensor::IniciarEnMundo() {
  const MotorPuntos* motor = MotorDeAscensor(*dueno);
  for (int i = 1; motor && i < motor->GetNumeroPisos(); ++i)
    if (motor->GetNodo(i)->escenario != motor->GetNodo(0)->escenario)
      dueno->tipo = TipoBicho::ASCENSOR_INTERESCENARIOS;
}

void ComporAscensor::Serializa(FlujoMemoria& flujo) {
  Barquilla::Serializa(flujo);
  if (!inicializado || !dueno) return;
  flujo.Campos(subida, bajada, datos.enMovimiento, datos.puedeSubir, datos.puedeBajar, estropeado);
  if (!flujo.Guarda()) dueno->datosTipo = &datos;
}

void ComporAscensor::Actualizar() {
  if (const Motor* motor = dueno->motor.get(); motor && activa) {
    datos.enMovimiento = motor->EnMovimientoLibre();
    datos.puedeSubir =
        !datos.enMovimiento && static_cast<float>(motor->GetNumeroPisos() - 1) > motor->GetAlturaPiso();
    datos.puedeBajar = !datos.enMovimiento && motor->GetAlturaPiso() >= 1;
  }
  if (!datos.enMovimiento) SacaMuertos(*dueno);
  LlevaPasajeros();
}

void ComporAscensor::Obedece(CodigoMensaje codigo, ParametroMensaje) {
  const bool sube = codigo == CodigoMensaje::SUBE_ASCENSOR;
  MotorPuntos* motor = MotorDeAscensor(*dueno);
  if ((!sube && codigo != CodigoMensaje::BAJA_ASCENSOR) || estropeado || !motor || motor->EnMovimientoLibre())
    return;
  const int paso = sube ? 1 : -1;
  for (int i = PisoMasCercano(*motor) + paso; motor->GetNodo(i); i += paso)
    if (!motor->GetNodo(i)->dePaso) {
      motor->SetFactorVelocidad(sube ? subida : bajada);
      return motor->SubeAPiso(i);
    }
}

void ComporAscensor::Destruye() {
  dueno->estado |= Bicho::kMuerto;
  Barquilla::Destruye();
}

const DatosAscensor* AscensorDe(const Bicho& pasajero) {
  return pasajero.GetTransporte() ? pasajero.GetTransporte()->Datos<DatosAscensor>() : nullptr;
}
