// The bamboo cages. Their prisoners are what they carry.
#pragma once

#include <memory>

#include "Cosas/Decorado/ComporDecorado.h"
#include "Cuerpo/Animadores/SpriteEscena.h"

// Hangs over water. With its rope cut it falls and sinks to the bottom, or stays on top where there is none,
// and only then can it be opened.
class ComporCarcelBambu final : public ComporDecorado<TipoBicho::ASIENTO> {
 public:
  enum class Estado : int32_t { Colgada, Cayendo, HundiendoseArriba, HundiendoseAbajo, Parada };
  Estado GetEstado() const { return estado; }
  bool SePuedeAbrir() const { return estado > Estado::Cayendo && dueno->NumObjetosLlevados() > 0; }

  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void Vincula() override { alturaInicial = dueno->GetPosicion().z; }
  void SerializaCampos(FlujoMemoria& flujo) override;

  void PonAltura(float z);
  void Cae();
  void CruzaLaSuperficie();
  void Aparta() const;
  void Ahoga();
  void Abre();

  Estado estado = Estado::Colgada;
  float caida = 0, velocidadCaida = 0, alturaInicial = 0, alturaSuelo = 0;
  Vector3 posSalida, posSombra;
  int32_t cuentaHundimiento = 0;
  bool matar = false;
  EventoMision eventoCuerda{}, eventoAbrir{}, eventoMatar{};
};

struct DatosJaulaAcuatica : DatosTipo {
  Vector3 posSalida;  // where its prisoner stands
};

// Stands on the sea bottom with one prisoner in view.
class ComporJaulaBambuAcuatica final
    : public ComporDecorado<TipoBicho::JAULA_BAMBU_ACUATICA, DatosJaulaAcuatica> {
 public:
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  bool Lee(const ElementoNotacion& definicion) override;
  void SerializaCampos(FlujoMemoria& flujo) override;

  PosicionMundo Salida() const;
  void Dibuja();

  bool abierta = false;
  EventoMision eventoLiberado{};
  std::unique_ptr<SpriteEscena> sprite;
};
