#include "Base/utils/FicheroAPrueba.h"

#include <utility>

namespace {

std::string fichero, texto;

bool Separa(size_t i) {
  return i >= texto.size() || std::string_view(" \t\r\n\"()[].").find(texto[i]) != std::string_view::npos;
}

}  // namespace

void PonFicheroAPrueba(std::string_view ruta, std::string_view t) {
  fichero = ruta.substr(ruta.rfind('\\') + 1);
  texto = t;
}

std::string LineasDe(std::string_view nombre) {
  constexpr int kMaxLineas = 4;
  nombre.remove_prefix(nombre.rfind('\\') + 1);
  if (nombre.empty()) return {};
  std::string lineas;
  int linea = 1, dicha = 0, cuantas = 0;
  size_t contado = 0;
  for (size_t i = texto.find(nombre); i != texto.npos && cuantas < kMaxLineas;
       i = texto.find(nombre, i + 1)) {
    if (!Separa(i - 1) || !Separa(i + nombre.size())) continue;
    for (; contado < i; ++contado) linea += texto[contado] == '\n';
    if (std::exchange(dicha, linea) == linea) continue;
    lineas += (cuantas++ ? ", " : " (" + fichero + ", line ") + std::to_string(linea);
  }
  return lineas.empty() ? lineas : lineas + ')';
}
