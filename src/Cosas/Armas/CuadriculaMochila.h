// A backpack: a grid of cells, of which each thing in it takes up a rectangle.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Base/utils/Tipos.h"

class Bicho;
class FlujoMemoria;

// What an item takes up when it lies upright, and the name of its picture.
struct DimensionesEnCuadricula {
  int32_t ancho = 1, alto = 1;
  Nombre32 codigo;
  bool iconoDelComportamiento = false;  // Comportamiento::NombreTipo names the picture instead
};

struct CeldaMochila {
  int32_t columna = 0, fila = 0;  // the cell of the thing's top left corner
  bool girado = false;            // width and height have changed places
  bool operator==(const CeldaMochila&) const = default;
};

// The picture behind the cells. Those with a weapon have it in the first cell.
enum class FondoMochila : int32_t { Normal, Perro, Rifle, Pistola, Bazooka, Ninguno };

class CuadriculaMochila {
 public:
  static constexpr int32_t kLadoMaximo = 64;
  struct Registro {
    Ref<Bicho> objeto;
    CeldaMochila celda;
    Rect Area() const;
  };

  bool Init(int32_t columnas, int32_t filas, FondoMochila fondo);  // false for a size out of range
  void Serializa(FlujoMemoria& flujo);

  // A thing that is in it already isn't in its own way. One without dimensions fits nowhere.
  bool Cabe(const Bicho& objeto, CeldaMochila celda) const;
  std::optional<CeldaMochila> BuscaHueco(const Bicho& objeto) const;  // row by row; upright, or else turned
  // Puts a thing in, or moves it. False, and nothing changes, when it doesn't fit.
  bool ColocaEn(Bicho& objeto, CeldaMochila celda);
  bool Coloca(Bicho& objeto);  // at the first free place
  void Quita(const Bicho& objeto);

  Bicho* ObjetoEnCelda(int32_t columna, int32_t fila) const;
  const Registro* RegistroDeObjeto(const Bicho& objeto) const;
  const std::vector<Registro>& Registros() const { return registros; }  // the object of one may have gone
  int32_t Columnas() const { return columnas; }
  int32_t Filas() const { return filas; }
  FondoMochila Fondo() const { return fondo; }

 private:
  int32_t columnas = 0, filas = 0;
  FondoMochila fondo = FondoMochila::Normal;
  std::vector<Registro> registros;
};
