/*
 * Ties the names of the simple shapes to their classes.
 */
#include "Juego/FormaSimple.h"
#include "Juego/Registros.h"

// The names lack the Forma that the classes start with: "Punto" stands for FormaPunto.
constexpr TablaRegistro<FormaSimple, 3> filasFormas = std::to_array<FilaRegistro<FormaSimple>>({
    {"Cilindro", clase<FormaCilindro>},
    {"Punto", clase<FormaPunto>},
    {"Poligono", clase<FormaPoligono>},
});
