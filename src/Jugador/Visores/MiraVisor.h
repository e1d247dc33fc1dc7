// What lies over a viewer that is looked through: the rim of binoculars, or the hairs of a rifle's scope.
#pragma once

#include <optional>

#include "Medios/LibreriaGrafica/EfectoLupa.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"

class AreaDibujo;

class MiraVisor {
 public:
  enum class Tipo : int32_t { Ninguna, Prismaticos, Mirilla };

  void PonTipo(Tipo t);  // a type whose picture is missing isn't seen
  Tipo GetTipo() const { return tipo; }
  void Pinta(const AreaDibujo& area);

 private:
  Tipo tipo = Tipo::Ninguna;
  LibreriaGrafica libreria;
  const Grafico* grafico = nullptr;
  std::optional<EfectoLupa> lente;
};
