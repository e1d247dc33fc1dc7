// The one file of a test program that knows the checkout's folders.
#include "Carpetas.h"

std::string CarpetaMuestra() { return CARPETA_MUESTRA; }
std::string CarpetaPruebas() { return CARPETA_PRUEBAS; }
