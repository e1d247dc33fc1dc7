// The one file of a test program that knows the checkout's folders, and what all of them share.
#include "Carpetas.h"

#include <cstdlib>

// No test looks for games on other people's machines.
[[maybe_unused]] static const int kSinDifusion = setenv("BREVANTOS_SIN_DIFUSION", "1", 1);

std::string CarpetaMuestra() { return CARPETA_MUESTRA; }
std::string CarpetaPruebas() { return CARPETA_PRUEBAS; }
