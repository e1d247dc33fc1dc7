// Follows a track: of the footprints that it is shown, it takes up only those that are newer than the last.
#pragma once

#include <cstdint>

#include "Cuerpo/Sentidos/ComporPisada.h"

class VigilanciaEstado {
 public:
  struct Observacion {
    DatosPisada pisada;
    PosicionMundo lugar;
  };

  void SetRequerido(Bicho* fuente) { requerido = fuente; }  // his footprints only; null: anybody's

  // True when it has taken this footprint up; false too for what is no footprint.
  bool Observa(const Bicho& objeto);
  bool ObservaSiempre(const Bicho& objeto);  // takes the footprint up, whoever left it, and whenever

  bool EsValida() const { return valida; }  // it holds a footprint
  bool EsNueva() const { return nueva; }    // it holds a footprint that nobody has asked for yet
  const Observacion& Toma();
  void Olvida() { valida = nueva = false; }  // older ones still don't count, but the first of any track does

  void Serializa(FlujoMemoria& flujo);

 private:
  Observacion ultima;
  Ref<Bicho> requerido;
  bool valida = false, nueva = false;
};
