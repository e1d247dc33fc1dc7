// The lights that switches and the alarm turn on and off.
#pragma once

#include <optional>
#include <string>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cuerpo/Animadores/ItemEscena.h"
#include "Cuerpo/Sentidos/FuenteLuz.h"

class GEObjetoSprite;

// A lamp with its beam, which may sweep around its aim, blink, and be broken for good.
class ComporBombilla final : public ComporDecorado<TipoBicho::NULO> {
 public:
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override;
  void Desvincula() override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  void Alumbra(bool si);
  void SiguienteParpadeo();

  Vector3 objetivo;
  float radioLuz = 0, radioGiro = 0;
  Angulo velGiro = 0, anguloGiro = 0;
  bool parpadeante = false, conFocoGrafico = false, rompible = false;
  std::string destrozoAsociado;  // the part of the background that is seen while it is lit

  bool encendida = true, rota = false;
  uint32_t indiceParpadeo = 0;
  int32_t cuentaParpadeo = 0;
  Ref<FuenteLuz> foco;  // the world's
};

struct DatosLuzAlarma : DatosTipo {
  bool encendida = false;
};

// A glow that swells and fades while it is on, and only then is ticked.
class ComporLuzAlarma final : public ComporDecorado<TipoBicho::LUZALARMA, DatosLuzAlarma> {
 public:
  void RestaurarTrasCarga() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;
  void CreaResplandor();

  int32_t fase = 0;  // brightest at 0
  std::optional<ItemEscena> item;
  GEObjetoSprite* sprite = nullptr;  // a part of the item
};
