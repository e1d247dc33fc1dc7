#include "Cuerpo/Escena/InicioVisor.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Mundo.h"

bool InicioVisor::Lee(const ElementoNotacion& s) {
  escenario = mundo->IndiceEscenario(s.GetCadena("ESC"));
  punto = s.GetVector3("XYZ");
  camara = s.GetEntero("CAMARA", -1);
  if (s.Tiene("INCLINACION")) inclinacion = s.GetReal("INCLINACION");
  if (s.Tiene("ANGULO")) angulo = s.GetReal("ANGULO");
  return s.Tiene("ESC");
}

void InicioVisor::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(escenario, punto, camara, inclinacion, angulo);
}
