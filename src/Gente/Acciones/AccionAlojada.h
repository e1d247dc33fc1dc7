// An action that runs inside another one, which keeps the character where he leans or clings.
#pragma once

#include "Mundo/Ordenes/TablaAcciones.h"

class AccionUsuario;
class ComporUsuario;
class FlujoMemoria;
struct Orden;

class AccionAlojada {
 public:
  // Gives the order to whichever action carries it out.
  void Da(const ComporUsuario& compor, const Orden& orden);
  AccionUsuario* EnCurso(const ComporUsuario& compor) const;  // null when there is none
  bool Actualiza(const ComporUsuario& compor);                // true on the tick that finds the action over
  void Termina(const ComporUsuario& compor);
  void Serializa(FlujoMemoria& flujo);

 private:
  IdAccion cual = IdAccion::Ninguna;
};
