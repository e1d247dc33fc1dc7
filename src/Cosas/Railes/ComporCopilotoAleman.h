// The second man of an enemy vehicle: looks about, now and then from its hatch, and shoots with his own gun.
#pragma once

#include <string>

#include "Cosas/Armas/Disparador.h"
#include "Cuerpo/Sentidos/Vigilador.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Gente/Soldados/Sentidos.h"
#include "Mundo/Bicho/Comportamiento.h"

class ComporCopilotoAleman final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Estado : int32_t { PorEnlazar, Fantasma, Vigilando, Mirando, Disparando, Escaneando, Muerto };

  void Enlaza();
  void Paso();
  void Vigila();
  bool TrasLaCoraza() const;
  void Mira();
  void Asoma();

  Estado estado = Estado::PorEnlazar;
  bool empiezaFantasma = false;
  EventoMision eventoReaccion{};
  std::string modelo;  // says what he carries
  Ref<Bicho> vehiculo;
  GestorMovimiento movimiento;
  Vigilador vigilador;
  Disparador disparador;
  Sentidos sentidos;
  ReferenciaPosicionBicho blanco;
};
