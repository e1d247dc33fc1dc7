// The fonts in which menus and the interface write.
#pragma once

#include <memory>
#include <vector>

#include "Medios/LibreriaGrafica/Fuente.h"

class FuentesAplicacion {
 public:
  // In an oriental language double-byte characters take the place of most fonts.
  void Carga(bool idiomaOriental);

  // Of a font whose file is missing nothing is drawn.
  const Fuente *fuente14 = nullptr, *fuente26 = nullptr, *fuente26b = nullptr, *fuente8 = nullptr,
               *fuenteLibreta = nullptr, *fuente6 = nullptr, *fuenteColor12 = nullptr,
               *fuenteColor19 = nullptr, *fuenteChat = nullptr;

 private:
  Fuente* Anade(std::string_view fichero);

  std::vector<std::unique_ptr<Fuente>> fuentes;
};
