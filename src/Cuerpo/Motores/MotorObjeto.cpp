#include "Cuerpo/Motores/MotorObjeto.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Sector.h"

namespace {

bool Encarado(Angulo a, Angulo b) { return geometria::Separacion(a, b) <= mates::DeGrados(1); }

bool SectorApto(const Sector& sector) {
  return sector.Es(Sector::kTransitable | Sector::kFarola) && !sector.Es(Sector::kProximoIntransitable);
}

}  // namespace

MotorObjeto::MotorObjeto() : velocidadGiro(mates::DeGrados(45)) {
  solido = true;
  filtroSector = SectorApto;
}

bool MotorObjeto::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  aceleracionAngular = mates::DeGrados(definicion.GetReal("ACELANGULAR", 5));
  bicho.estadoFisico = EstadoFisico::Andando;
  return Motor::LeerDefinicion(definicion, bicho);
}

void MotorObjeto::IniciaEnMundo() {
  pose = {dueno->GetAngulo(), 0, dueno->GetLugar(), {}};
  giro = 0;
}

void MotorObjeto::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  flujo.Campos(girando, pausado, desactivado, pose.angulo, pose.anguloAvance);
  ::Serializa(flujo, pose.lugar);
  flujo.Campos(rumboObjetivo, velocidadGiro, giro, aceleracionAngular);
}

void MotorObjeto::Termina(EstadoMotor queda) {
  if (desactivado) return;
  girando = pausado = false;
  estado = queda;
}

void MotorObjeto::Desactiva() {
  Para();
  desactivado = true;
}

void MotorObjeto::GiraHaciaAngulo(Angulo a) {
  if (desactivado) return;
  if (Encarado(a, dueno->GetAngulo())) {
    dueno->estadoFisico = EstadoFisico::Andando;
    return Para();
  }
  Termina(EstadoMotor::EnMarcha);
  rumboObjetivo = a;
  girando = true;
}

bool MotorObjeto::SituaEn(const PosicionMundo& lugar, Angulo a, bool valida) {
  return AtraviesaTransfer(lugar, a, valida, 0);
}

bool MotorObjeto::AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int) {
  if (desactivado) return false;
  const PoseMotor nueva{a, 0, lugar, {}};
  if (valida && !PoseValida(nueva)) {
    Termina(EstadoMotor::Fallo);
    return false;
  }
  pose = nueva;
  Para();
  dueno->PonPosicion(lugar, a);
  return true;
}

void MotorObjeto::Actualiza() {
  if (dueno->GetTransporte()) girando = false;
  if (girando && !pausado) PasoGiro();
  Motor::Actualiza();
}

void MotorObjeto::PasoGiro() {
  Angulo paso = velocidadGiro;
  if (geometria::Separacion(velocidadGiro, giro) > mates::DeGrados(10))
    paso = velocidadGiro > giro ? giro + aceleracionAngular : giro - aceleracionAngular;
  pose.lugar = dueno->GetLugar();
  pose.angulo = geometria::Acerca(dueno->GetAngulo(), rumboObjetivo, paso);
  pose.anguloAvance = pose.angulo == rumboObjetivo ? 0 : paso;
  if (!PoseValida(pose) || ChocaConAlguien(pose)) return Termina(EstadoMotor::Fallo);
  if (Encarado(pose.angulo, rumboObjetivo)) Para();
  AplicaOrientacion(pose);
}

void MotorObjeto::AplicaOrientacion(const PoseMotor& p) {
  giro = p.anguloAvance;
  dueno->SetAnguloMarcado(p.angulo);
}

bool MotorObjeto::PoseValida(const PoseMotor& p) const {
  return p.lugar.sector && SectorApto(*p.lugar.sector);
}

bool MotorObjeto::ChocaConBicho(const PoseMotor& p, const Bicho& otro) const {
  return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
}

bool MotorObjeto::ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const {
  return otro.tipoColision < dueno->tipoColision && CaeDentroDe(p, otro, donde, a);
}

bool MotorObjeto::CaeDentroDe(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const {
  if (!otro.forma || !otro.GetSector() || otro.GetEscenario() != dueno->GetEscenario()) return false;
  const Vector3& punto = p.lugar.punto;
  return PuntoDentroDeForma(EnPlanta(punto), *otro.forma, {donde, a}) &&
         donde.z + otro.forma->altura >= punto.z &&
         punto.z + (dueno->forma ? dueno->forma->altura : 0) >= donde.z;
}
