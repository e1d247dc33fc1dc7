// The version's text, alone in a source, since it holds the hour at which this was compiled.
#include "Jugador/Aplicacion/GestorAplicacion.h"

std::string GestorAplicacion::GetTextoVersion() const { return "\t900 [v1.0] " __DATE__ " " __TIME__ " "; }
