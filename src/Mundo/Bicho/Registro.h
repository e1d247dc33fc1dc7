// The class registries: which classes a family of polymorphic objects has, by the names that data and saved
// games use.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "Base/utils/FlujoMemoria.h"

// clase<T> in a row says which class the name stands for. A row without it is a class that isn't written yet.
template <class T>
inline constexpr std::type_identity<T> clase;

template <class Base>
struct FilaRegistro {
  using Familia = Base;

  constexpr FilaRegistro(std::string_view n) : nombre(n) {}
  template <class T>
  constexpr FilaRegistro(std::string_view n, std::type_identity<T>)
      : nombre(n), crea([]() -> std::unique_ptr<Base> { return std::make_unique<T>(); }), tipo(&typeid(T)) {}

  std::string_view nombre;
  std::unique_ptr<Base> (*crea)() = nullptr;
  const std::type_info* tipo = nullptr;
};

// Each family's table is written out once, in the source file of the registry's name; the order of its rows
// is fixed data. Names compare exactly.
template <const auto& Filas>
class Registro {
 public:
  using Fila = typename std::remove_cvref_t<decltype(Filas)>::value_type;
  using Base = typename Fila::Familia;

  // The row of that name, or null. A row without crea is known but can't be made yet.
  static const Fila* BuscaClase(std::string_view nombre) {
    for (const Fila& fila : Filas)
      if (fila.nombre == nombre) return &fila;
    return nullptr;
  }

  // Null for a name that no row carries and for a class that isn't written yet.
  static std::unique_ptr<Base> CreaPorNombre(std::string_view nombre) {
    const Fila* fila = BuscaClase(nombre);
    return fila && fila->crea ? fila->crea() : nullptr;
  }

  // By the object's own class; empty when that has no row.
  static std::string_view NombreDeObjeto(const Base& objeto) {
    for (const Fila& fila : Filas)
      if (fila.tipo && *fila.tipo == typeid(objeto)) return fila.nombre;
    return {};
  }

  static std::string_view NombreDeClase(uint32_t i) {
    return i < Filas.size() ? Filas[i].nombre : std::string_view();
  }
  static constexpr uint32_t NumeroDeClases() { return static_cast<uint32_t>(Filas.size()); }

  // A member of this family in a saved game: its class name, empty for none, then its own record. With an
  // owner it belongs to that one before its record is read.
  template <class... Dueno>
  static void Serializa(FlujoMemoria& flujo, std::unique_ptr<Base>& objeto, Dueno&... dueno) {
    std::string nombre(objeto ? NombreDeObjeto(*objeto) : std::string_view());
    if (objeto && nombre.empty())
      return flujo.Falla(std::string("no registry knows the class ") + typeid(*objeto).name());
    flujo.Cadena(nombre);
    if (!flujo.Guarda()) {
      objeto = CreaPorNombre(nombre);
      if (!objeto && !nombre.empty()) return flujo.Falla("the class " + nombre + " isn't in the program");
      if (objeto) (objeto->RecuperaDueno(dueno), ...);
    }
    if (objeto) flujo.Parte(nombre, [&] { objeto->Serializa(flujo); });
  }
};
