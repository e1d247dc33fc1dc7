// A penguin: it runs squawking from whoever comes into view, looks back, and waddles home.
#pragma once

#include "Gente/Fauna/ComporAnfibio.h"

class ComporPinguino final : public ComporAnfibio {
 public:
  enum class Estado : int32_t { Inicio, Quieto, Patrulla, Huye, MiraAtras, Vuelve };
  Estado GetEstado() const { return estado; }

  ComporPinguino() : ComporAnfibio(TipoBicho::PINGUINO) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 private:
  void SerializaCampos(FlujoMemoria& flujo) override;

  void SigueAmenaza();
  void Paso();
  bool HuyeSiHaceFalta();
  void CambiaEstado(Estado nuevo);
  PosicionMundo PuntoDeHuida();

  Estado estado = Estado::Inicio;
  bool amenazaNueva = false, golpeado = false;
  uint32_t direccion = 0;  // which of its ways to flee it tries next
  int32_t cuentaAtras = 0, ticksSinGraznar = 0;
  Ref<Bicho> amenaza;
};
