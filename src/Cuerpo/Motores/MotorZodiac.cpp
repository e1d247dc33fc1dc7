#include "Cuerpo/Motores/MotorZodiac.h"

#include <cmath>

#include "Base/utils/Matematica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Geometria.h"

MotorZodiac::MotorZodiac()
    : MotorBarca({.filtro = SectorAptoZodiac,
                  .aceleracion = 0.8f,
                  .pasadas = 0,
                  .velocidadMaxima = 3.2f,
                  .roce = 0,
                  .choque = 0},
                 {.inercia = 0.82f,
                  .frenoGiro = 0.75f,
                  .frenoGiroConMando = 0.75f,
                  .holguraTimon = 4,
                  .holguraRumbo = 2,
                  .velocidadEnCalma = 0.5f,
                  .giroEnCalma = 0.3f}) {}

float MotorZodiac::GetVelocidad() const {
  return marchaAtras ? -MotorBarca::GetVelocidad() : MotorBarca::GetVelocidad();
}

float MotorZodiac::GetFactorVelocidad() const {
  if (modo == Modo::Control) return mandosPrevios.avance ? marchas[Marcha()] : 0;
  return marchaAtras ? -crucero : crucero;
}

void MotorZodiac::IrAPuntoDirecto(const PosicionMundo& punto) {
  if (!PonDestino(punto.punto, 2)) return;
  origen = dueno->GetPosicion();
  crucero = std::abs(crucero);
  rumboObjetivo = geometria::Rumbo(HaciaDestino(origen));
  marchaAtras = geometria::Separacion(rumboObjetivo, dueno->GetAngulo()) > mates::DeGrados(90);
  CambiaModo(Encarado(rumboObjetivo, dueno->GetAngulo()) ? Modo::Recto : Modo::Virando);
}

void MotorZodiac::Vira(Angulo rumbo) {
  const Angulo proa = dueno->GetAngulo(), timon = geometria::Separacion(velocidadGiro, 0);
  if (geometria::Separacion(rumbo, proa) <= geometria::Separacion(giro, 0) + aceleracionAngular) {
    pose.angulo = rumbo;
    pose.anguloAvance = 0;
  } else if (geometria::Separacion(velocidadGiro, giro) <= mates::DeGrados(casco.holguraTimon)) {
    Gira(static_cast<int32_t>(rumbo - proa) > 0 ? timon : 0 - timon);
  } else {
    Gira(AceleraHacia(rumbo, giro));
  }
}

void MotorZodiac::PasoHaciaPunto() {
  const Punto2 falta = HaciaDestino(dueno->GetPosicion());
  Vira(geometria::Rumbo(marchaAtras ? falta * -1.0f : falta));
  const Punto2 hacia = mates::Unitario(falta);
  float rapidez = crucero;
  if (SeHaPasado() && LongitudCuadrada(velocidad) < crucero * crucero) {
    rapidez = static_cast<float>(ProductoEscalar(Sentido() * GetAceleracion() + pose.velocidad, hacia));
    if (rapidez < 0) rapidez = marchaAtras ? -rapidez : 0;
  }
  Desplaza(pose, hacia * rapidez, casco.inercia);
}

bool MotorZodiac::SeHaPasado() const {
  return ProductoEscalar(HaciaDestino(pose.lugar.punto), HaciaDestino(origen)) < 0;
}

bool MotorZodiac::EnDestino() const {
  return LongitudCuadrada(HaciaDestino(pose.lugar.punto)) < 4 || SeHaPasado();
}

bool MotorZodiac::YaEncarado() const {
  return Encarado(pose.angulo, rumboObjetivo + (marchaAtras ? mates::kMediaVuelta : 0));
}
