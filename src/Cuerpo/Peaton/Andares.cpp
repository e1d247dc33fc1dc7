#include "Cuerpo/Peaton/Andares.h"

#include <algorithm>

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Cuerpo.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Mundo/Bicho/RosterAliados.h"

namespace {

constexpr ParGiros kGirosEnTierra{AnimGiro::Arrastrarse90, AnimGiro::Arrastrarse180};
constexpr Angulo kGiroSinAnimacion = Grados(45), kGiroSinPasos = Grados(6);
constexpr Angulo kGrandeAlArrancar = Grados(110), kGrandeParado = Grados(90) + 1;
constexpr float kPasosAntesDeCurva = 7;

}  // namespace

void MotorPeaton::Andares::AnotaCapacidades() {
  const auto anota = [this](Capacidad capacidad, std::initializer_list<IdAnimacion> todas) {
    if (std::ranges::all_of(todas, [this](IdAnimacion id) { return Dueno().TieneAnimacion(id); }))
      animacionesDisponibles |= capacidad;
  };
  anota(kSubirEscaleras, {ANIM_SUBIR_ESCALERAS});
  anota(kBajarEscaleras, {ANIM_BAJAR_ESCALERAS});
  anota(kCorrerSubirEscaleras, {ANIM_CORRER_SUBIR_ESCALERAS});
  anota(kCorrerBajarEscaleras, {ANIM_CORRER_BAJAR_ESCALERAS});
  anota(kMuro, {ANIM_INC_MURO_DESDE_ABAJO, ANIM_INC_MURO_DESDE_ARRIBA, ANIM_SAL_MURO_POR_ABAJO,
                ANIM_SAL_MURO_POR_ARRIBA, ANIM_SAL_MURO_POR_VALLA, ANIM_SUBIR_MURO, ANIM_BAJAR_MURO});
  anota(kGiroAlArrancar, {ANIM_COMIENZA_ANDAR_GIRO_180_IZQ, ANIM_COMIENZA_ANDAR_GIRO_90_IZQ,
                          ANIM_COMIENZA_ANDAR_GIRO_180_DRH, ANIM_COMIENZA_ANDAR_GIRO_90_DRH});
  anota(kGiroParado, {ANIM_QUIETO_GIRO_180_IZQ, ANIM_QUIETO_GIRO_90_IZQ, ANIM_QUIETO_GIRO_180_DRH,
                      ANIM_QUIETO_GIRO_90_DRH});
  anota(kCorrerGiro, {ANIM_CORRER_GIRO_IZQ, ANIM_CORRER_GIRO_DRH});
  anota(kEscala, {ANIM_SUBIR_ESCALA, ANIM_BAJAR_ESCALA});
  anota(kFrenada, {ANIM_CORRER_FRENADA});
  anota(kGiroEnTierra, {ANIM_ARRASTRARSE_GIRO_180_IZQ, ANIM_ARRASTRARSE_GIRO_90_IZQ,
                        ANIM_ARRASTRARSE_GIRO_180_DRH, ANIM_ARRASTRARSE_GIRO_90_DRH});
  anota(kFachadaAValla, {ANIM_FACHADA_ENCARAMARSE_A_VALLA});
  anota(kFachadaPorValla, {ANIM_FACHADA_PEGAR_POR_VALLA});
  anota(kFachadaPorArriba, {ANIM_FACHADA_SALIR_POR_ARRIBA});
  anota(kAndarSigilo, {ANIM_ANDAR_SIGILO});
  anota(kQuietoNadar, {ANIM_QUIETO_NADAR, ANIM_NADAR_A_QUIETO_NADAR});
  anota(kNadarLento, {ANIM_NADAR_LENTO});
}

void MotorPeaton::SetVariacionAndar(int32_t variacion, MotivoAndar motivo) {
  if (dueno && variacion >= 0 && variacion < std::ssize(TablaVariacionAndar))
    andares->variaciones[static_cast<size_t>(motivo)] = variacion;
}

int32_t MotorPeaton::GetVariacionAndar(MotivoAndar motivo) const {
  return andares->variaciones[static_cast<size_t>(motivo)];
}

const VariacionAndar& MotorPeaton::Andares::Variacion() const {
  const auto fuerte =
      std::find_if(variaciones.rbegin(), variaciones.rend(), [](int32_t v) { return v != 0; });
  return TablaVariacionAndar[fuerte == variaciones.rend() ? 0 : static_cast<size_t>(*fuerte)];
}

// --- Moving ---

void MotorPeaton::Andares::PonPasoMarcha() {
  QuitaGiro();
  m.peticion.PonQuieto(AnimQuieto::Ninguno);
  switch (m.clasePaso) {
    case ClasePaso::Nadando:
      return m.peticion.PonAvance(m.cuerpo->NadoAnimal().value_or(Brazada(m.corriendo)));
    case ClasePaso::DePie: return m.corriendo ? PonPasoCarrera() : PonPasoAndar();
    case ClasePaso::EnTierra: return m.peticion.PonAvance(AnimAvance::Arrastrarse);
    case ClasePaso::Agazapado:
    case ClasePaso::Llevando: return PonPasoArranque();
    case ClasePaso::Ninguna: return;
  }
}

void MotorPeaton::Andares::PonPasoLateral() {
  QuitaGiro();
  m.peticion.PonQuieto(AnimQuieto::Ninguno);
  m.peticion.PonAvance(m.giros->ladoPaso ? AnimAvance::LateralDer : AnimAvance::LateralIzq);
}

void MotorPeaton::Andares::RenuevaPaso() {
  // The animator hasn't heard yet of a gait that this very tick has withdrawn.
  const bool sigue = Dueno().animador->GetAnimAvance() != AnimAvance::Ninguno && !m.animacionBloqueada &&
                     !m.peticion.RetiraAvance();
  if (!sigue && !m.peticion.PideAvance()) return;
  if (!m.corriendo) return PonPasoAndar();

  const float antes = inclinacionCarrera, objetivo = inclinacionCarreraObjetivo;
  if (antes != objetivo)
    inclinacionCarrera = std::clamp(antes + (objetivo > antes ? 0.2f : -0.2f), -1.f, 1.f);
  if (objetivo == 0 && (antes * inclinacionCarrera < 0 || std::abs(inclinacionCarrera) < 0.1f))
    inclinacionCarrera = 0;
  PonPasoCarrera();
}

void MotorPeaton::Andares::PonPasoRapido() {
  m.peticion.PonAvance(m.clasePaso == ClasePaso::DePie       ? Variacion().correr
                       : m.clasePaso == ClasePaso::Agazapado ? AnimAvance::CorrerAgazapado
                                                             : AnimAvance::Correr);
}

void MotorPeaton::Andares::PonPasoArranque() {
  m.peticion.PonAvance(m.clasePaso == ClasePaso::DePie       ? Variacion().andar
                       : m.clasePaso == ClasePaso::Agazapado ? AnimAvance::AndarAgazapado
                       : m.clasePaso == ClasePaso::Llevando  ? Carga().avance
                                                             : AnimAvance::Andar);
}

void MotorPeaton::Andares::PonPasoAndar() {
  PonPasoArranque();
  if (!enEsquina && m.EnAlerta()) m.peticion.PonAvance(AnimAvance::AndarSigilo);
  PonPasoEnEscalera(kSubirEscaleras, AnimAvance::SubirEscaleras, kBajarEscaleras, AnimAvance::BajarEscaleras);
}

void MotorPeaton::Andares::PonPasoCarrera() {
  if (!enEsquina) {
    if (primerPaso && giroConAnimacion) {
      primerPaso = false;
      PonPasoArranque();
    } else {
      PonPasoRapido();
    }
  }
  if (PonPasoEnEscalera(kCorrerSubirEscaleras, AnimAvance::CorrerSubirEscaleras, kCorrerBajarEscaleras,
                        AnimAvance::CorrerBajarEscaleras))
    return;
  if (AndaNormal() && m.EnMarcha() && Tiene(kCorrerGiro)) TomaLaCurva();
}

void MotorPeaton::Andares::TomaLaCurva() {
  const bool hayCurva = giroEnPunto != GiroEnPunto::Recto;
  if (hayCurva && !enEsquina && m.estadoPeaton != EP_ANDAR_A_PUNTO &&
      Distancia2(m.Aqui(), EnPlanta(m.puntoDestino)) <= Cuadrado(kPasosAntesDeCurva * m.factorVelocidad)) {
    enEsquina = true;
    inclinacionCarreraObjetivo = giroEnPunto == GiroEnPunto::Izquierda ? -1 : 1;
  }
  if (!hayCurva || !enEsquina) inclinacionCarreraObjetivo = 0;
  if (inclinacionCarrera == 0) return;
  m.peticion.PonAvance(inclinacionCarrera > 0 ? AnimAvance::CorrerGiroDer : AnimAvance::CorrerGiroIzq);
  if (Dueno().animador) Dueno().animador->SetPesoMezcla(1 - std::abs(inclinacionCarrera));
}

// True on stairs, whether the model has a gait for them or not.
bool MotorPeaton::Andares::PonPasoEnEscalera(Capacidad sube, AnimAvance subiendo, Capacidad baja,
                                             AnimAvance bajando) {
  if (!Dueno().GetSector() || !Suelo().Es(Sector::kEscalera)) return false;
  const bool haciaArriba = m.alturaAnterior < Dueno().GetPosicion().z;
  if (Tiene(haciaArriba ? sube : baja)) m.peticion.PonAvance(haciaArriba ? subiendo : bajando);
  return true;
}

// --- Swimming ---

AnimAvance MotorPeaton::Andares::Brazada(bool deprisa) const {
  return deprisa || !Tiene(kNadarLento) ? AnimAvance::Nadar : AnimAvance::NadarLento;
}

void MotorPeaton::Andares::PonAvanceAnimalAcuatico() {
  if (const auto nado = m.cuerpo->NadoAnimal(); nado && Dueno().estadoFisico == EstadoFisico::Nadando)
    m.peticion.PonAvance(*nado);
}

void MotorPeaton::Andares::EmpiezaABracear() {
  const Animador* animador = Dueno().animador.get();
  if (m.clasePaso == ClasePaso::Nadando && animador && animador->GetAnimAvance() == AnimAvance::Ninguno)
    m.PonAnimacionTemporizada(ANIM_QUIETO_NADAR_A_NADAR);
}

void MotorPeaton::Andares::DejaDeBracear() {
  const AnimAvance ultimo = m.peticion.AvancePuesto();
  if ((ultimo == AnimAvance::NadarLento || ultimo == AnimAvance::Nadar) && Tiene(kQuietoNadar))
    m.PonAnimacion(ANIM_NADAR_A_QUIETO_NADAR);
}

// --- Standing ---

void MotorPeaton::Andares::PonQuietoModo() {
  QuitaGiro();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  switch (m.clasePaso) {
    case ClasePaso::Nadando:  // whoever can't tread water keeps paddling
      return Tiene(kQuietoNadar) ? m.peticion.PonQuieto(AnimQuieto::Nadando)
                                 : m.peticion.PonAvance(Brazada(false));
    case ClasePaso::DePie: return PonQuietoDePie();
    case ClasePaso::EnTierra: return m.peticion.PonQuieto(AnimQuieto::EnTierra);
    case ClasePaso::Agazapado: return m.peticion.PonQuieto(AnimQuieto::Agazapado);
    case ClasePaso::Llevando: return m.peticion.PonQuieto(Carga().quieto);
    case ClasePaso::Ninguna: return;
  }
}

void MotorPeaton::Andares::PonQuietoDePie() {
  m.peticion.PonQuieto(m.EnAlerta() ? AnimQuieto::DePie2 : Variacion().quieto);
}

void MotorPeaton::Andares::PonQuietoPosturaEstatica() {
  QuitaGiro();
  m.peticion.PonAvance(AnimAvance::Ninguno);
  if (quietoEstatico != AnimQuieto::Ninguno) m.peticion.PonQuieto(quietoEstatico);
}

// --- Turning ---

void MotorPeaton::Andares::PonGiroAlArrancar(Angulo rumbo) {
  giroConAnimacion = false;
  if (m.clasePaso == ClasePaso::Nadando) return;
  if (m.clasePaso == ClasePaso::EnTierra && Tiene(kGiroEnTierra)) {
    m.velocidadGiro = Grados(4);
    PonGiro(kGirosEnTierra, rumbo, kGrandeAlArrancar);
  } else if (m.clasePaso == ClasePaso::DePie && Tiene(kGiroAlArrancar)) {
    PonGiro(Variacion().alArrancar, rumbo, kGrandeAlArrancar);
  } else if (m.clasePaso == ClasePaso::Llevando && Tiene(kGiroAlArrancar)) {
    PonGiro(Carga().giros, rumbo, kGrandeAlArrancar);
  }
  if (!giroConAnimacion) PonQuietoModo();
}

void MotorPeaton::Andares::PonGiroParado(Angulo rumbo) {
  if (m.modo != MODO_LIBRE) return;
  giroConAnimacion = false;
  const bool dePie = m.clasePaso == ClasePaso::DePie && Tiene(kGiroParado);
  if (dePie || (m.clasePaso == ClasePaso::EnTierra && Tiene(kGiroEnTierra))) {
    if (PonGiro(dePie ? Variacion().parado : kGirosEnTierra, rumbo, kGrandeParado)) return;
    if (ErrorRumbo(rumbo, Dueno().GetAngulo()) <= kGiroSinPasos) return PonQuietoModo();
  }
  PonPasoMarcha();
}

void MotorPeaton::Andares::PonGiroPosturaEstatica(Angulo rumbo) {
  giroConAnimacion = false;
  const bool rueda = quietoEstatico == AnimQuieto::Tumbado && Tiene(kGiroEnTierra);
  if (!rueda || !PonGiro(kGirosEnTierra, rumbo, kGrandeParado)) PonQuietoPosturaEstatica();
}

// False for a turn too small to be worth an animation.
bool MotorPeaton::Andares::PonGiro(ParGiros cuales, Angulo rumbo, Angulo grandeDesde) {
  const Angulo cuanto = ErrorRumbo(rumbo, Dueno().GetAngulo());
  if (cuanto <= kGiroSinAnimacion) return false;
  m.cuerpo->SetGiroArticulado(true);
  giroConAnimacion = true;
  PonGiroOPaso(cuanto >= grandeDesde ? cuales.grande : cuales.medio, rumbo);
  return true;
}

void MotorPeaton::Andares::PonGiroOPaso(AnimGiro cual, Angulo rumbo) {
  PonGiroDeAndar(cual, rumbo);
  if (cual == AnimGiro::Ninguno) m.peticion.PonAvance(Variacion().andar);
}

void MotorPeaton::Andares::PonGiroDeAndar(AnimGiro cual, Angulo rumbo) {
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonGiro(cual, cual == AnimGiro::Ninguno ? 0 : rumbo - Dueno().GetAngulo());
}

void MotorPeaton::Andares::QuitaGiro() {
  m.peticion.PonGiro(AnimGiro::Ninguno, 0);
  m.cuerpo->SetGiroArticulado(false);
}

void MotorPeaton::Andares::Serializa(FlujoMemoria& flujo) {
  const auto serializa = [&flujo](int32_t& v) {
    SerializaIndice(flujo, v, TablaVariacionAndar.size() - 1, "a style of walking");
  };
  auto& [deGuion, deCosa] = variaciones;
  serializa(deGuion);
  if (flujo.Desde(7))
    serializa(deCosa);
  else if (!flujo.Guarda() && EsMiembroEquipo(Dueno()))  // no script gives the squad one
    std::swap(deGuion, deCosa);
  SerializaIndice(flujo, tipoObjetoLlevado, TablaCarga.size() - 1, "a load");
  SerializaIndice(flujo, quietoEstatico, AnimQuieto::Preso, "a way of standing");
  SerializaIndice(flujo, giroEnPunto, GiroEnPunto::Derecha, "a bend");
  flujo.Campos(enEsquina, giroConAnimacion, primerPaso, animacionesDisponibles);
  flujo.Campos(inclinacionCarrera, inclinacionCarreraObjetivo);
}
