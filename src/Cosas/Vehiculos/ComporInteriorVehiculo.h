// A tank whose inside is a scenario of its own: its crew climbs in by the hatch and works it from seats
// there.
#pragma once

#include <vector>

#include "Cosas/Vehiculos/DatosInteriorVehiculo.h"
#include "Mundo/Bicho/Comportamiento.h"

struct Golpe;

// It is on the player's side while one of his is inside. Whoever leaves that scenario has left it.
class ComporInteriorVehiculo final : public Comportamiento {
 public:
  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  bool AsignarDueno(Bicho& bicho) override;
  void QuitarDueno() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  enum class Estado : int32_t { Libre, Subiendo, Destruido };
  struct Tripulante {
    Ref<Bicho> bicho;
    bool aliado = false;  // he was on the squad's side when he came in
  };

  void Enlaza();
  bool HaySitio() const { return estado != Estado::Destruido && std::ssize(tripulantes) < plazas; }
  void Ofrece() const;
  void Sube();
  void TerminaSubida();  // he is inside now, or dead and no part of its picture any more
  void Acoge(Bicho& bicho);
  void PasaLista();
  void Saca(Bicho& bicho) const;  // lays him down beside it
  void RecibeImpacto(const Golpe& golpe);

  DatosInteriorVehiculo datos;
  Angulo anguloDestino = 0;
  int32_t plazas = 0;

  Estado estado = Estado::Libre;
  Ademan subida;
  TapaTanque tapa;
  std::vector<Tripulante> tripulantes;
};
