#include "Cuerpo/Peaton/Giros.h"

#include "Cuerpo/Habitaculos/Habitaculo.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Buceo.h"
#include "Cuerpo/Peaton/Palos.h"

void MotorPeaton::Gira(Angulo rumbo, bool despacio) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE && modo != MODO_BUCEO && modo != MODO_POSTURA_ESTATICA && modo != MODO_HABITACULO &&
      !palos->apuntandoEnPalo)
    return FallaMovimiento();
  SueltaAnimacionDelEstado();
  if (ErrorRumbo(rumbo, dueno->GetAngulo()) < Grados(1)) return TerminaEnReposo();
  angulo = rumbo;
  corriendo = andares->enEsquina = false;
  if (modo == MODO_POSTURA_ESTATICA)
    andares->PonGiroPosturaEstatica(rumbo);
  else
    andares->PonGiroParado(rumbo);
  giros->pasoGiroFijo = despacio ? Grados(4) : Grados(15);
  EntraEnEstado(EP_GIRAR);
  estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Giros::ActualizaGirar() {
  m.ProponQuedarse();
  m.PasoDeGiro(pasoGiroFijo);
  if (!m.PropuestaAceptable() && !m.palos->apuntandoEnPalo) return m.FallaMovimiento();
  m.AplicaGiroPropuesta();
  if (m.modo == MODO_BUCEO) Dueno().ColocaObjetoSecundario(Suelo().EnSuelo(m.Aqui()));
  if (ErrorRumbo(m.angulo, m.propuesta.angulo) >= Grados(1)) return;
  m.TerminaEnReposo();
  m.andares->QuitaGiro();
  if (m.modo == MODO_BUCEO) m.buceo->PonAnimacionQuieto();
  if (m.modo == MODO_LIBRE) m.andares->PonQuietoModo();
  if (m.modo == MODO_POSTURA_ESTATICA) m.andares->PonQuietoPosturaEstatica();
}

// --- In a tank's hatch. A gunner has to keep to his gun, and whoever sits inside to his seat. ---

Angulo MotorPeaton::GetAnguloEnAsiento() const { return giros->giroSentado; }

void MotorPeaton::GiraEnHabitaculo(Angulo rumbo, bool despacio) {
  if (!Atiende()) return;
  const Bicho* vehiculo = dueno->GetTransporte();
  const Habitaculo* cabina = vehiculo ? vehiculo->habitaculo.get() : nullptr;
  if (modo != MODO_HABITACULO || !cabina ||
      (cabina->tipo != TipoHabitaculo::Tanque && cabina->tipo != TipoHabitaculo::TanqueAnfibio)) {
    estado = EstadoMotor::Fallo;  // and he goes on sitting as he is
    return;
  }
  angulo = rumbo;
  giros->pasoGiroFijo = despacio ? Grados(4) : Grados(15);
  if (ErrorRumbo(rumbo, dueno->GetAngulo()) < giros->pasoGiroFijo) return TerminaEnReposo();
  EntraEnEstado(EP_GIRAR_EN_HABITACULO);
  estado = EstadoMotor::EnMarcha;
}

// The vehicle may turn meanwhile, so he is done as soon as he faces there.
void MotorPeaton::Giros::ActualizaGirarEnHabitaculo() {
  m.PasoDeGiro(pasoGiroFijo);
  giroSentado += m.propuesta.anguloAvance;
  m.AplicaGiroPropuesta();
  if (m.propuesta.angulo == m.angulo) m.TerminaEnReposo();
}

// --- For other moves ---

bool MotorPeaton::Giros::DebeGirar(Angulo rumbo, EstadoPeaton girando, Estilo estilo) {
  m.estado = EstadoMotor::EnMarcha;
  if (ErrorRumbo(rumbo, Dueno().GetAngulo()) <= Grados(1)) return false;
  m.velocidadGiro = m.velAngularMaxima;
  m.angulo = rumbo;
  m.corriendo = false;
  m.SueltaAnimacionDelEstado();
  m.EntraEnEstado(girando);
  if (estilo == Estilo::Parado)
    m.andares->PonGiroParado(rumbo);
  else
    m.andares->PonGiroAlArrancar(rumbo);
  return true;
}

bool MotorPeaton::Giros::AcabaDeGirar() {
  if (!m.PropuestaAceptable()) {
    m.FallaMovimiento();
    return false;
  }
  m.PasoDeGiro(m.velocidadGiro);
  m.AplicaGiroPropuesta();
  if (ErrorRumbo(m.angulo, m.propuesta.angulo) >= Grados(1)) return false;
  m.andares->QuitaGiro();
  return true;
}

void MotorPeaton::AndaDeLado(const Vector3& punto, float paso) {
  if (!Atiende()) return;
  if (modo != MODO_LIBRE || clasePaso != ClasePaso::DePie || !(paso > 0)) return FallaMovimiento();
  factorVelocidad = paso;
  const Punto2 camino = EnPlanta(punto) - Aqui();
  giros->ladoPaso = ProductoCruz(VectorDe(dueno->GetAngulo()), camino) > 0;
  if (LongitudCuadrada(camino) <= Cuadrado(kLlegada)) return TerminaEnReposo();
  puntoDestino = punto;
  EntraEnEstado(EP_ANDAR_LATERAL);
  peticion.PonAvance(giros->ladoPaso ? AnimAvance::AndarHaciaDer : AnimAvance::AndarHaciaIzq);
  estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Giros::ActualizaAndarLateral() {
  m.PasoRecto(VectorDe(Dueno().GetAngulo() + (ladoPaso ? Grados(90) : -Grados(90))) * m.factorVelocidad);
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  if (LongitudCuadrada(m.puntoDestino - Dueno().GetPosicion()) <
      LongitudCuadrada(m.puntoDestino - m.propuesta.lugar.punto)) {
    m.TerminaEnReposo();
    DejaPasoLateral();
    m.andares->PonQuietoModo();
  }
  m.AplicaPropuesta();
}

void MotorPeaton::Giros::DejaPasoLateral() {
  if (m.modo == MODO_PASO_LATERAL && Dueno().estadoFisico != EstadoFisico::AndandoDeLado) m.modo = MODO_LIBRE;
}
