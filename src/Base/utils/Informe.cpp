#include "Base/utils/Informe.h"

#include <cstdarg>
#include <cstdio>

void Informa(Gravedad gravedad, const char* formato, ...) {
  char texto[2000];
  va_list args;
  va_start(args, formato);
  std::vsnprintf(texto, sizeof texto, formato, args);
  va_end(args);
  std::fprintf(stderr, "%s%s\n", gravedad == Gravedad::Error ? "ERR: " : "WAR: ", texto);
}
