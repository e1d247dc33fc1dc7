/*
 * Finds the pointer's picture by number, falling back from the picture asked for to the library's
 * plain arrow, and then to an arrow built in the constructor. That last one needs no file, so
 * GetGrafico never returns null.
 */
#include "Juego/ConjuntoCursores.h"

#include <array>
#include <string_view>

#include "LibreriaGrafica/Pixel565.h"

namespace {

struct Cursor {
  int id;
  std::string_view grafico;
};
constexpr Cursor kCursores[] = {{0, "FLECHA"}, {1, "ANDAR"}, {10, "PREGUNTA"}, {29, "MIRA"}};

// A # is black, a dot white and a space transparent. Each row must be as wide as the first, which
// sets the width.
constexpr std::array<std::string_view, 17> kFlecha = {
    "#           ", "##          ", "#.#         ", "#..#        ", "#...#       ", "#....#      ",
    "#.....#     ", "#......#    ", "#.......#   ", "#........#  ", "#.....##### ", "#..#..#     ",
    "#.# #..#    ", "##  #..#    ", "#    #..#   ", "     #..#   ", "      ##    "};

}  // namespace

ConjuntoCursores::ConjuntoCursores() {
  constexpr size_t kAncho = kFlecha[0].size();
  flecha.Empieza(kAncho);
  for (const std::string_view fila : kFlecha) {
    std::array<uint16_t, kAncho> colores{};
    std::array<ClaseTramo, kAncho> clases{};
    for (size_t x = 0; x < kAncho; ++x) {
      colores[x] = fila[x] == '.' ? Color565(255, 255, 255) : 0;
      clases[x] = fila[x] == ' ' ? ClaseTramo::Transparente : ClaseTramo::Lleno;
    }
    flecha.AnadeFila(colores.data(), clases.data());
  }
}

void ConjuntoCursores::Carga(bool interfazConsola) {
  libreria.Carga(interfazConsola ? "DATA\\INTERFAZ\\CURSORESCONSOLA.GRL" : "DATA\\INTERFAZ\\CURSORES.GRL");
  libreria.CalculaPaletas();
}

// Number 10 looks for PREGUNTA; if the library lacks it, or the number isn't in the table, FLECHA
// is tried and then the built-in arrow.
const Grafico* ConjuntoCursores::GetGrafico(int id) const {
  for (const Cursor& cursor : kCursores)
    if (cursor.id == id)
      if (const Grafico* grafico = libreria.BuscaGrafico(cursor.grafico)) return grafico;
  const Grafico* plano = libreria.BuscaGrafico(kCursores[0].grafico);
  return plano ? plano : &flecha;
}
