#include "utils/AnalizadorNotacion.h"

#include <algorithm>

namespace {

constexpr int kProfundidadMaxima = 1000;

// A member whose name an earlier one has already, or null.
const MiembroNotacion* Repetido(std::span<const MiembroNotacion> miembros) {
  constexpr size_t kPocos = 64;
  if (miembros.size() > kPocos) {
    std::vector<const MiembroNotacion*> orden;
    for (const auto& m : miembros) orden.push_back(&m);
    std::sort(orden.begin(), orden.end(), [](auto* a, auto* b) {
      const int orden = a->clave.compare(b->clave);
      return orden < 0 || (orden == 0 && a < b);
    });
    const auto par =
        std::adjacent_find(orden.begin(), orden.end(), [](auto* a, auto* b) { return a->clave == b->clave; });
    return par == orden.end() ? nullptr : par[1];
  }
  // A bit for each kind of name seen tells most new names apart without looking at the others.
  uint64_t vistos = 0;
  for (const auto& m : miembros) {
    const size_t largo = m.clave.size();
    const unsigned marca =
        largo == 0 ? 0 : static_cast<unsigned>(largo + 7u * m.clave[largo - 1] + 31u * m.clave[largo / 2]);
    const uint64_t bit = uint64_t{1} << (marca % 64);
    if (vistos & bit)
      for (const auto* otro = miembros.data(); otro != &m; ++otro)
        if (otro->clave == m.clave) return &m;
    vistos |= bit;
  }
  return nullptr;
}

}  // namespace

std::nullptr_t AnalizadorNotacion::Falla(std::string mensaje, int linea) {
  error = {std::move(mensaje), linea};
  return nullptr;
}

const ElementoNotacion* AnalizadorNotacion::LeeValor(Token primero) {
  switch (primero) {
    case Token::Valor: return lectura.arena.Crea<ValorNotacion>(lector.Texto());
    case Token::AbreLista:
    case Token::AbreRegistro: {
      if (lectura.profundidad >= kProfundidadMaxima)
        return Falla("Demasiados niveles de parentesis y corchetes");
      ++lectura.profundidad;
      const ElementoNotacion* nodo = primero == Token::AbreLista ? LeeLista() : LeeRegistro();
      --lectura.profundidad;
      return nodo;
    }
    case Token::Macro: return Falla("MACRO: macro calls are not read yet");
    case Token::SinComillas: return Falla("Encontre \\n,\\r, o el final y no encontre las comillas finales");
    default: return Falla("Buscaba [ ,( o Valor y no lo encontre");
  }
}

const ElementoNotacion* AnalizadorNotacion::LeeLista() {
  const size_t desde = hijos.size();
  for (Token t = lector.Toma(); t != Token::CierraLista; t = lector.Toma()) {
    if (t == Token::Fin) return Falla("No he encontrado ')'");
    const auto* hijo = LeeValor(t);
    if (!hijo) return nullptr;
    hijos.push_back(hijo);
  }
  const auto* nodo =
      lectura.arena.Crea<ListaNotacion>(lectura.arena.Copia(hijos.data() + desde, hijos.size() - desde));
  hijos.resize(desde);
  return nodo;
}

const ElementoNotacion* AnalizadorNotacion::LeeRegistro() {
  const size_t desde = miembros.size();
  for (Token t = lector.Toma(); t != Token::CierraRegistro; t = lector.Toma()) {
    if (t != Token::Miembro) return Falla("Esperaba un tag o ']' y no le he encontrado");
    const auto clave = lector.Texto();
    const auto* valor = LeeValor(lector.Toma());
    if (!valor) return nullptr;
    miembros.push_back({clave, valor});
  }
  const std::span<const MiembroNotacion> propios(miembros.data() + desde, miembros.size() - desde);
  if (const auto* otra = Repetido(propios)) return Falla("Tag duplicado", lector.Linea(otra->clave.data()));
  const auto* nodo =
      lectura.arena.Crea<RegistroNotacion>(lectura.arena.Copia(propios.data(), propios.size()));
  miembros.resize(desde);
  return nodo;
}
