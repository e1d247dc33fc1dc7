// The fish of a shoal, in small groups that mill about its centre or circle their food.
#pragma once

#include <memory>
#include <vector>

#include "Cuerpo/Escena/ObjetoContorno.h"

class FlujoMemoria;
class GeneradorAleatorio;

class Cardumen {
 public:
  static constexpr int32_t kMaxGrupos = 1000;

  void Inicia(int32_t cuantos, GeneradorAleatorio& azar);
  void Serializa(FlujoMemoria& flujo);

  // One of these each tick. With a weight of 0 the second does what the first does.
  void Nada(const Vector3& centro, float radio, GeneradorAleatorio& azar);
  void Come(const Vector3& centro, float radio, float peso, GeneradorAleatorio& azar);

  // The models are only looks, and aren't saved.
  void CargaModelos(int32_t escenario, bool piranas);
  void ColocaModelos(int32_t escenario);

 private:
  struct MultiPez {
    void Vaga(GeneradorAleatorio& azar);
    void MueveA(const Vector3& punto);

    Vector3 posicion;
    Angulo rumbo = 0;
    Vector3 desvio, deriva;  // desvio: a place within the unit cube. deriva: how it changes each tick.
    int32_t ticksDeriva = 0;
    float radioVuelta = 0;
    Angulo giroVuelta = 0, anguloVuelta = 0;
    float mezcla = 0, pasoMezcla = 0.01f;  // how much of its place comes from circling
    std::unique_ptr<ObjetoContorno> modelo;
  };
  std::vector<MultiPez> grupos;
};

// The step of something that glides towards a point, and slows down over the last 50 units if it is to.
Vector3 PasoSuave(const Vector3& desde, const Vector3& hasta, float velocidad, bool frena = true);
