// What is thrown and bursts where it lands: grenades, bottles of petrol and gas bombs. And the box of
// grenades.
#pragma once

#include "Cosas/Armas/ComporConsumibles.h"
#include "Cosas/Armas/EnlaceTrampa.h"
#include "Mundo/Bicho/Marcas.h"

namespace contados {
inline constexpr FilaContado kGranada{{TipoBicho::GRANADA, kRecogidaArma}, "NUMUNIDADES", 1, Monton},
    kMolotov{{TipoBicho::MOLOTOV, kRecogidaArma}, "NUMUNIDADES", 1, Monton},
    kBombaGas{{TipoBicho::BOMBA_GAS, kRecogidaArma}, "NUMUNIDADES", 1, Monton},
    kBombaHumo{{TipoBicho::BOMBA_HUMO, kRecogidaArma}, "NUMUNIDADES", 1, Monton};
}

// Tied to a trip wire, it bursts where it lies.
class ComporArrojadizo : private ConDatos<DatosCantidad>, public ComporContado {
 public:
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 protected:
  explicit ComporArrojadizo(const FilaContado& f, int32_t minimo = 0)
      : ComporContado(f, datos), vueloMinimo(minimo) {}

 private:
  virtual void Revienta(const PosicionMundo& donde, Bicho* lanzador) = 0;  // who may be null
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Desaparece();

  const int32_t vueloMinimo;
  Ref<Bicho> lanzador;
  PosicionMundo destino;
  std::optional<int32_t> ticksVuelo;  // how long it still flies, once it is thrown
  EnlaceTrampa enlace;
};

struct ComporGranada final : ComporArrojadizo {
  ComporGranada() : ComporArrojadizo(contados::kGranada) {}
  void Revienta(const PosicionMundo& donde, Bicho* quien) override;
};

struct ComporMolotov final : ComporArrojadizo {
  ComporMolotov() : ComporArrojadizo(contados::kMolotov) {}
  void Revienta(const PosicionMundo& donde, Bicho*) override;
};

struct ComporBombaGas final : ComporArrojadizo {
  ComporBombaGas() : ComporArrojadizo(contados::kBombaGas, 1) {}
  void Revienta(const PosicionMundo& donde, Bicho*) override;
};

using ComporBombaHumo = ObjetoContado<contados::kBombaHumo>;  // what flies is a ComporBoteHumo
using ComporGranadaGranadero = ObjetoSimple<TipoBicho::GRANADA_GRANADERO, kRecogidaArma>;  // never run out

struct ComporCajaGranadas final : ComporObjeto {
  ComporCajaGranadas() : ComporObjeto({TipoBicho::CAJA_GRANADAS, kRecogidaCajaGranadas}) {}
  bool AsignarDueno(Bicho& bicho) override;
};
