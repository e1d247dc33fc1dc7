// An enemy driver: patrols by his route scripts, fires the vehicle's gun at what he sees, and heeds shots.
#pragma once

#include "Cosas/Railes/PatrullajeRail.h"
#include "Cosas/Railes/Tripulacion.h"
#include "Gente/Soldados/Sentidos.h"
#include "Mundo/Bicho/Comportamiento.h"

// As a ghost he and his vehicle are out of the world until an event of the mission lets them in.
class ComporConductorAleman final : public Comportamiento {
 public:
  enum class Estado : int32_t {
    PorEnlazar,
    Fantasma,
    Patrullando,
    Apuntando,
    Disparando,
    BuscandoRuido,
    MirandoRuido,
    Detenido,
    Muerto,
  };

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  Bicho* Vehiculo() const { return patrullaje.seguidor.GetVehiculo(); }
  void Enlaza();
  void Paso();
  void Cambia(Estado nuevo);
  void EscondeVehiculo(Bicho& vehiculo);
  void Aparece();
  void Reanuda();
  bool AtiendeEstimulo();  // true when he turns to something that he has noticed
  void RecibeEvento(EventoMision evento);

  Estado estado = Estado::PorEnlazar;
  PatrullajeRail patrullaje;
  Sentidos sentidos;
  EventosRuta eventosRuta;
  EventoMision eventoReaccion{}, eventoParada{};
  bool empiezaFantasma = false;
  bool paradaPendiente = false;
  uint16_t listasConductor = 0, listasVehiculo = 0;  // the sets that a ghost comes back to
  Blanco blanco;
  int32_t ticksMirando = 0;
};
