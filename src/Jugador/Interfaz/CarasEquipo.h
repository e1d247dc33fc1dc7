// The small faces of the squad, which the panel, the lobby and the pages of a mission's end show.
#pragma once

#include <string>
#include <string_view>

#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class CarasEquipo {
 public:
  static constexpr int kAncho = 40, kAlto = 46;

  void Carga() {
    libreria.Carga("DATA\\INTERFAZ\\CARASSELECC.GRL");
    libreria.CalculaPaletas();
  }
  // Null for one who has none. A picture's name is the role with "_SELEC" behind it.
  const Grafico* Busca(std::string_view nombre) const { return libreria.BuscaGrafico(nombre); }
  const Grafico* De(std::string_view rol) const { return Busca(std::string(rol) + "_SELEC"); }

 private:
  LibreriaGrafica libreria;
};
