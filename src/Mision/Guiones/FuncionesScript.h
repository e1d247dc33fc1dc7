// The functions that member scripts call as ( %Name ( arguments ) ). They only ask; none changes anything.
#pragma once

#include <array>
#include <span>

#include "Mision/Guiones/ContenedorDato.h"

// For the tables of orders and of functions.
namespace arg {
inline constexpr ArgumentoScript kEtiqueta{TipoScript::Etiqueta}, kCadena{TipoScript::Cadena},
    kNumero{TipoScript::Numero}, kAngulo{TipoScript::Angulo}, kLugar{TipoScript::PosXyzEsc},
    kPosicion{TipoScript::PosPredef}, kPostura{TipoScript::EstadoLogico}, kBool{TipoScript::Bool},
    kBicho{TipoScript::Bicho}, kMiembro{TipoScript::Miembro}, kFlags{TipoScript::FlagsReact};
}  // namespace arg

// The arguments of a table's row, up to the first that has no type.
template <size_t N>
constexpr std::span<const ArgumentoScript> ArgumentosDeFila(const std::array<ArgumentoScript, N>& fila) {
  size_t n = 0;
  while (n < N && fila[n].tipo != TipoScript::Indefinido) ++n;
  return {fila.data(), n};
}

struct FuncionScript {
  static constexpr size_t kMaxArgumentos = 3;
  using Valores = const std::array<ContenedorDato, kMaxArgumentos>&;
  std::span<const ArgumentoScript> Argumentos() const { return ArgumentosDeFila(argumentos); }

  std::string_view nombre;
  std::array<ArgumentoScript, kMaxArgumentos> argumentos;
  TipoScript resultado;
  ContenedorDato (*cuerpo)(Valores);
};

int32_t IndiceFuncionScript(std::string_view nombre);  // in any letter case; -1 when unknown
const FuncionScript* GetFuncionScript(int32_t indice);
