// What ties an explosive to the trip wire that is to set it off.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Mundo/Bicho/Mensaje.h"

class Bicho;
class FlujoMemoria;

class EnlaceTrampa {
 public:
  // Every message of the explosive goes through it. One that is picked up comes off its wire.
  void Atiende(Bicho& explosivo, CodigoMensaje codigo, ParametroMensaje parametro);
  void Gastado() const;  // it goes off by another cause: the wire is taken down
  void Serializa(FlujoMemoria& flujo);

 private:
  Ref<Bicho> trampa;
};
