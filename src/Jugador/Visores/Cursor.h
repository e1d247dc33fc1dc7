// What the pointer looks like over the world.
#pragma once

#include <string_view>

enum class Cursor : int {
#define CURSOR(nombre, numero, grafico, texto) nombre = (numero),
#include "Jugador/Visores/Cursores.inc"
#undef CURSOR
};

struct DatosCursor {
  Cursor cursor;
  std::string_view grafico, idTexto;
};

inline constexpr DatosCursor TablaCursores[] = {
#define CURSOR(nombre, numero, grafico, texto) {Cursor::nombre, grafico, texto},
#include "Jugador/Visores/Cursores.inc"
#undef CURSOR
};

// What lies under the pointer is seen through it: red where a shot wouldn't hit.
enum class Lente { Ninguna, Clara, Roja };
constexpr Lente LenteDe(Cursor cursor) {
  return cursor == Cursor::Rifle ? Lente::Clara : cursor == Cursor::NoRifle ? Lente::Roja : Lente::Ninguna;
}

// The plain arrow's data for a number that is no pointer's.
constexpr const DatosCursor& GetDatosCursor(Cursor cursor) {
  for (const DatosCursor& datos : TablaCursores)
    if (datos.cursor == cursor) return datos;
  return TablaCursores[0];
}
