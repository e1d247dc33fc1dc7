#include "Cuerpo/Peaton/Palos.h"

#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Peaton/Andares.h"
#include "Cuerpo/Peaton/Cables.h"
#include "Cuerpo/Peaton/Caidas.h"
#include "Cuerpo/Peaton/FiltrosSector.h"
#include "Cuerpo/Peaton/Giros.h"
#include "Cuerpo/Peaton/Posturas.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr float kPaso = 2;
constexpr float kSobreLaCabeza = 20;  // of the pole, where the climb ends
constexpr float kLargoBrazos = 18;

}  // namespace

// --- Requests ---

void MotorPeaton::AgarraPalo(Bicho& poste) {
  if (AtiendeEnPalo()) palos->Agarra(poste);
}

void MotorPeaton::SubePalo(bool conCable) {
  if (AtiendeEnPalo()) palos->Trepa(true, conCable);
}

void MotorPeaton::PasaDeCableAPalo(Bicho& poste) {
  if (AtiendeEnPalo()) palos->PasaDeCable(poste);
}

void MotorPeaton::BajaPalo() {
  if (AtiendeEnPalo()) palos->Trepa(false);
}

void MotorPeaton::SaltaDePalo() {
  if (AtiendeEnPalo()) palos->Salta();
}

void MotorPeaton::ApuntaEnPalo() {
  if (AtiendeEnPalo()) palos->Apunta();
}

void MotorPeaton::DejaDeApuntarEnPalo() {
  if (Atiende()) palos->DejaDeApuntar();
}

bool MotorPeaton::AtiendeEnPalo() {
  if (!animacionBloqueada) TerminaEstadoEspecial();
  return !animacionBloqueada;
}

void MotorPeaton::Palos::Agarra(Bicho& poste) {
  const DatosPoste* datos = poste.Datos<DatosPoste>();
  const auto acceso = m.modo == MODO_LIBRE && datos ? datos->GetPosicionAcceso(Dueno()) : std::nullopt;
  if (!acceso) return m.FallaMovimiento();
  objetoPalo = &poste;
  posicionGuardada = m.Aqui();
  m.ColocaEn(m.propuesta.lugar = *acceso);
  const Angulo rumbo = geometria::Rumbo(EnPlanta(poste.GetPosicion()) - m.Aqui());
  if (m.giros->DebeGirar(rumbo, EP_GIRAR_HACIA_PALO)) return;
  Dueno().SetAnguloMarcado(rumbo);
  Empieza();
}

void MotorPeaton::Palos::PasaDeCable(Bicho& poste) {
  const Cable* cable = m.GetCable();
  const auto agarre =
      cable && poste.Datos<DatosPoste>() ? cable->PuntoDeAgarre(poste, m.Aqui()) : std::nullopt;
  if (!agarre || !agarre->sector) return m.FallaMovimiento();
  posicionGuardada = EnPlanta(agarre->punto);
  m.ColocaEn({AAltura(posicionGuardada, Dueno().GetPosicion().z), agarre->sector});
  m.angulo = geometria::Rumbo(EnPlanta(poste.GetPosicion()) - posicionGuardada);
  m.EntraEnEstado(EP_PASAR_DE_CABLE_A_PALO);
  objetoPalo = &poste;
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.PonAnimacionTemporizada(ANIM_SAL_DE_BARRA_A_POSTE);
  m.estado = EstadoMotor::EnMarcha;
  Abraza();
}

void MotorPeaton::Palos::ActualizaPasarDeCable() {
  m.PasoDeGiro(m.velAngularMaxima);
  m.AplicaGiroPropuesta();
  if (--m.ticksAnimacion <= 0) TerminaPasarDeCable();
}

void MotorPeaton::Palos::TerminaPasarDeCable() {
  const float baja = Dueno().GetDesplazamientoAnim(ANIM_SAL_PALO_POR_ARRIBA).altura;
  Dueno().PonPosicion({Dueno().GetPosicion() + Vector3{0, 0, baja}, &Suelo()}, m.angulo);
  QuedaQuieto();
}

void MotorPeaton::Palos::Trepa(bool arriba, bool alCable) {
  if (!Sostenido()) return;
  const Vector3 pie = objetoPalo->GetPosicion();
  if (!arriba && (apuntandoEnPalo || !SobreSueloFirme())) {
    const Vector3 encima = AAltura(posicionGuardada, Dueno().GetPosicion().z);
    if (Sector* sector = Suelo().escenario->GetSectorBajoPunto(encima))
      Dueno().PonPosicion({encima, sector}, geometria::Rumbo(EnPlanta(pie) - posicionGuardada));
    apuntandoEnPalo = false;
  }
  paloConCable = arriba && alCable && Datos()->cable;
  const float cima =
      paloConCable ? m.cables->ProyectaEnCable(*Datos()->cable, m.Aqui()) +
                         Dueno().GetDesplazamientoAnim(ANIM_SAL_PALO_POR_ARRIBA).altura
                   : pie.z + Datos()->altura - (Dueno().forma ? Dueno().forma->altura : 0) - kSobreLaCabeza;
  m.puntoDestino = AAltura(m.Aqui(), arriba ? std::max(cima, pie.z) : pie.z);
  m.velocidadActual = arriba ? kPaso : -kPaso;
  m.SueltaAnimacion();
  m.EntraEnEstado(EP_TREPAR_PALO);
  m.peticion.PonAvance(arriba ? AnimAvance::SubirPalo : AnimAvance::BajarPalo);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Palos::Salta() {
  if (m.modo != MODO_PALO || !SobreSueloFirme() || !m.PuedeEntrar(Suelo())) return m.FallaMovimiento();
  m.caidas->SeDejaCaer(-1);
  m.estado = EstadoMotor::EnMarcha;
}

void MotorPeaton::Palos::Apunta() {
  if (!Sostenido()) return;
  const Vector3 punto = AAltura(EnPlanta(Datos()->posicionOclusor), Dueno().GetPosicion().z);
  Sector* sector = SectorDe(punto);
  if (!sector) return m.FallaMovimiento();
  m.ColocaEn({punto, sector});
  QuedaQuieto();
  apuntandoEnPalo = true;
  m.EntraEnEstado(EP_APUNTAR_EN_PALO);
  m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Palos::DejaDeApuntar() {
  const Vector3 punto = Dueno().GetPosicion() - AAltura(VectorDe(Dueno().GetAngulo()) * kLargoBrazos, 0);
  Sector* sector = m.modo == MODO_PALO && apuntandoEnPalo ? SectorDe(punto) : nullptr;
  if (!sector || !SectorTransitable(*sector)) return m.FallaMovimiento();
  m.ColocaEn({punto, sector});
  apuntandoEnPalo = false;
  QuedaQuieto();
  m.estado = EstadoMotor::Hecho;
}

// --- On it ---

// Whether he is still on the pole. If not, the move fails; or, if the pole has gone from under him, he falls.
bool MotorPeaton::Palos::Sostenido() {
  if (m.modo != MODO_PALO || !Dueno().GetSector()) {
    m.FallaMovimiento();
    return false;
  }
  if (Datos()) return true;
  m.caidas->SeDejaCaer(0);
  m.estado = EstadoMotor::EnMarcha;
  return false;
}

bool MotorPeaton::Palos::SobreSueloFirme() const {
  return Dueno().GetSector() && SectorTransitable(Suelo()) && !Suelo().Es(Sector::kAlambrada);
}

Sector* MotorPeaton::Palos::SectorDe(const Vector3& punto) const {
  return Dueno().GetSector() ? Suelo().escenario->GetSectorDestino3D(m.Aqui(), punto, &Suelo()) : nullptr;
}

void MotorPeaton::Palos::ActualizaGirar() {
  if (m.giros->AcabaDeGirar()) Empieza();
}

void MotorPeaton::Palos::Empieza() {
  if (!Datos()) return m.FallaMovimiento();
  m.EntraEnEstado(EP_EMPEZAR_SUBIR_PALO);
  m.PonAnimacionTemporizada(ANIM_EMPIEZA_SUBIR_PALO);
  Abraza();
}

void MotorPeaton::Palos::Abraza() {
  m.andares->QuitaGiro();
  m.posturas->PonCuerpoEntero();
  m.puedeAndar = false;
  m.velocidad = m.propuesta.velocidad = {};
  Dueno().estadoFisico = EstadoFisico::Trepando;
  if ((enganchadoAlPalo = Dueno().animador != nullptr))
    Dueno().animador->PonPlanoModelo(Datos()->posicionOclusor - Dueno().GetPosicion(),
                                     static_cast<float>(Datos()->radioOclusor));
}

void MotorPeaton::Palos::QuedaQuieto() {
  m.SueltaAnimacionDelEstado();
  m.EntraEnEstado(EP_QUIETO_EN_PALO);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.peticion.PonQuieto(AnimQuieto::EnPalo);
  if (m.estado == EstadoMotor::EnMarcha) m.estado = EstadoMotor::Hecho;
}

void MotorPeaton::Palos::ActualizaTrepar() {
  if (!Sostenido()) return;
  m.ProponQuedarse();
  float& z = m.propuesta.lugar.punto.z;
  z += m.velocidadActual;
  if (!m.PropuestaAceptable()) return m.FallaMovimiento();
  const bool sube = m.velocidadActual > 0, llega = sube ? z >= m.puntoDestino.z : z <= m.puntoDestino.z;
  if (llega) z = m.puntoDestino.z;
  m.AplicaPropuesta();
  if (!llega) return;
  if (sube) return paloConCable && Datos()->cable ? m.cables->SaleDelPalo(*Datos()->cable) : QuedaQuieto();
  m.EntraEnEstado(EP_TERMINAR_BAJAR_PALO);
  m.peticion.PonAvance(AnimAvance::Ninguno);
  m.PonAnimacionTemporizada(ANIM_TERMINA_BAJAR_PALO);
  Dueno().estadoFisico = EstadoFisico::Andando;
}

void MotorPeaton::Palos::SueltaSiSeHaIdo() {
  if (m.modo == MODO_PALO || m.estadoPeaton == EP_GIRAR_HACIA_PALO ||
      m.estadoPeaton == EP_TERMINAR_BAJAR_PALO)
    return;
  if (std::exchange(enganchadoAlPalo, false) && Dueno().animador) Dueno().animador->QuitaPlanoModelo();
  objetoPalo = nullptr;
  apuntandoEnPalo = false;
}

void MotorPeaton::Palos::Serializa(FlujoMemoria& flujo) {
  SerializaRef(flujo, objetoPalo);
  flujo.Campos(enganchadoAlPalo, apuntandoEnPalo, paloConCable, posicionGuardada);
}
