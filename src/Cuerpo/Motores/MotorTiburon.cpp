#include "Cuerpo/Motores/MotorTiburon.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Base/utils/SerializaIndice.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "Cuerpo/Motores/Rumbos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Caminos/CaminosMundo.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

namespace {

constexpr Angulo kGiroPez = mates::DeGrados(4.5);
constexpr std::array kArticulacionesPez{"RAIZ", "CABEZA", "DORSAL", "ANTECOLA", "COLA"};

bool EncaraPez(Angulo a, Angulo b) { return geometria::Separacion(a, b) < kGiroPez; }

}  // namespace

bool MotorTiburon::LeerDefinicion(const ElementoNotacion& definicion, Bicho& bicho) {
  for (size_t i = 0; i < cuerpo.size(); ++i) cuerpo[i].Lee(definicion, kArticulacionesPez[i]);
  return Motor::LeerDefinicion(definicion, bicho);
}

void MotorTiburon::IniciaEnMundo() {
  pose = {dueno->GetAngulo(), 0, dueno->GetLugar(), {}};
  animacion.PonAvance(AnimAvance::Ninguno);
  animacion.PonQuieto(AnimQuieto::Buceando);
  animacion.Aplica(*dueno);
  dueno->estadoFisico = EstadoFisico::Buceando;
}

void MotorTiburon::Serializa(FlujoMemoria& flujo) {
  Motor::Serializa(flujo);
  SerializaIndice(flujo, modo, Modo::Nadando, "a mode of a fish's motor");
  flujo.Campos(arrancando, velocidad, destino, crucero, rumboObjetivo, giro);
  SerializaRef(flujo, salida);
  flujo.Campos(pose.angulo, pose.anguloAvance, pose.velocidad);
  ::Serializa(flujo, pose.lugar);
  animacion.Serializa(flujo);
  for (Articulacion& a : cuerpo) a.Serializa(flujo);
}

float MotorTiburon::GetVelocidad() const { return Longitud(EnPlanta(velocidad)); }

// --- Orders ---

void MotorTiburon::Empieza(Modo nuevo) {
  modo = nuevo;
  estado = EstadoMotor::EnMarcha;
}

void MotorTiburon::Acaba(bool bien) {
  modo = Modo::Parado;
  estado = bien ? EstadoMotor::Hecho : EstadoMotor::Fallo;
  if (!bien) velocidad = {};
}

void MotorTiburon::Nada(const Vector3& punto, BordeSector* borde, float aVelocidad) {
  if (!Obedece()) return;
  if (borde && borde->sector != dueno->GetSector()) return Acaba(false);
  salida = borde;
  destino = punto;
  const Vector3& aqui = dueno->GetPosicion();
  if (LongitudCuadrada(punto - aqui) < 4) return salida ? CruzaPorElDestino() : Acaba(true);
  crucero = aVelocidad;
  arrancando = true;
  rumboObjetivo = geometria::Rumbo(EnPlanta(punto - aqui));
  animacion.PonAvance(AnimAvance::Bucear2);
  cuerpo[0].objetivo = static_cast<float>(
      mates::ArcoTangente2(punto.z - aqui.z, std::max(caminos::DistanciaEnPlanta(aqui, punto), 0.1f)));
  Empieza(Modo::Nadando);
}

void MotorTiburon::GiraHaciaAngulo(Angulo a) {
  if (!Obedece()) return;
  rumboObjetivo = a;
  if (EncaraPez(a, dueno->GetAngulo()))
    Acaba(true);
  else
    Empieza(Modo::Girando);
}

void MotorTiburon::Para() {
  if (!Obedece()) return;
  giro = 0;
  velocidad = {};
  Acaba(true);
  animacion.PonAvance(AnimAvance::Ninguno);
  animacion.PonQuieto(AnimQuieto::Buceando);
}

void MotorTiburon::Anula() {
  modo = Modo::Parado;
  estado = EstadoMotor::Parado;
  velocidad = {};
  giro = 0;
  cuerpo = {};
}

void MotorTiburon::Desactiva() {
  if (Obedece()) modo = Modo::Posandose;
}

bool MotorTiburon::AtraviesaTransfer(const PosicionMundo& lugar, Angulo a, bool valida, int) {
  if (!Obedece()) return false;
  pose.lugar = lugar;
  pose.angulo = a;
  const bool cabe = !valida || PoseValida(pose);
  if (cabe) dueno->PonPosicion(lugar, a);
  Acaba(cabe);
  return cabe;
}

void MotorTiburon::UsaAutotransfer() {
  if (!Obedece()) return;
  const Sector* sector = dueno->GetSector();
  const Autotransfer* salto = sector && sector->Es(Sector::kAutotransferPeatones)
                                  ? mundo->Caminos().autotransfers.BuscaPorClave(sector)
                                  : nullptr;
  if (!salto || !salto->destino.sector) return Acaba(false);
  AtraviesaTransfer(salto->destino, salto->anguloDestino, false, 0);
  Para();
}

// --- The step ---

void MotorTiburon::Actualiza() {
  if (modo != Modo::Parado && modo != Modo::Desactivado) {
    pose.angulo = dueno->GetAngulo();
    pose.lugar = dueno->GetLugar();
    if (modo == Modo::Posandose)
      SePosa();
    else if (!PoseValida(pose))
      Acaba(false);
    else if (modo == Modo::Nadando)
      SigueNadando();
    else
      SigueGirando();
    Tuerce();
  }
  Motor::Actualiza();
  animacion.Aplica(*dueno);
}

void MotorTiburon::SePosa() {
  Vector3& punto = pose.lugar.punto;
  const float falta = PoseValida(pose) ? pose.lugar.sector->GetAltura(EnPlanta(punto)) + 38 - punto.z : 0;
  if (std::abs(falta) <= 4.5f) {
    modo = Modo::Desactivado;
    estado = EstadoMotor::Hecho;
  }
  punto.z += modo == Modo::Desactivado ? falta : std::copysign(3.0f, falta);
  pose.velocidad = {};
  AplicaPosicion(pose);
}

void MotorTiburon::Vira() {
  const Angulo antes = dueno->GetAngulo();
  pose.angulo = geometria::Acerca(antes, rumboObjetivo, kGiroPez);
  if (EncaraPez(pose.angulo, rumboObjetivo)) pose.angulo = rumboObjetivo;
  pose.anguloAvance = pose.angulo - antes;
  AplicaOrientacion(pose);
}

// Having turned for a step that failed, it doesn't get a second try.
void MotorTiburon::SigueGirando() {
  Vira();
  if (pose.angulo != rumboObjetivo) return;
  if (modo == Modo::Girando)
    Acaba(true);
  else
    Empieza(Modo::Nadando);
}

void MotorTiburon::SigueNadando() {
  rumboObjetivo = geometria::Rumbo(EnPlanta(destino - dueno->GetPosicion()));
  Vira();
  const bool cruza = Brazada(), vale = PoseValida(pose);
  if (vale && pose.lugar.sector == dueno->GetSector()) {
    if (salida && LongitudCuadrada(destino - pose.lugar.punto) < 4) return CruzaPorElDestino();
    if (!salida && HaPasado()) Acaba(true);
    AplicaPosicion(pose);
  } else if (vale && cruza) {
    AplicaPosicion(pose);
    Acaba(true);
  } else if (std::exchange(arrancando, false)) {
    Empieza(Modo::Encarando);
  } else {
    if (vale && salida)
      CruzaPorElDestino();
    else
      Acaba(false);
  }
}

// It makes no way while its goal is behind it, unless that lies steeply above or below.
bool MotorTiburon::Brazada() {
  const auto& [desde, sector] = dueno->GetLugar();
  const Vector3 hacia = mates::VectorUnitario(destino - desde);
  float fuerza = 1;
  if (const float llano = LongitudCuadrada(EnPlanta(hacia)); llano > 0.5f) {
    fuerza = static_cast<float>(ProductoEscalar(EnPlanta(hacia), geometria::Direccion(dueno->GetAngulo()))) /
             llano;
    if (fuerza <= 0.1f) fuerza = 0;
  }
  Vector3 paso = hacia * (fuerza * crucero);
  if (arrancando) paso = velocidad * 0.4f + paso * 0.6f;
  pose.velocidad = EnPlanta(paso);

  const Escalones cualquiera{1e8f, 1e8f};
  Vector3 hasta = desde + paso;
  const PasoRecto recto = Escenario::PasoRectoPosible(desde, hasta, sector, cualquiera);
  const PasoRecto alBorde =
      salida ? Escenario::LlegaAlBorde(desde, hasta, sector, cualquiera, *salida) : PasoRecto{};
  const bool cruza = alBorde && alBorde.borde == salida;
  if (cruza && destino.z > hasta.z + 2) {
    pose.lugar.punto.z = std::min(desde.z + crucero, destino.z);
    return false;
  }
  if (cruza && recto.sector != salida->vecino)
    return pose.lugar = alBorde.Lugar(), pose.lugar.punto.z = hasta.z, true;
  hasta.z = std::max(hasta.z, sector->GetAltura(EnPlanta(hasta)));
  pose.lugar = {hasta, recto ? recto.sector : nullptr};
  return cruza;
}

bool MotorTiburon::HaPasado() const {
  const Vector3 antes = destino - dueno->GetPosicion(), ahora = destino - pose.lugar.punto;
  const float producto = antes.x * ahora.x + antes.y * ahora.y + antes.z * ahora.z;
  return LongitudCuadrada(ahora) < LongitudCuadrada(pose.velocidad) || producto <= 0;
}

void MotorTiburon::CruzaPorElDestino() {
  Punto2 punto = EnPlanta(destino);
  if (salida->vecino) salida->vecino->AcercaPuntoAlCentro(punto);
  pose.lugar = {{punto.x, punto.y, destino.z}, salida->vecino};
  if (PoseValida(pose)) AplicaPosicion(pose);
  Acaba(PoseValida(pose));
}

// The head bends against the turn.
void MotorTiburon::Tuerce() {
  const auto radianes = static_cast<float>(mates::ARadianes(giro));
  for (size_t i = 1; i < cuerpo.size(); ++i) cuerpo[i].Sigue(i == 1 ? -radianes : radianes);
  for (Articulacion& a : cuerpo) a.Avanza();
  std::array<float, 4> curvaturas{};
  for (size_t i = 0; i < curvaturas.size(); ++i) curvaturas[i] = cuerpo[i + 1].actual;
  if (ModeloArticulado* modelo = dueno->GetModelo()) {
    modelo->SetCabeceoCuerpo(cuerpo[0].actual);
    modelo->SetCurvaturas(curvaturas);
  }
}

void MotorTiburon::AplicaPosicion(const PoseMotor& p) {
  velocidad = {p.velocidad.x, p.velocidad.y, p.lugar.punto.z - dueno->GetPosicion().z};
  dueno->Coloca(dueno->GetEscenario(), p.lugar);
  if (p.lugar.sector) dueno->ColocaObjetoSecundario(p.lugar.sector->EnSuelo(EnPlanta(p.lugar.punto)));
}

void MotorTiburon::AplicaOrientacion(const PoseMotor& p) {
  giro = p.anguloAvance;
  dueno->SetAnguloMarcado(p.angulo);
}

// --- What is in the way ---

bool MotorTiburon::PoseValida(const PoseMotor& p) const {
  return p.lugar.sector && p.lugar.sector->Es(Sector::kTransitable) && p.lugar.sector->EsMojado();
}

bool MotorTiburon::ChocaConBicho(const PoseMotor& p, const Bicho& otro) const {
  return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
}

bool MotorTiburon::ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde,
                                 Angulo a) const {
  return dueno->forma && otro.forma && otro.GetSector() && otro.tipoColision < dueno->tipoColision &&
         otro.GetEscenario() == dueno->GetEscenario() &&
         ChocanFormas(*dueno->forma, {p.lugar.punto, p.angulo}, *otro.forma, {donde, a});
}

bool MotorTiburon::ChocaConBichos(const PoseMotor& p) const {
  for (const Bicho* otro : mundo->Bichos())
    if (otro != dueno && ChocaConBicho(p, *otro)) return true;
  return false;
}
