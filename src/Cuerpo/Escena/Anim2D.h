// A decoration of the scene that is one flat animation.
#pragma once

#include <memory>

#include "Cuerpo/Animadores/SpriteEscena.h"
#include "Mundo/ObjetoEspecial.h"
#include "Mundo/Suelo/PosicionMundo.h"

// One that doesn't loop ends a tick after its last frame.
class Anim2D final : public ObjetoEspecial {
 public:
  struct Datos {
    std::string_view fichero;
    float radio = 0, altura = 0;
    ModoMezcla modo = kSolido;
    float frameInicial = 0;
  };
  // For an owner that keeps it out of the world's list. Null, and reported, when its file doesn't read.
  static std::unique_ptr<Anim2D> Crea(const Datos& datos, const PosicionMundo& lugar, Angulo angulo);

  bool Lee(const ElementoNotacion& definicion) override;
  void Actualiza() override;
  bool HaTerminado() const override { return terminado; }
  void Serializa(FlujoMemoria& flujo) override;

 private:
  bool Inicia(const Datos& datos, int32_t escenario, const Vector3& punto, Angulo angulo);

  SpriteEscena sprite;
  bool acabado = false, terminado = false;
};
