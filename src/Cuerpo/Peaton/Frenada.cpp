#include "Cuerpo/Peaton/Frenada.h"

#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Marcha.h"
#include "Mundo/Bicho/Referencias.h"

namespace {

// The step from which on it takes one, the speed at its start, and how far that carries in its ticks.
struct Deslizamiento {
  float pasoMinimo, velocidad, distancia;
};
constexpr Deslizamiento kEnTierra{5.5f, 4.27f, 55}, kEnAgua{3, 3, 37.2f};
constexpr int32_t kTicksDeslizamiento = 20;

const Deslizamiento& DeslizamientoDe(ClasePaso clase) {
  return clase == ClasePaso::Nadando ? kEnAgua : kEnTierra;
}

}  // namespace

void MotorPeaton::Detente() {
  if (animacionBloqueada) return;
  TerminaEstadoEspecial();
  if (modo != MODO_LIBRE) return;
  ProponQuedarse();
  propuesta.velocidad = velocidad;
  if (frenada->DebeFrenarAlParar()) {
    frenada->Empieza();
    estado = EstadoMotor::EnMarcha;
  } else if (DetieneEnModo()) {
    estado = EstadoMotor::Hecho;
  }
}

void MotorPeaton::PuntoDeFrenada(PosicionMundo& lugar) const {
  const Deslizamiento& cual = DeslizamientoDe(clasePaso);
  const bool desliza =
      clasePaso == ClasePaso::Nadando || (clasePaso == ClasePaso::DePie && andares->Tiene(Andares::kFrenada));
  if (desliza && LongitudCuadrada(velocidad) >= Cuadrado(cual.pasoMinimo))
    lugar = HastaDondeLlega(lugar, EnPlanta(lugar.punto) + mates::Unitario(velocidad) * cual.distancia);
}

bool MotorPeaton::Frenada::DebeFrenarAlParar() const {
  const PropuestaPaso& paso = m.propuesta;
  if (m.marcha->frenarYa || !paso.lugar.sector ||
      LongitudCuadrada(paso.velocidad) < Cuadrado(DeslizamientoDe(m.clasePaso).pasoMinimo))
    return false;
  if (m.clasePaso == ClasePaso::Nadando) return true;
  return m.clasePaso == ClasePaso::DePie && m.corriendo && m.andares->AndaNormal() &&
         m.andares->Tiene(Andares::kFrenada) && !paso.lugar.sector->Es(Sector::kEscalera) &&
         ErrorRumbo(m.angulo, paso.angulo) < Grados(30) && !m.DerribandoPuerta();
}

float MotorPeaton::Frenada::Distancia() const { return DeslizamientoDe(m.clasePaso).distancia; }

// --- Its start ---

void MotorPeaton::Frenada::Empieza() {
  Entra(EP_FRENAR_CARRERA);
  m.velocidad = m.propuesta.velocidad;
}

void MotorPeaton::Frenada::EmpiezaAlLlegar() { Entra(EP_FRENAR_AL_LLEGAR); }

void MotorPeaton::Frenada::Entra(EstadoPeaton enTierra) {
  puntoParada = m.propuesta.lugar;
  m.PuntoDeFrenada(puntoParada);
  Lanza(DeslizamientoDe(m.clasePaso).velocidad, kTicksDeslizamiento);
  if (m.clasePaso == ClasePaso::Nadando) return m.EntraEnEstado(EP_DESLIZAR_AL_LLEGAR);
  m.EntraEnEstado(enTierra);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.andares->PonQuietoDePie();
  m.PonAnimacion(ANIM_CORRER_FRENADA);
}

void MotorPeaton::Frenada::Lanza(float velocidad, int32_t ticks) {
  direccionDeslizamiento = mates::Unitario(m.propuesta.velocidad);
  m.propuesta.velocidad = direccionDeslizamiento * velocidad;
  ticksDeslizamiento = ticks;
}

// --- Its ticks ---

bool MotorPeaton::Frenada::SigueDeslizando() {
  if (ticksDeslizamiento <= 0) return false;
  --ticksDeslizamiento;
  return true;
}

PasoRecto MotorPeaton::Frenada::Resbala() const {
  const Vector3& desde = Dueno().GetPosicion();
  return Escenario::PasoRectoPosibleEsquivando(desde, desde + AAltura(m.velocidad, 0), &Suelo(),
                                               kEscalonesPeaton, FiltroDe(m.tipoMovilidad), &Dueno());
}

void MotorPeaton::Frenada::Termina() {
  m.SueltaAnimacion();
  m.EntraEnReposo();
  m.andares->DejaDeBracear();
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Frenada::FrenaCarrera() {
  if (!SigueDeslizando()) {
    if (puntoParada.sector) m.ColocaEn(puntoParada);
    return Termina();
  }
  const auto paso = Resbala();
  m.propuesta.velocidad = Frenado(kRoceEnTierra);
  if (paso.sector)
    m.ProponEnSuelo(EnPlanta(paso.parada), *paso.sector);
  else
    m.ProponQuedarse();
  const bool vale = m.PropuestaValida();
  if (vale) m.AplicaPropuesta();
  if (!paso || !vale) Termina();
}

void MotorPeaton::Frenada::FrenaAlLlegar() {
  const bool nada = m.estadoPeaton == EP_DESLIZAR_AL_LLEGAR;
  m.propuesta.velocidad = Frenado(nada ? kRoceEnAgua : kRoceEnTierra);
  m.angulo = geometria::Rumbo(m.propuesta.velocidad);
  m.PasoDeGiro(m.velocidadGiro);
  m.AplicaGiroPropuesta();

  const auto paso = Resbala();
  if (paso && paso.sector == &Suelo())
    m.ProponEnSuelo(m.Aqui() + m.velocidad, Suelo());
  else if (!paso && nada && puntoParada.sector == &Suelo())
    m.propuesta.lugar = puntoParada;
  else
    m.ProponQuedarse();
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();

  const Punto2 resto = EnPlanta(m.puntoDestino - m.propuesta.lugar.punto);
  const float falta2 = LongitudCuadrada(resto), faltaba2 = Distancia2(m.Aqui(), EnPlanta(m.puntoDestino));
  bool& seAcerco = m.marcha->seAcerco;
  seAcerco = seAcerco || falta2 < faltaba2;
  const bool pasado = ProductoEscalar(VectorDe(Dueno().GetAngulo()), resto) < 0;
  const bool acaba = pasado || falta2 < Cuadrado(kLlegada) || (seAcerco && falta2 > faltaba2) ||
                     ProductoEscalar(m.propuesta.velocidad, m.velocidad) <= 0 || !SigueDeslizando();
  if (pasado && !nada) m.ProponQuedarse();
  m.AplicaPropuesta();
  if (acaba) Termina();
}

void MotorPeaton::Frenada::Serializa(FlujoMemoria& flujo) {
  ::Serializa(flujo, puntoParada);
  flujo.Campos(direccionDeslizamiento, ticksDeslizamiento);
}
