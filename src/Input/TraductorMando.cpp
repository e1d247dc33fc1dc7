/*
 * Creates the pad translator, owned by the caller: the console one on request, otherwise one given
 * freshly read ranges.
 */
#include "Input/TraductorMando.h"

#include "Input/TraductorMandoConsola.h"
#include "Input/TraductorMandoTeclas.h"

TraductorMando* traductorMando = nullptr;

std::unique_ptr<TraductorMando> CreaTraductorMando(bool interfazConsola) {
  if (interfazConsola) return std::make_unique<TraductorMandoConsola>();
  return std::make_unique<TraductorMandoTeclas>(LeeRangosMando());
}
