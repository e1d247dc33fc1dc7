#include "Jugador/Aplicacion/GestorAplicacion.h"

std::string GestorAplicacion::GetTextoVersion() const { return "\t900 [v1.0] " __DATE__ " " __TIME__ " "; }
