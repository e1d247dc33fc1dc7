#include "Jugador/Aplicacion/ConjuntoCursores.h"

#include <array>
#include <string_view>

#include "Jugador/Visores/Cursor.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

namespace {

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
  banco.Libera();
  for (const char* fichero :
       {interfazConsola ? "DATA\\INTERFAZ\\CURSORESCONSOLA.GRL" : "DATA\\INTERFAZ\\CURSORES.GRL",
        "DATA\\INTERFAZ\\BOTONES.GRL"})
    if (LibreriaGrafica* const libreria = banco.CargaLibreria(fichero)) libreria->CalculaPaletas();
}

const Grafico* ConjuntoCursores::GetGrafico(int id) const {
  for (const Cursor cursor : {static_cast<Cursor>(id), Cursor::Flecha})
    if (const Grafico* grafico = banco.BuscaGrafico(GetDatosCursor(cursor).grafico)) return grafico;
  return &flecha;
}
