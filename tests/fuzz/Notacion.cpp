// Both forms of the notation: the first four bytes tell them apart.
#include "Base/utils/AlmacenMacros.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"

namespace {

// A damaged binary file may hold circles, so the walk ends after some steps.
void Recorre(const ElementoNotacion& nodo, int& pasos) {
  if (--pasos < 0) return;
  nodo.ComoAnguloBinario();
  nodo.ComoEntero();
  nodo.ComoBool();
  nodo.ComoVector3();
  nodo.ComoNombre32();
  for (int i = 0; i < nodo.NumHijos(); ++i) Recorre(*nodo.GetHijoPorIndice(i), pasos);
  for (const char* clave : {"a", "b", "VERTICES"})
    if (const auto* hijo = nodo.GetHijo(clave)) Recorre(*hijo, pasos);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static SistemaFicheros ficheros;  // without a folder: no file is found
  static GestorNotacion gestor;
  sistemaFicheros = &ficheros;
  gestorNotacion = &gestor;
  AlmacenMacros almacen;
  almacen.Anade("M", *DefinicionMacro::Lee("x A 1\nx * B\n---\n[ .a $A .b ( $$B $B $$ ) ]"));
  if (const auto arbol = gestor.LeeBytes({datos, cuantos}, &almacen)) {
    int pasos = 10000;
    Recorre(arbol->Raiz(), pasos);
    std::string texto;
    arbol->Raiz().EscribeTexto(texto);
  }
  return 0;
}
