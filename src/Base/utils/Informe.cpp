#include "Base/utils/Informe.h"

#include <cstdarg>
#include <cstdio>

#include "Base/utils/FicheroAPrueba.h"

void Informa(Gravedad gravedad, const char* formato, ...) {
  char texto[2000];
  va_list args;
  va_start(args, formato);
  std::vsnprintf(texto, sizeof texto, formato, args);
  va_end(args);
  std::fprintf(stderr, "%s%s\n", gravedad == Gravedad::Error ? "ERR: " : "WAR: ", texto);
}

void AvisaSiFalta(bool hay, std::string_view donde, std::string_view que, std::string_view nombre) {
  if (hay || nombre.empty()) return;
  const auto largo = [](std::string_view t) { return static_cast<int>(t.size()); };
  Informa(Gravedad::Aviso, "%.*s: there is no %.*s %.*s%s", largo(donde), donde.data(), largo(que),
          que.data(), largo(nombre), nombre.data(), LineasDe(nombre).c_str());
}
