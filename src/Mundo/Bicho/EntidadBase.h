// The root of everything that lives in the world and has a name there.
#pragma once

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/Mensaje.h"

// Whoever keeps a pointer to an entity beyond one call keeps a Ref to it; the entity clears them all when it
// dies.
class EntidadBase : public Referible {
 public:
  virtual ~EntidadBase() = default;
  virtual void Mensaje(CodigoMensaje codigo, ParametroMensaje parametro = {}) = 0;

  Nombre32 token;  // its name in mission data, scripts and saved games; fixed while the world holds it
};
