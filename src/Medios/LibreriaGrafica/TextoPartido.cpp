#include "Medios/LibreriaGrafica/TextoPartido.h"

#include <algorithm>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/ConfiguracionFuentes.h"
#include "Base/utils/Enganches.h"
#include "Medios/LibreriaGrafica/Fuente.h"

ENGANCHE size_t enganche::FinDePalabra(std::string_view texto) {
  size_t fin = 0;
  for (std::string_view resto = texto; !resto.empty() && resto[0] != '\n' && LargoBlanco(resto) == 0;
       resto = texto.substr(fin))
    fin += plataforma::LargoCaracter(resto);
  return fin;
}

std::vector<std::string> PartirTexto(std::string_view texto, const Fuente& fuente, int ancho) {
  std::vector<std::string> lineas(1);
  for (std::string_view blanco; !texto.empty();) {
    const size_t fin = enganche::FinDePalabra(texto);
    const std::string palabra(texto.substr(0, fin));
    std::string& linea = lineas.back();
    const std::string junta = linea + std::string(linea.empty() ? "" : blanco) + palabra;
    if (linea.empty() || fuente.AnchoTexto(junta) <= ancho)
      linea = junta;
    else
      lineas.push_back(palabra);
    texto.remove_prefix(fin);
    if (texto.starts_with('\n')) lineas.emplace_back();
    blanco = texto.substr(0, texto.starts_with('\n') ? 1 : LargoBlanco(texto));
    texto.remove_prefix(blanco.size());
  }
  std::string color;
  for (std::string& linea : lineas) {
    linea.insert(0, color);
    if (const size_t codigo = linea.rfind('\t'); codigo != linea.npos) color = linea.substr(codigo, 4);
  }
  return lineas;
}

std::string SinColores(std::string_view texto) {
  std::string limpio;
  for (size_t i = 0; i < texto.size(); ++i)
    if (texto[i] == '\t')
      i += 3;
    else
      limpio += texto[i];
  return limpio;
}

std::vector<std::string> PartirParejo(std::string_view texto, const Fuente& fuente, int ancho) {
  constexpr int kHolgura = 60;
  std::vector<std::string> lineas = PartirTexto(texto, fuente, ancho);
  if (lineas.size() < 2) return lineas;
  const int parejo = fuente.AnchoTexto(texto) / static_cast<int>(lineas.size()) + kHolgura;
  std::vector<std::string> parejas = PartirTexto(texto, fuente, std::min(parejo, ancho));
  return parejas.size() == lineas.size() ? parejas : lineas;
}
