#include "Cuerpo/Motores/MotorLanchaMotora.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

constexpr float kSolturaMinima = 0.01f;  // from 0 it would never recover

}  // namespace

MotorLanchaMotora::MotorLanchaMotora()
    : MotorBarca({.filtro = SectorAptoZodiac,
                  .aceleracion = 1,
                  .pasadas = 1,
                  .velocidadMaxima = 4,
                  .roce = 1.5f,
                  .choque = 1.7f},
                 {.inercia = 0.75f,
                  .frenoGiro = 0.3f,
                  .frenoGiroConMando = 0.7f,
                  .holguraTimon = 0.3f,
                  .holguraRumbo = 5,
                  .velocidadEnCalma = 0.01f,
                  .giroEnCalma = 0.1f}) {}

void MotorLanchaMotora::Serializa(FlujoMemoria& flujo) {
  MotorBarca::Serializa(flujo);
  flujo.Campos(soltura, solturaAplicada, costado);
  for (const float parte : {soltura, solturaAplicada})
    if (!(parte >= kSolturaMinima && parte <= 1)) flujo.Falla("a boat held back by more than it can be");
}

void MotorLanchaMotora::SetSoltura(float parte) { soltura = std::clamp(parte, kSolturaMinima, 1.0f); }

void MotorLanchaMotora::Actualiza() {
  velocidad = velocidad * (1 / solturaAplicada);
  MotorBarca::Actualiza();
  costado = 0;
  SetSoltura(soltura * 1.1f);
  solturaAplicada = soltura;
  velocidad = velocidad * solturaAplicada;
}

void MotorLanchaMotora::Apunta(float gradosParaCiar) {
  rumboObjetivo = geometria::Rumbo(HaciaDestino(dueno->GetPosicion()));
  marchaAtras = geometria::Separacion(rumboObjetivo, dueno->GetAngulo()) > mates::DeGrados(gradosParaCiar);
  if (marchaAtras) rumboObjetivo += mates::kMediaVuelta;
}

bool MotorLanchaMotora::DeTraves(const Vector3& punto) const {
  const Angulo rumbo = geometria::Rumbo(EnPlanta(punto - dueno->GetPosicion()));
  const Angulo lado = geometria::Separacion(rumbo, dueno->GetAngulo());
  return lado > mates::DeGrados(45) && lado < mates::DeGrados(135);
}

// Round a near point that lies abeam it might circle for ever.
bool MotorLanchaMotora::Holgado() const {
  return !DeTraves(destino) || LongitudCuadrada(HaciaDestino(dueno->GetPosicion())) >= kLejos * kLejos;
}

void MotorLanchaMotora::IrAPuntoDirecto(const PosicionMundo& punto) {
  origen = dueno->GetPosicion();
  if (!PonDestino(punto.punto, kYaEsta)) return;
  crucero = std::abs(crucero);
  Apunta(90);
  if (Encarado(rumboObjetivo, dueno->GetAngulo())) {
    PoseMotor encarada = pose;
    encarada.lugar = dueno->GetLugar();
    encarada.angulo = rumboObjetivo;
    encarada.anguloAvance = 0;
    if (PoseValida(encarada)) AplicaOrientacion(pose = encarada);  // a corner on the bank would hold it there
    return CambiaModo(Modo::Recto);
  }
  CambiaModo(Holgado() ? Modo::Virando : Modo::Encarando);
}

// The steering rate caps only a turn to its own side.
void MotorLanchaMotora::PasoGiro() {
  if (Encarado(rumboObjetivo, dueno->GetAngulo())) {
    pose.angulo = rumboObjetivo;
    pose.anguloAvance = 0;
  } else {
    const bool aTope = geometria::Separacion(velocidadGiro, giro) <= mates::DeGrados(casco.holguraTimon);
    Gira(aTope ? velocidadGiro : AceleraHacia(rumboObjetivo, giro));
  }
}

void MotorLanchaMotora::PasoHaciaPunto() {
  if (modo == Modo::Virando && !Holgado()) IrAPuntoDirecto({destino, nullptr});
  if (modo == Modo::Recto) {
    const Punto2 falta = HaciaDestino(dueno->GetPosicion());
    Amortigua(AceleraHacia(geometria::Rumbo(marchaAtras ? falta * -1.0f : falta), pose.anguloAvance), 0.6f);
  } else {
    Apunta(modo == Modo::Virando ? 120 : 90);
    PasoGiro();
  }
  if (modo == Modo::Encarando)
    Frena();
  else
    Desplaza(pose, Sentido() * crucero, casco.inercia);
}

void MotorLanchaMotora::Frena() {
  constexpr float kPasoLento = 0.3f;
  const Punto2 hacia = mates::Unitario(HaciaDestino(dueno->GetPosicion()));
  const float rapidez = LongitudCuadrada(velocidad) > kPasoLento * kPasoLento
                            ? static_cast<float>(ProductoEscalar(pose.velocidad - Sentido() * 0.5f, hacia))
                            : kPasoLento;
  Desplaza(pose, hacia * (marchaAtras ? std::abs(rapidez) : std::max(rapidez, 0.0f)), 0.97f);
}

bool MotorLanchaMotora::Pasa() {
  constexpr float kPasoDeCostado = 0.025f;
  if (modo != Modo::Girando && (soltura < 1 || costado != 0)) {
    const Punto2 lado = geometria::Direccion(dueno->GetAngulo() + mates::DeGrados(90));
    Lleva(pose, pose.velocidad * soltura + lado * (kPasoDeCostado * static_cast<float>(costado)));
  }
  if (MotorBarca::Pasa() || SeAparta()) return true;
  PoseMotor resbalada = pose;
  if (!ResuelveMovimiento(resbalada) || !PoseValida(resbalada) ||
      (modo == Modo::Empujado && ChocaConAlguien(resbalada)))  // else it would slide into whoever pushes it
    return false;
  pose = resbalada;
  return true;
}

// The hull turns about its middle, for which it has no room along a quay. A step without a turn has to get it
// nearer to its goal, or it might go to and fro for ever. Nobody is run over where it only might go.
bool MotorLanchaMotora::SeAparta() {
  constexpr float kAvance = 0.25f;
  if (modo != Modo::Virando && modo != Modo::Encarando && modo != Modo::Recto) return false;
  const Punto2 paso = EnPlanta(pose.lugar.punto - dueno->GetPosicion());
  const float falta = Longitud(HaciaDestino(dueno->GetPosicion()));
  const bool gira = modo != Modo::Recto && !Encarado(rumboObjetivo, dueno->GetAngulo());
  for (const bool girada : {true, false})
    for (float lejos = 1; lejos < 10; lejos *= 2)
      for (int octavo = 0; octavo < 8; ++octavo) {
        PoseMotor libre = pose;
        if (!girada) libre.angulo = dueno->GetAngulo(), libre.anguloAvance = 0;
        Lleva(libre,
              paso + geometria::Direccion(dueno->GetAngulo() + mates::DeGrados(90 + 45 * octavo)) * lejos);
        const bool avanza = (gira && girada) || Longitud(HaciaDestino(libre.lugar.punto)) < falta - kAvance;
        if (!avanza || !PoseValida(libre) || ChocaConBichos(libre)) continue;
        pose = libre;
        return true;
      }
  return false;
}

bool MotorLanchaMotora::EnDestino() const {
  const Punto2 falta = HaciaDestino(pose.lugar.punto);
  // Along a bank it may get no nearer, and would go to and fro there for ever.
  const bool seAleja = modo == Modo::Recto && Longitud(falta) < 2 * kYaEsta &&
                       Longitud(falta) > Longitud(HaciaDestino(dueno->GetPosicion()));
  return LongitudCuadrada(falta) < kYaEsta * kYaEsta || ProductoEscalar(HaciaDestino(origen), falta) < 0 ||
         seAleja;
}

bool MotorLanchaMotora::YaEncarado() const {
  return geometria::Separacion(pose.angulo, rumboObjetivo) <=
         mates::DeGrados(modo == Modo::Encarando ? 10 : 5);
}

void MotorLanchaMotora::Timon(bool izquierda) {
  constexpr float kArrancadaMinima = 0.8f;
  costado = 0;
  if (GetVelocidad() > kArrancadaMinima)
    MotorBarca::Timon(izquierda);
  else if (ObedeceMandos())
    costado = izquierda ? -1 : 1;
}
