// A great fish that hunts: it cruises its route, circles what it sees, charges and bites. Any hit kills it.
#pragma once

#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Motores/PathTool.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Caminos/RutaPredefinida.h"

// Its entity's dummy, if it has one, is the fin on the surface above it.
class ComporTiburon final : public Comportamiento {
 public:
  enum class Estado : int32_t { Inicio, Ruta, Acecho, Ataque, TrasMordisco, Muriendo, Muerto };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void QuitarDueno() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void Paso();
  void TomaRuta();
  void VeAPuntoRuta();
  void EmpiezaAcecho();
  void Acecha();
  void RodeaPresa();
  void AtacaPresa();
  void VeA(const PosicionMundo& destino, float velocidad);
  bool Ocupado() const { return camino.GetEstado() == EstadoCamino::Siguiendo; }
  bool PuedeEntrar(const Sector* sector) const;
  void BuscaPresa();
  void ActualizaAleta();
  void QuitaAleta();
  void Muere();

  Estado estado = Estado::Inicio;
  Nombre32 nombreRuta;
  bool enRuta = false;
  CursorRuta cursor;
  Ref<Bicho> presa;
  int32_t prioridadPresa = 0;
  int32_t temporizadorAcecho = 0;  // below 0 it never runs out
  int32_t cuentaMuerte = 0;
  Angulo anguloRodeo = 0;
  bool mordiscoListo = false;  // the prey has touched it
  GeneradorAleatorio generador;
  PathTool camino;
};
