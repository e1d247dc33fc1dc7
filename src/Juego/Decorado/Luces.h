// The lights that switches and the alarm turn on and off.
#pragma once

#include <optional>
#include <string>

#include "Juego/Animadores/ItemEscena.h"
#include "Juego/Decorado/ComporDecorado.h"

class GEObjetoSprite;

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
