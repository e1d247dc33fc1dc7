#include "Medios/LibreriaGrafica/Fuente.h"

#include <algorithm>
#include <string>
#include <utility>

#include "Base/utils/Informe.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/LibreriaGrafica/FuenteColor.h"
#include "Medios/LibreriaGrafica/FuenteDoble.h"
#include "Medios/LibreriaGrafica/FuenteMono.h"
#include "Medios/LibreriaGrafica/PaseoTexto.h"

std::unique_ptr<Fuente> Fuente::Crea(std::string_view nombre) {
  const size_t punto = nombre.rfind('.');
  const std::string_view final = punto == nombre.npos ? "" : nombre.substr(punto);
  std::unique_ptr<Fuente> fuente;
  if (IgualSinCaja(final, ".FNM")) {
    fuente = std::make_unique<FuenteMono>();
  } else if (IgualSinCaja(final, ".FNC")) {
    fuente = std::make_unique<FuenteColor>();
  } else if (IgualSinCaja(final, ".BFT")) {
    auto doble = std::make_unique<FuenteDoble>();
    if (doble->TomaComunes()) return doble;
    fuente = std::move(doble);
  } else {
    return nullptr;
  }
  const auto bytes = sistemaFicheros->LeeFicheroEntero(nombre);
  if (!bytes || !fuente->Lee(*bytes))
    Informa(Gravedad::Error, "the font %s %s: its texts stay invisible", std::string(nombre).c_str(),
            bytes ? "is damaged" : "cannot be read");
  return fuente;
}

int Fuente::AnchoTexto(std::string_view texto) const {
  int mayor = 0, linea = 0;
  for (PaseoTexto paseo(texto, this); paseo.Siguiente();) {
    if (paseo.pieza == PaseoTexto::Pieza::Linea) mayor = std::max(mayor, std::exchange(linea, 0));
    if (paseo.pieza == PaseoTexto::Pieza::Caracter) linea += GetGlifo(paseo.codigo).ancho + espaciado;
  }
  return std::max(mayor, linea);
}

int Fuente::AltoTexto(std::string_view texto) const {
  int mayor = 0;
  for (PaseoTexto paseo(texto, this); paseo.Siguiente();)
    if (paseo.pieza != PaseoTexto::Pieza::Color) mayor = std::max(mayor, GetGlifo(paseo.codigo).alto);
  return mayor;
}

Rect Fuente::MideTexto(int x, int y, std::string_view texto) const {
  int arriba = y, abajo = y, linea = y;
  for (PaseoTexto paseo(texto, this); paseo.Siguiente();) {
    if (paseo.pieza == PaseoTexto::Pieza::Linea) linea += altoLinea;
    if (paseo.pieza != PaseoTexto::Pieza::Caracter) continue;
    const Glifo glifo = GetGlifo(paseo.codigo);
    arriba = std::min(arriba, linea - glifo.arriba);
    abajo = std::max(abajo, linea - glifo.arriba + glifo.alto);
  }
  return {x, arriba, AnchoTexto(texto), abajo - arriba};
}
