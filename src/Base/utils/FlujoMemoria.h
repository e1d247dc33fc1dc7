// The memory stream through which every object saves and loads itself, with one routine for both directions.
#pragma once

#include <bit>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "Base/utils/Tipos.h"

// A record's Serializa(FlujoMemoria&) names its fields in order: saving writes them, loading reads them.
// Fields are fixed-width and little-endian. The first error stays: from then on nothing is written, every
// read gives zeros, and whoever started the load or save drops it. Saving never changes the object.
class FlujoMemoria {
 public:
  virtual ~FlujoMemoria() = default;

  virtual bool Guarda() const = 0;    // true: saving
  virtual size_t Restan() const = 0;  // bytes left to read

  virtual void Bytes(void* datos, size_t n) = 0;  // saving, a number is given where the object has it

  template <class T>
  requires std::is_arithmetic_v<T> || std::is_enum_v<T>
  void Campo(T& valor) {
    static_assert(std::endian::native == std::endian::little);
    if constexpr (std::is_same_v<T, bool>) {
      uint8_t byte = Guarda() && valor;  // here the sanitizer tells a flag that is saved unset
      if (Guarda()) return Bytes(&valor, 1);
      Bytes(&byte, 1);
      valor = byte != 0;
    } else {
      Bytes(&valor, sizeof valor);
    }
  }
  void Campo(Vector3& v) { Campos(v.x, v.y, v.z); }
  void Campo(Punto2& p) { Campos(p.x, p.y); }
  void Campo(PuntoEntero2& p) { Campos(p.x, p.y); }

  template <class T>
  void Campo(std::optional<T>& v) {
    bool hay = v.has_value();
    T valor = v.value_or(T());
    Campos(hay, valor);
    if (!Guarda()) v = hay ? std::optional(valor) : std::nullopt;
  }

  template <class... T>
  void Campos(T&... campos) {
    (Campo(campos), ...);
  }

  // A part of the record that holds nothing any more: written as zeros, and skipped whatever it holds.
  void Relleno(size_t n);

  // The characters and a zero, without a length: how messages between machines carry names.
  void CadenaConCero(std::string& texto);

  // A 32-bit length that counts the final zero, the characters, the zero; length 0 reads as an empty text.
  void Cadena(std::string& texto);
  void Nombre(Nombre32& nombre);  // as Cadena, at most 31 characters

  // A 32-bit count of records of at least bytesPorElemento each: more than the stream can hold is a failure.
  uint32_t Cuenta(size_t cuantos, size_t bytesPorElemento = 1);

  void Puntos(std::vector<Punto2>& puntos);  // their count, then each

  // Four letters that head a record; others on loading are a failure.
  void Etiqueta(std::string_view cuatro);

  // A field that came with a later version of the format is read only from games that have it:
  //   if (flujo.Desde(6)) flujo.Campo(nuevo);
  // Whoever starts a load or save sets the version; other streams have no older ones.
  bool Desde(int32_t v) const { return version >= v; }
  int32_t version = INT32_MAX;

  // Names the record at hand for the report of a failure in it: "entity GUARD1".
  void Elemento(std::string_view clase, std::string_view nombre = {});
  // Names an object within it as well, while that saves or loads it: "entity GUARD1, ComporPuerta".
  template <class F>
  void Parte(std::string_view clase, const F& serializa) {
    const std::string entero = elemento;
    CambiaElemento(entero + (entero.empty() ? "" : ", ") + std::string(clase));
    serializa();
    CambiaElemento(entero);
  }

  // The first reason given stays.
  void Falla(std::string_view motivo);
  bool Fallo() const { return !motivo.empty(); }
  const std::string& Motivo() const { return motivo; }

 private:
  // Is told of the next record, or of the one that goes on, while the last one is still at hand.
  virtual void AlCambiarElemento(std::string_view /*nuevo*/) {}
  void CambiaElemento(std::string nuevo) {
    AlCambiarElemento(nuevo);
    elemento = std::move(nuevo);
  }

  std::string elemento, motivo;
};

class FlujoEscritura final : public FlujoMemoria {
 public:
  bool Guarda() const override { return true; }
  size_t Restan() const override { return 0; }
  void Bytes(void* datos, size_t n) override;
  std::span<const uint8_t> Datos() const { return datos; }

  std::string ComoFichero() const;  // a saved game's bytes; empty when the save failed or holds nothing

 private:
  std::vector<uint8_t> datos;
};

class FlujoLectura : public FlujoMemoria {
 public:
  explicit FlujoLectura(std::vector<uint8_t> d) : datos(std::move(d)) {}
  bool Guarda() const override { return false; }
  size_t Restan() const override { return datos.size() - posicion; }
  void Bytes(void* destino, size_t n) override;

  // What a saved game holds. None when it is missing, or (reported) empty, cut short, damaged or something
  // else.
  static std::optional<FlujoLectura> CargaDeFichero(std::string_view nombre);
  static std::optional<FlujoLectura> DePartida(std::span<const uint8_t> fichero);

 private:
  std::vector<uint8_t> datos;
  size_t posicion = 0;
};
