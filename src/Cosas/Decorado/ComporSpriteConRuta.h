// A raft or a floe: a flat picture that slides away in a straight line, with whoever stands on it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cuerpo/Animadores/SpriteEscena.h"

// It is drawn, and goes, from when its event or a switch starts it.
class ComporSpriteConRuta final : public ComporDecorado<TipoBicho::SPRITE_CON_RUTA> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Arranca();

  bool moviendose = false, conRuta = true, petaBichos = false;
  EventoMision eventoInicio{};
  std::string zonaMovible, animacion;
  std::vector<Ref<Bicho>> pasajeros;
  Vector3 posIni, posFin, paso;
  float altura = 0;
  std::vector<Punto2> vertices;
  std::unique_ptr<SpriteEscena> sprite;
};
