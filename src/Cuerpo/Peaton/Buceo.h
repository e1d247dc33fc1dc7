// Under water, which is a scenario of its own below the one with the surface: going down and coming up
// (Buceo.cpp), and getting about, by points or by keys (BuceoPaso.cpp).
#pragma once

#include "Cuerpo/Peaton/Unidad.h"

// The motor's velocidadActual is the diver's speed upwards.
//
// Anybody may ask for what is public. While the motor is locked, such requests are ignored.
class MotorPeaton::Buceo : Unidad {
 public:
  using Unidad::Unidad;

  // --- Down and up. escenario: the scenario that the point is given in. ---
  Sector* GetSectorInmersion(const Vector3& punto, int32_t escenario) const;  // null where nobody can dive
  Sector* GetPuntoEmersion(Vector3& punto, int32_t escenario) const;          // null where nobody can come up
  void Sumerge(const Vector3& punto, int32_t escenario, float vertical);
  void Emerge(Vector3 punto, int32_t escenario);
  void EmergeAqui();
  void BuceaYEmerge(const Vector3& punto, int32_t escenario);
  void BuceaACotaDeSuelo();

  // --- Getting about: to a point of the diver's own sector, or over one of its edges ---
  void BuceaAPunto(const Vector3& punto, float paso);
  void BuceaPorRuta(const Vector3& punto, BordeSector& tramo, float paso);

 private:
  friend MotorPeaton;  // and with it its other units

  // --- Down and up ---
  bool Admite(const Sector* sector) const;
  bool SoloEmerge() const;
  void SumergeEn(const PosicionMundo& lugar, Angulo rumbo, float vertical);
  bool SumergeTrasCaida(float altura, bool deCabeza, bool seQueda);  // false: the walker stays at the surface
  bool EmergeEn(const PosicionMundo& lugar);
  void BuceaHastaEmersion(Vector3 punto, bool emerger, int32_t escenario);
  float Techo(const PosicionMundo& lugar) const;  // as high as a diver gets

  // --- Getting about ---
  void Ve(const Vector3& punto, BordeSector* tramo, float velocidad);
  void Flota();
  void PonAnimacionQuieto();
  bool SeHunde();  // true when the diver carries too much, and does nothing but sink

  // --- Keys, which count for one tick ---
  void IniciaControl(const VelocidadesControl& velocidades);
  bool Teclea();  // false when keys aren't listened to
  void Avanza();
  void Gira(bool positivo);
  void Sube(bool arriba);
  bool marcaRapido = false;

  // --- Every tick ---
  void Burbujea();
  void Actualiza();  // all its states
  void TerminaTick();

  void Serializa(FlujoMemoria& flujo);

  void PonAnimacionBuceo();
  void Arranca(EstadoPeaton estado, float velocidad);
  void Cabecea(float vertical);
  void Aplica();

  void PasoHaciaDestino();
  bool HaLlegado() const;
  void SigueAPunto();
  void SiguePorRuta();
  void SigueSubiendo();

  void PasoConInercia();
  void AjustaProfundidad();
  void GiraHaciaLoHondo();
  void SigueFlotando();
  void SigueHundiendose();

  BordeSector* tramoRuta = nullptr;
  bool suavizaPaso = false;
  PosicionMundo emersion;
  bool emergerAlLlegar = false;
  float inclinacionFiltrada = 0;  // in radians
  int32_t ticksBurbujas = -1;     // until the next bubbles; there are none before the first dive

  float velControlNormal = 0, velControlRapida = 0;
  bool marcaAvance = false, marcaGiro = false, marcaVertical = false;
  bool rapidoEnCurso = false, avanceAnterior = false;
};
