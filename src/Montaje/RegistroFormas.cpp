// The shapes of bodies in collisions, by the names in mission files. Saved games hold these names, too, so a
// row keeps its name and place for good.
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Suelo/FormaSimple.h"

constexpr TablaRegistro<FormaSimple, 3> filasFormas = std::to_array<FilaRegistro<FormaSimple>>({
    {"Cilindro", clase<FormaCilindro>},
    {"Punto", clase<FormaPunto>},
    {"Poligono", clase<FormaPoligono>},
});
