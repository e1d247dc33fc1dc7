// Shows an entity as an animated model and decides which animation it plays.
#pragma once

#include <cstdint>
#include <string_view>

#include "utils/Tipos.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
struct Sector;

class Animador {
 public:
  virtual ~Animador() = default;

  virtual bool Inicializa(std::string_view token, const ElementoNotacion& definicion, int32_t escenario) = 0;
  virtual void SetDueno(Bicho& dueno) = 0;
  virtual void IniciaEnMundo() = 0;
  virtual void RestauraTrasCarga() = 0;
  virtual void Serializa(FlujoMemoria& flujo) = 0;

  // Once a tick; the animation advances here.
  virtual void ActualizaGrafico(const Vector3& posicion, Sector* sector, Angulo angulo) = 0;
  // Once a drawn frame.
  virtual void ColocaModelo(const Vector3& posicion, Sector* sector, int32_t escenario, Angulo angulo) = 0;
  virtual void CambiaEscenario(int32_t escenario, Sector* sector) = 0;
  virtual void CompruebaEscenario(Sector* sector) = 0;  // moved within its scenario
  virtual void SetVisible(bool visible) = 0;

  // Requests, from the strongest to the weakest: each animator answers those of its kind and ignores the
  // others. Animations are ids of the master table.
  virtual void PideAnimHerido(int32_t /*animacion*/) {}
  virtual void QuitaAnimHerido() {}
  virtual void PideAnimLibre(int32_t /*animacion*/, float /*primerFotograma*/, float /*velocidad*/) {}
  virtual void SetVelocidadAnimLibre(float) {}
  virtual void QuitaAnimLibre() {}
  virtual void PideAnimGiro(int32_t /*tipo*/, Angulo) {}
  virtual void PideAnimAvance(int32_t /*tipo*/) {}
  virtual int32_t GetAnimAvance() const { return 0; }
  virtual void PideAnimQuieto(int32_t /*tipo*/) {}
  virtual void SetAnimPendiente(int32_t /*animacion*/) {}
  virtual int32_t TipoHerido() const { return 0; }
  virtual bool PuedeAnimarHerido(int32_t /*tipo*/) const { return false; }
};
