#include "Mundo/Bicho/Ente.h"

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"

bool Ente::Carga(const ElementoNotacion& definicion) {
  Libera();
  opciones |= kSeTickea;
  if (!definicion.Tiene("TOKEN")) return false;
  token = definicion.GetNombre32("TOKEN");
  tipo = definicion.GetEntero("TIPO");
  cargado = true;
  return true;
}

void Ente::Serializa(FlujoMemoria& flujo) {
  flujo.Campo(cargado);
  if (!cargado) return;
  flujo.Etiqueta("ENTE");
  flujo.Campos(tipo, opciones);
  flujo.Nombre(token);
}
