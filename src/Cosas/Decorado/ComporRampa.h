// A ramp that a switch lowers from a platform, and raises again so that one can pass under it.
#pragma once

#include <array>

#include "Cosas/Decorado/ComporDecorado.h"

struct BordeSector;

struct DatosRampa : DatosTipo {
  enum class Estado : int32_t { Subida, Bajada, Subiendo, Bajando };
  Estado estado = Estado::Subida;
};

// Its surface is a sector, whose foot it lifts. The ground before it then leads to the sector below instead.
class ComporRampa final : public ComporDecorado<TipoBicho::RAMPA, DatosRampa> {
 public:
  void IniciarEnMundo() override;
  void RestaurarTrasCarga() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  using Estado = DatosRampa::Estado;
  using Alturas = std::array<float, 2>;  // the heights of the two corners of the ramp's foot

  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  int32_t Duracion(bool subiendo) const;
  Alturas AlturasAhora() const;
  void Arranca(bool subiendo);
  void Asienta();
  void Enlaza();
  void Inclina();
  void PonVolumen(float alturaPie);
  void Desaloja();
  void AvisaCaminos() const;

  BordeSector* pie = nullptr;  // the edge of its surface at the foot
  // The edges that meet the foot: of the ground before it, and of the ground under it.
  BordeSector *entrada = nullptr, *bajoPie = nullptr;
  PosicionMundo escape;  // where somebody goes who is caught beneath
  Alturas abajo{}, arriba{};
  std::array<Vector3, 3> tapa;
  int32_t cuenta = 0;  // ticks of its move
};
