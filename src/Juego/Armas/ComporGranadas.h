// Grenades, and the box that they come in.
#pragma once

#include "Juego/Armas/ComporConsumibles.h"

namespace contados {
inline constexpr FilaContado kGranada{{TipoBicho::GRANADA, kRecogidaArma}, "NUMUNIDADES", 1, Monton};
}

// Goes off where it lands.
class ComporGranada final : public ObjetoContado<contados::kGranada> {
 public:
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;

  Ref<Bicho> lanzador;
  PosicionMundo destino;
  std::optional<int32_t> ticksVuelo;  // once it is thrown
};

using ComporGranadaGranadero = ObjetoSimple<TipoBicho::GRANADA_GRANADERO, kRecogidaArma>;  // never run out

struct ComporCajaGranadas final : ComporObjeto {
  ComporCajaGranadas() : ComporObjeto({TipoBicho::CAJA_GRANADAS, 0x80000}) {}
  bool AsignarDueno(Bicho& bicho) override;
};
