// A driver's named routes, each a list of places on the rails, and his way along one of them.
#pragma once

#include <string_view>
#include <vector>

#include "Cosas/Railes/SeguidorRuta.h"

// It tells the vehicle when it starts, halts and goes on. A point that it can't set off for is passed over.
class RutaVehiculo {
 public:
  bool Lee(const ElementoNotacion& definicion);  // false, and reported, for a route without points
  void Serializa(FlujoMemoria& flujo);

  void AsignaVehiculo(Bicho& vehiculo);  // takes the vehicle, and puts it at the start of the first route
  const SeguidorRuta& Seguidor() const { return seguidor; }

  // A route's first point is where the vehicle is taken to be. False for no such route, or one of one point.
  bool EmpiezaRutaPorIndice(size_t indice);
  bool EmpiezaRutaPorNombre(std::string_view nombre);
  void Actualiza();
  void Para();
  void Pausa();
  void Reanuda();

 private:
  struct Punto {
    int32_t arista = 0;
    float t = 0;
  };
  struct Ruta {
    Nombre32 nombre;
    int32_t escenario = -1;
    bool adelante = false;  // whether the vehicle faces along the rails at the route's first point
    std::vector<Punto> puntos;
  };

  void DaSiguientePunto();

  SeguidorRuta seguidor;
  std::vector<Ruta> rutas;
  bool siguiendo = false, pausada = false;
  uint32_t actual = 0, siguiente = 0;
};
