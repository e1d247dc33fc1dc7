// A stretch of ground that remembers for a while who of the squad's side crossed it, and which way he went.
#pragma once

#include <array>
#include <span>
#include <vector>

#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Comportamiento.h"

// Soldiers who find a fresh crossing walk the points of its side, one after the other.
struct PistaVehiculos : DatosTipo {
  enum Lado : int32_t { kDelante, kDetras };
  struct Paso {
    Ref<Bicho> vehiculo;
    int32_t ticks = 0;  // how long ago he last touched the stretch
    Lado lado = kDelante;
  };

  const Paso* BuscaPaso(const Bicho& vehiculo) const;  // null for none

  Punto2 inicio, fin;
  std::array<std::vector<PosicionMundo>, 2> puntos;  // the points to search, by the side that was crossed to
  std::vector<Paso> pasos;
};

class ComporPista final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void PonEnListas();

  PistaVehiculos pista;
};
