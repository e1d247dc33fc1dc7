#include "Cosas/Vehiculos/ComporBarca.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Motores/MotorLanchaMotora.h"
#include "Mundo/Mundo.h"

bool ComporBarca::LeerDefinicion(const ElementoNotacion& definicion) {
  estela.Lee(definicion);
  return ComporVehiculo::LeerDefinicion(definicion);
}

void ComporBarca::QuitarDueno() {
  estela.Quita();
  ComporVehiculo::QuitarDueno();
}

void ComporBarca::Serializa(FlujoMemoria& flujo) {
  ComporVehiculo::Serializa(flujo);
  if (!Inicializado()) return;
  estela.Serializa(flujo);
  flujo.Campo(hundiendose);
}

void ComporBarca::Actualizar() {
  estela.Actualiza(*dueno);
  ComporVehiculo::Actualizar();
}

bool ComporBarca::Parado() const { return !dueno->motor || !dueno->motor->EnMovimientoLibre(); }

void ComporBarca::ActualizaPropio() { animaciones.Mece(Parado()); }

void ComporBarca::ActualizaRestos() {
  if (hundiendose) {
    animaciones.Actualiza(nivel);
    hundiendose = animaciones.Explotando() || !estela.EnCalma() || !pasajeros.SinMovimientos();
    if (!hundiendose) mundo->DesregistraBicho(*dueno, CHOC | ESQU);
  }
  if (!hundiendose && dueno->animador) dueno->animador->LiberaGraficos(false);  // also after a load
}

void ComporBarca::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  // Also while it drifts with its engine idle.
  if (codigo == CodigoMensaje::DEJA_DE_CONDUCIR && vivo && !descriptor.estropeado && dueno->motor)
    dueno->motor->Para();
  ComporVehiculo::ProcesarMensaje(codigo, parametro);
}

void ComporBarca::Destruye() {
  ComporVehiculo::Destruye();
  hundiendose = true;
  mundo->DesregistraBicho(*dueno, SELE | VISI);
  dueno->SetBando(Bando::Neutral);
}

// --- The motor boat ---

// Still drifting: nobody has stopped it, or put it elsewhere.
bool ComporLanchaMotora::SePasa() const { return dueno->motor->GetVelocidad() > 0; }

void ComporLanchaMotora::ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) {
  ComporBarca::ProcesarMensaje(codigo, parametro);
  const Bicho* otro = vivo ? parametro.Como<Bicho>() : nullptr;
  if (!otro) return;
  if (codigo == CodigoMensaje::ATROPELLADO && otro->tipo == TipoBicho::BOYA) Arrolla(*otro);
  if (codigo == CodigoMensaje::CONDUCTOR_ASIGNADO && !dueno->fantasma &&
      dueno->habitaculo->PuedeConducirlo(*otro))
    estados.SetEstado(ST_ARRANCANDO);  // even a broken one
}

void ComporLanchaMotora::Arrolla(const Bicho& boya) {
  auto* motor = dynamic_cast<MotorLanchaMotora*>(dueno->motor.get());
  if (!motor) return;
  const Angulo desvio =
      dueno->GetAngulo() - geometria::Rumbo(EnPlanta(dueno->GetPosicion() - boya.GetPosicion()));
  motor->SetSoltura(motor->GetSoltura() >= 1 ? 0.55f * static_cast<float>(std::abs(mates::CosenoDe(desvio)))
                                             : std::max(0.87f * motor->GetSoltura(), 0.32f));
}

void ComporLanchaMotora::Destruye() {
  ComporBarca::Destruye();
  dueno->colorLibreta = 0;
}
