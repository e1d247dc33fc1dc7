#include "LibreriaGrafica/TextoPartido.h"

#include <algorithm>

#include "LibreriaGrafica/Fuente.h"

std::vector<std::string> PartirTexto(std::string_view texto, const Fuente& fuente, int ancho) {
  std::vector<std::string> lineas(1);
  while (!texto.empty()) {
    const size_t fin = std::min(texto.find_first_of(" \n"), texto.size());
    const std::string palabra(texto.substr(0, fin));
    std::string& linea = lineas.back();
    const std::string junta = linea.empty() ? palabra : linea + " " + palabra;
    if (linea.empty() || fuente.AnchoTexto(junta) <= ancho)
      linea = junta;
    else
      lineas.push_back(palabra);
    if (fin < texto.size() && texto[fin] == '\n') lineas.emplace_back();
    texto.remove_prefix(std::min(fin + 1, texto.size()));
  }
  return lineas;
}
