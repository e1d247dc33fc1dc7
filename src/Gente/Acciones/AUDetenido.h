// A player's character whom a patrol has arrested.
#pragma once

#include "Gente/Acciones/AccionFases.h"

class EntePatrulla;
struct OrdenPatrulla;

// The prisoner puts his hands up, walks with the column and waits in his cell, and takes no orders from the
// player until a comrade frees him or his escort is gone. Only those who have this action can be arrested.
class AUDetenido final : public AccionFases {
 public:
  AUDetenido();
  ~AUDetenido() override;

  void Serializa(FlujoMemoria& flujo) override;
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  bool EsInterrumpible() const override { return true; }

 private:
  void Empieza() override;
  void Deshace() override;
  void Obedece(CodigoMensaje codigo, const OrdenPatrulla* mandato);
  void VaALaCelda(int32_t carcel);
  void CierranTrasEl();
  void DejaLaColumna();
  void QuedaLibre();

  Ref<EntePatrulla> patrulla;
  Ref<Bicho> puerta;  // the door that he has gone through on the way to his cell, and that is still open
};
