#include "Cuerpo/Peaton/Gobierno.h"

#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Frenada.h"
#include "Mundo/Caminos/Autotransfers.h"

namespace {

constexpr float kAceleracion = 0.8f;
constexpr float kVelocidadFrenada = 5.27f;
constexpr int32_t kTicksFrenada = 25;

}  // namespace

void MotorPeaton::AndaConControl(Angulo rumbo, float paso, bool corre) {
  if (modo == MODO_LIBRE) gobierno->Recibe(rumbo, paso, corre);
  if (modo == MODO_CABLE && !animacionBloqueada) cables->Gobierna(rumbo);
}

// Steering interrupts nothing but standing.
void MotorPeaton::Gobierno::Recibe(Angulo rumbo, float velocidad, bool corre) {
  switch (m.estadoPeaton) {
    case EP_REPOSO:
    case EP_SEPARARSE:
    case EP_MOVIMIENTO_FALLIDO:
    case EP_CONTROL_DIRECTO_FRENADA:
      m.SueltaAnimacionDelEstado();
      m.EntraEnEstado(EP_CONTROL_DIRECTO);
      m.corriendo = corre;
      m.andares->enEsquina = false;
      m.andares->PonPasoMarcha();
      m.aceleracion = kAceleracion;
      giroRapidoControl = true;
      break;
    case EP_CONTROL_DIRECTO: m.corriendo = corre; break;
    default: return;
  }
  m.angulo = rumbo;
  m.factorVelocidad = velocidad;
  controlRecibido = true;
}

void MotorPeaton::Gobierno::Actualiza() {
  if (!std::exchange(controlRecibido, false)) return Suelta();
  const Sector* anterior = &Suelo();
  GiroControl();
  if (!PasoControl()) return m.EntraEnReposo();
  m.AplicaPropuesta();
  if (&Suelo() != anterior) SaltaSiEsAutotransfer(anterior);
}

void MotorPeaton::Gobierno::GiroControl() {
  m.velocidadGiro = giroRapidoControl ? Grados(18) : Grados(16);
  const bool llega = ErrorRumbo(m.angulo, Dueno().GetAngulo()) <= Grados(18);
  m.PasoDeGiro(llega ? Grados(18) : m.velocidadGiro);
  m.AplicaGiroPropuesta();
  if (llega) giroRapidoControl = false;
}

// Along a wall that it runs into, the walker slides. False when it can't move at all.
bool MotorPeaton::Gobierno::PasoControl() {
  const Punto2 frente = VectorDe(Dueno().GetAngulo());
  Punto2 impulso = m.velocidad + frente * m.aceleracion;
  if (Longitud(impulso) > std::abs(m.factorVelocidad))
    impulso = mates::Unitario(impulso) * std::abs(m.factorVelocidad);
  m.propuesta.velocidad = frente * std::max(static_cast<float>(ProductoEscalar(impulso, frente)), 0.f);

  const auto prueba = [this](Punto2 hasta) {
    const Sector* alli = Suelo().escenario->GetSectorAlFinalDeSegmento(m.Aqui(), hasta, &Suelo());
    const auto filtro = [this](const Sector& s) { return FiltroDe(m.tipoMovilidad)(s) && m.PuedeEntrar(s); };
    return Escenario::PasoRectoPosibleEsquivando(Dueno().GetPosicion(),
                                                 (alli ? *alli : Suelo()).EnSuelo(hasta), &Suelo(),
                                                 kEscalonesPeaton, filtro, &Dueno());
  };
  Punto2 hasta = m.Aqui() + m.propuesta.velocidad;
  auto paso = prueba(hasta);
  if (const BordeSector* pared = paso.borde; !paso && pared) {
    hasta = *pared->inicio + pared->direccion * ParametroProyeccion(hasta, *pared->inicio, pared->direccion);
    pared->sector->AcercaPuntoAlCentro(hasta);
    paso = prueba(hasta);
  }
  if (paso) m.ProponEnSuelo(hasta, *paso.sector);
  return paso.libre;
}

void MotorPeaton::Gobierno::SaltaSiEsAutotransfer(const Sector* anterior) {
  saltoAutotransferHecho =
      !saltoAutotransferHecho && !AutotransferDe(anterior) && m.ProponAutotransfer(&Suelo());
  if (saltoAutotransferHecho) SaltaPorAutotransfer(Dueno(), m.propuesta.lugar, m.propuesta.angulo);
}

void MotorPeaton::Gobierno::Suelta() {
  m.EntraEnEstado(EP_CONTROL_DIRECTO_FRENADA);
  const bool derrapa = m.corriendo && m.clasePaso == ClasePaso::DePie;
  m.frenada->Lanza(kVelocidadFrenada, derrapa ? kTicksFrenada : 0);
  if (derrapa) m.PonAnimacion(ANIM_CORRER_FRENADA);
  m.andares->PonPasoMarcha();
}

void MotorPeaton::Gobierno::Frena() {
  if (m.frenada->SigueDeslizando()) {
    m.propuesta.lugar = HastaDondeLlega(Dueno().GetLugar(), m.Aqui() + m.velocidad);
    m.propuesta.velocidad = m.frenada->Frenado(Frenada::kRoceEnTierra);
    // A short run hasn't the speed for the whole slide, which would then carry it backwards.
    if (m.PropuestaAceptable() && ProductoEscalar(m.propuesta.velocidad, m.velocidad) > 0)
      return m.AplicaPropuesta();
  }
  m.propuesta.velocidad = {};
  m.SueltaAnimacion();
  m.andares->DejaDeBracear();
  m.EntraEnReposo();
}
