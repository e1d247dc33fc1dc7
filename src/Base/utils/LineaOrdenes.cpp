#include "Base/utils/LineaOrdenes.h"

#include <algorithm>

#include "Base/Plataforma/Texto.h"
#include "Base/utils/Tipos.h"

LineaOrdenes* lineaOrdenes = nullptr;

namespace {

std::string Junta(int argc, const char* const* argv) {
  std::string texto;
  for (int i = 1; i < argc; ++i) texto.append(i > 1 ? " " : "").append(argv[i]);
  return texto;
}

}  // namespace

LineaOrdenes::LineaOrdenes(int argc, const char* const* argv)
    : LineaOrdenes(plataforma::DeUtf8(Junta(argc, argv))) {}

LineaOrdenes::LineaOrdenes(std::string_view texto) {
  bool enNombre = false;
  char anterior = ' ';
  for (const char c : texto) {
    if (enNombre) {
      if (c == ' ' || (c == '-' && !opciones.back().nombre.empty()))
        enNombre = false;
      else
        opciones.back().nombre += c;
    } else if (c == '-' && anterior == ' ') {
      opciones.emplace_back();
      enNombre = true;
    } else if (!opciones.empty()) {
      opciones.back().valor += c;
    }
    anterior = c;
  }
}

std::string_view LineaOrdenes::Palabra(std::string_view nombre) const {
  const std::string_view valor = Valor(nombre);
  return valor.substr(0, valor.find(' '));
}

std::string_view LineaOrdenes::Valor(std::string_view nombre) const {
  const Opcion* opcion = Busca(nombre);
  if (!opcion) return {};
  const std::string_view valor = opcion->valor;
  const size_t desde = std::min(valor.find_first_not_of(' '), valor.size());
  return valor.substr(desde, valor.find_last_not_of(' ') + 1 - desde);
}

std::vector<std::string> LineaOrdenes::Nombres() const {
  std::vector<std::string> nombres;
  for (const Opcion& opcion : opciones) nombres.push_back(opcion.nombre);
  return nombres;
}

const LineaOrdenes::Opcion* LineaOrdenes::Busca(std::string_view nombre) const {
  const auto it =
      std::ranges::find_if(opciones, [&](const Opcion& o) { return IgualSinCaja(o.nombre, nombre); });
  return it == opciones.end() ? nullptr : &*it;
}
