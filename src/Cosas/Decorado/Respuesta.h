// What comes with ENCENDER and APAGAR: whether the receiver did anything about it.
#pragma once

#include "Mundo/Bicho/Mensaje.h"

struct Respuesta {
  // For the receiver. A sender that doesn't care sends none.
  static void Da(ParametroMensaje parametro, bool hecho = true) {
    if (Respuesta* respuesta = parametro.Como<Respuesta>()) respuesta->hecho = hecho;
  }

  bool hecho = false;
};
