// A lift, which takes its passengers from one stop of its MotorPuntos to the next.
#pragma once

#include "Cosas/Transportes/Barquilla.h"

struct DatosAscensor : DatosTipo {
  bool enMovimiento = false, puedeSubir = false, puedeBajar = false;
};

class ComporAscensor final : public Barquilla {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Obedece(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Destruye() override;

  DatosAscensor datos;
  float subida = 0, bajada = 0;  // its speeds
  bool estropeado = false;
};

const DatosAscensor* AscensorDe(const Bicho& pasajero);  // null unless he rides in one
