// What draws the guards away by its noise: the decoy that is switched on from afar, and the puppet that runs.
#pragma once

#include "Cosas/Armas/ComporObjeto.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Bicho/Marcas.h"

struct DatosSenuelo : DatosTipo {
  enum class Estado : int32_t { Encendido, Apagado, Roto };  // until it is picked up
  Estado estado = Estado::Apagado;
};

class ComporSenuelo final : public ComporObjeto {
 public:
  ComporSenuelo() : ComporObjeto({TipoBicho::SENUELO, kRecogidaSenuelo}, &datos) {}

  void QuitarDueno() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;
  void Calla(DatosSenuelo::Estado nuevo);

  DatosSenuelo datos;
  RuidoYSonido zumbido;
};

// The message MUNECO_VE_A carries a const PosicionMundo. It goes there, is heard for a while, and comes back
// into the backpack of the thief, or without one of whoever put it down.
class ComporMuneco final : public ComporObjeto {
 public:
  ComporMuneco() : ComporObjeto({TipoBicho::MUNECO}) {}
  bool Ocupado() const { return estado != Estado::Quieto; }

  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  enum class Estado : int32_t { Quieto, Yendo, Distrayendo, Esperando, Volviendo };

  void SerializaCampos(FlujoMemoria& flujo) override;
  void Entra(Estado nuevo);
  void Llega();
  void Vuelve(bool porDondeSea);

  Estado estado = Estado::Quieto;
  int32_t ticks = 0;  // for so long it has been in that state
  Ref<Bicho> amo;
  RuidoYSonido chillido;
  GestorMovimiento movimiento;
};
