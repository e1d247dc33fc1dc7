// The inflatable boat: it is rowed, and can be picked up and carried folded while nobody is in it.
#pragma once

#include "Cosas/Vehiculos/ComporBarca.h"

class ComporZodiac final : public ComporBarca {
 public:
  ComporZodiac() : ComporBarca(TipoVehiculo::Zodiac, Estela::De::Zodiac) {}

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Boga : int32_t { Avante, Atras, TrasOrden, RecienOrdenada, Ninguna };

  void SigueAlMotor() override;
  void ActualizaRestos() override;
  void Destruye() override;
  void ConduceAPunto(const DestinoVehiculo& destino) override;
  void DejaDeConducir() override;
  void SigueRuta(MarchaRuta marcha) override;
  void ConduceSegunTeclado(const TeclasVehiculo& teclas) override;

  Boga BogaDelMotor() const;
  void Rema(bool atras);
  void Descansa();
  void PublicaSiVacia() const;

  Boga pedida = Boga::Ninguna, mostrada = Boga::Ninguna;
  float ritmoRapido = 0;
  bool cogible = true;

  // While it sinks: how high the water stands on it, and the point by which it is put in front of others.
  float nivelAgua = 0, subidaAgua = 0, subidaAncla = 0;
  Vector3 ancla;
};
