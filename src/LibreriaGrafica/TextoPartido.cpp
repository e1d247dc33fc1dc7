#include "LibreriaGrafica/TextoPartido.h"

#include <algorithm>

#include "LibreriaGrafica/Fuente.h"
#include "utils/Enganches.h"

ENGANCHE size_t enganche::FinDePalabra(std::string_view texto) {
  return std::min(texto.find_first_of(" \n"), texto.size());
}

std::vector<std::string> PartirTexto(std::string_view texto, const Fuente& fuente, int ancho) {
  std::vector<std::string> lineas(1);
  for (bool trasBlanco = false; !texto.empty();) {
    const size_t fin = enganche::FinDePalabra(texto);
    const std::string palabra(texto.substr(0, fin));
    std::string& linea = lineas.back();
    const std::string junta = linea + (trasBlanco && !linea.empty() ? " " : "") + palabra;
    if (linea.empty() || fuente.AnchoTexto(junta) <= ancho)
      linea = junta;
    else
      lineas.push_back(palabra);
    texto.remove_prefix(fin);
    if (texto.starts_with('\n')) lineas.emplace_back();
    trasBlanco = texto.starts_with(' ') || texto.starts_with('\n');
    texto.remove_prefix(trasBlanco);
  }
  return lineas;
}
