// A piece that flies off, bounces from floors and walls, and lies there until nobody looks.
#pragma once

#include <string>

#include "Cuerpo/Escena/ObjetoContorno.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Motor.h"

// Its state is Hecho at rest, and Fallo once it has flown off the ground's end.
class MotorRebote final : public Motor {
 public:
  void AsignaYArranca(Bicho& bicho, const Vector3& velocidadInicial);

  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  Vector3 RebotaEnPared(const BordeSector& pared, const Vector3& choque, const Vector3& fin);

  Vector3 velocidad;
};

class ComporRebote final : public Comportamiento {
 public:
  void IniciaConModelo(std::string_view fichero);

  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  std::string modelo;
  ObjetoContorno objeto;
  std::optional<int32_t> ticksEnSuelo;
};
