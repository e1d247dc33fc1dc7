// Smoke, gas and flames that the game lets loose in a scene, and that end by themselves.
#pragma once

#include <optional>

#include "Cuerpo/Escena/EfectoEscena.h"
#include "Mundo/ObjetoEspecial.h"

// It emits for so many ticks, and ends when the last particle can have died. Particles aren't saved: a load
// plays its latest ticks again.
class Emanacion : public ObjetoEspecial {
 public:
  struct Datos {
    int32_t escenario = -1;
    Vector3 posicion{};
    int32_t cantidad = 0;  // of particles at a time
    int32_t duracion = 0;
    int32_t vida = 150;  // of a particle
    int32_t pausa = 0, radio = 0;
    bool oscuro = false, capaUno = false;
    std::optional<Vector3> deriva{};  // its velocity at first; of flames, their direction
  };
  void Inicia(const Datos& datos);

  void Actualiza() final;
  bool HaTerminado() const final { return efecto && edad > datos.duracion + datos.vida; }
  void Serializa(FlujoMemoria& flujo) final;

 protected:
  virtual void Construye() = 0;
  virtual void Avanza() {}  // before each tick of its particles

  Datos datos;
  std::optional<EfectoEscena> efecto;

 private:
  int32_t edad = 0;
};

class Humareda : public Emanacion {
 protected:
  void CreaHumo(std::string_view grafico, float radio, float altura);
  void Deriva(float freno);
  void Dosifica();

  EfectoColumnaHumo* humo = nullptr;  // of the effect
  Vector3 posicion, deriva;

 private:
  RitmoParticulas ritmo;
};

class Humo final : public Humareda {
  void Construye() override { CreaHumo("Smoke", 40, 40); }
  void Avanza() override;
};

class HumoBote final : public Humareda {
  void Construye() override { CreaHumo(datos.oscuro ? "SmokeSub" : "SmokeAdd", 30, 60); }
  void Avanza() override;
};

class HumoGas final : public Humareda {
  void Construye() override;
  void Avanza() override { Dosifica(); }
};

class Fuego final : public Emanacion {
 public:
  static constexpr int32_t kVidaLlama = 30;

 private:
  void Construye() override;
};

void AnadeEmanacion(std::unique_ptr<Emanacion> nueva, const Emanacion::Datos& datos);  // to the world
