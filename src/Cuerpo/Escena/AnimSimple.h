// A decoration of the scene that is one animated model.
#pragma once

#include "Cuerpo/Escena/ObjetoContorno.h"
#include "Mundo/ObjetoEspecial.h"

class AnimSimple final : public ObjetoEspecial {
 public:
  struct Datos {
    std::string fichero, secuencia{};  // an empty one: the model's first
    int32_t escenario = 0;
    Vector3 posicion{};
    Angulo angulo = 0;
    ObjetoContorno::Sombra sombra = ObjetoContorno::Sombra::Propia;
    float radio = 0, altura = 0, frameInicial = 0;
  };
  void Crea(const Datos& datos);  // the new model takes the place of the old one

  bool Lee(const ElementoNotacion& definicion) override;
  void Desactiva() override;
  void Actualiza() override;
  void Serializa(FlujoMemoria& flujo) override;

  const ObjetoContorno& GetObjeto() const { return objeto; }

 private:
  ObjetoContorno objeto;
};
