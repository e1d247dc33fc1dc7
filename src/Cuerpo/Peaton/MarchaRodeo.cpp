// Walking in a sector with obstacles: from corner to corner, as Rodeo finds them.
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Embestida.h"
#include "Cuerpo/Peaton/Frenada.h"
#include "Cuerpo/Peaton/Marcha.h"
#include "Cuerpo/Peaton/Rodeo.h"

void MotorPeaton::VeAPunto(const Vector3& punto, float paso, uint32_t opciones) {
  marcha->Rodea({punto, paso, opciones});
}

void MotorPeaton::VePorRuta(const Vector3& punto, BordeSector& tramo, float paso, const Vector3* siguiente,
                            uint32_t opciones, int32_t indice) {
  marcha->Rodea({punto, paso, opciones, &tramo, siguiente, indice});
}

void MotorPeaton::Marcha::Rodea(const Encargo& encargo) {
  if (!m.Atiende()) return;
  if (!Admite(encargo) || m.HayObstaculoEn({encargo.punto, &Suelo()})) return m.FallaMovimiento();
  Prepara(encargo);
  if (m.estadoPeaton != EP_REPOSO) m.embestida->derribandoPuerta = false;
  const float llegada = encargo.opciones & kCorriendo ? 2 * kLlegada : kLlegada;
  if (!tramoRuta && Falta2(Dueno().GetPosicion()) <= Cuadrado(llegada)) return m.TerminaEnReposo();
  if (tramoRuta && CruzaSiEstaEnElBorde()) return;

  m.rodeo->Empieza(encargo.punto);
  m.rodeo->EsquivaObstaculos(Dueno().GetLugar());
  m.andares->giroEnPunto = m.rodeo->Desviado() ? m.rodeo->Curva() : ClasificaGiroEnPunto(encargo.siguiente);
  suavizaPaso = true;
  Apunta();
  if (m.andares->Tiene(Andares::kGiroAlArrancar) && GiraPrimero(encargo.opciones, Grados(91))) {
    GiraParaIr();
    m.andares->PonGiroAlArrancar(m.angulo);
  } else {
    EmpiezaAIr();
  }
  m.peticion.Aplica(Dueno());
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Marcha::GiraParaIr() {
  m.EntraEnEstado(tramoRuta ? EP_GIRAR_ANTES_DE_IR_RUTA : EP_GIRAR_ANTES_DE_IR);
  Apunta();
  m.andares->PonAvanceAnimalAcuatico();
}

void MotorPeaton::Marcha::EmpiezaAIr() {
  m.EntraEnEstado(tramoRuta ? EP_IR_POR_RUTA : EP_IR_A_PUNTO);
  if (tramoRuta || !m.andares->enEsquina) m.andares->PonPasoMarcha();
  if (arrancaEnMarcha) m.andares->EmpiezaABracear();
}

void MotorPeaton::Marcha::GiraAntesDeIr() {
  m.ProponQuedarse();
  m.PasoDeGiro(m.velocidadGiro);
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  m.AplicaGiroPropuesta();
  m.cuerpo->ActualizaTorsion();
  if (Desvio() >= Grados(1)) return;
  EmpiezaAIr();
  m.andares->primerPaso = true;
}

// Once in a move, a refused step has the walker look for the way again from where it stands, and go slower.
void MotorPeaton::Marcha::Reintenta() {
  if (!std::exchange(suavizaPaso, false)) return m.FallaMovimiento();
  m.factorVelocidad *= 0.8f;
  m.rodeo->Replantea(Dueno().GetLugar());
  seAcerco = false;
  GiraParaIr();
  GiraAntesDeIr();
}

void MotorPeaton::Marcha::PasaLaEsquina() {
  m.rodeo->EsquivaObstaculos(m.propuesta.lugar);
  seAcerco = false;
}

void MotorPeaton::Marcha::RodeaAPunto() {
  if (m.rodeo->Desviado())
    m.andares->giroEnPunto = m.rodeo->Curva();
  else
    m.andares->enEsquina = false;
  Encara();
  PasoHaciaObjetivo(false);
  if (!m.PropuestaValida()) return Reintenta();
  if (m.HayObstaculoEn(m.propuesta.lugar)) {
    if (suavizaPaso || !AlcanzaDestino()) return Reintenta();
    ProponDestino();
  }
  CorrigeSectorPropuesta();

  const float falta2 = Falta2(m.propuesta.lugar.punto), faltaba2 = Falta2(Dueno().GetPosicion());
  seAcerco = seAcerco || falta2 < faltaba2;
  const bool enElPunto = falta2 < std::max(m.corriendo ? 4.f : 2.f, Cuadrado(m.factorVelocidad)) ||
                         (seAcerco && falta2 > faltaba2);
  if (m.rodeo->Desviado()) {
    if (enElPunto) {
      ProponDestino();
      PasaLaEsquina();
    }
  } else if (TocaFrenar()) {
    m.frenada->EmpiezaAlLlegar();
  } else if (enElPunto) {
    Llega();
  } else if (Atascado()) {
    return m.FallaMovimiento();
  }
  m.AplicaPropuesta();
}

void MotorPeaton::Marcha::RodeaPorRuta() {
  if (!TramoValido()) return m.FallaMovimiento();
  m.andares->giroEnPunto = m.rodeo->Curva();
  Encara();
  PasoHaciaObjetivo(false);
  if (!m.PropuestaValida()) return Reintenta();
  if (bordeAlcanzado) return Cruza();
  if (m.HayObstaculoEn(m.propuesta.lugar)) return Reintenta();
  CorrigeSectorPropuesta();

  if (!m.rodeo->Desviado()) {
    if (CruzaSiEstaEnElBorde()) return;
  } else if (Falta2(m.propuesta.lugar.punto) < Cuadrado(m.factorVelocidad)) {
    if (!AlcanzaDestino()) ProponDestino();
    PasaLaEsquina();
  }
  m.AplicaPropuesta();
}
