// The mirror, which dazzles a guard (AUDeslumbrar).
#pragma once

#include "Cosas/Decorado/ComporDecorado.h"
#include "Mundo/Bicho/Marcas.h"

struct DatosEspejo : DatosTipo {
  int32_t ticksDeslumbrado = 100;
};

class ComporEspejo final : public ComporDecorado<TipoBicho::ESPEJO, DatosEspejo> {
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { dueno->clasesRecogida |= kRecogidaObjeto; }
  void SerializaCampos(FlujoMemoria& flujo) override;
};
