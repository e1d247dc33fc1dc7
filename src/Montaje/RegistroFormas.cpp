#include "Mundo/Bicho/Registros.h"
#include "Mundo/Suelo/FormaSimple.h"

constexpr TablaRegistro<FormaSimple, 3> filasFormas = std::to_array<FilaRegistro<FormaSimple>>({
    {"Cilindro", clase<FormaCilindro>},
    {"Punto", clase<FormaPunto>},
    {"Poligono", clase<FormaPoligono>},
});
