// Stretches of wall in which explosions leave holes. Those are only seen: nobody gets through them.
#pragma once

#include <memory>
#include <vector>

#include "Cosas/Armas/Explosion.h"
#include "Cuerpo/Animadores/AnimadorSimple.h"

class GestorParedesRompibles {
 public:
  struct PiezaParedRota {
    int32_t escenario = -1, aspecto = 0;
    Vector3 centro;
    Angulo angulo = 0;
    std::unique_ptr<AnimadorSimple> animador;  // absent when its file doesn't read
  };

  void Lee(const ElementoNotacion& lista);
  void AplicaExplosion(const OndaExpansiva& onda);
  // False where there is one already.
  bool AnadePieza(int32_t escenario, const Vector3& centro, Angulo angulo, int32_t aspecto);
  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

  const std::vector<PiezaParedRota>& Piezas() const { return piezas; }

 private:
  struct LineaParedRompible {
    int32_t escenario = -1, aspecto = 0;
    Vector3 inicio, fin;
    float altura = 0;
  };
  void Rompe(const LineaParedRompible& linea, const OndaExpansiva& onda);

  std::vector<LineaParedRompible> lineas;
  std::vector<PiezaParedRota> piezas;
};
