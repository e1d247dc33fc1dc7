#include "Medios/Input/TraductorMando.h"

#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMandoConsola.h"
#include "Medios/Input/TraductorMandoTeclas.h"

TraductorMando* traductorMando = nullptr;

std::unique_ptr<TraductorMando> CreaTraductorMando(bool interfazConsola) {
  if (interfazConsola) return std::make_unique<TraductorMandoConsola>();
  return std::make_unique<TraductorMandoTeclas>(LeeRangosMando());
}

bool SoloMando() { return traductorMando && traductorMando->Estado() && !dispositivoRaton->EntradaGrabada(); }
