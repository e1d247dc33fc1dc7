/*
 * Lists the names of the kinds of area.
 */
#include "Juego/Area.h"
#include "Juego/Registros.h"

// Only "Area" is tied to a class, the base class itself; the other rows are bare names.
constexpr TablaRegistro<Area, 8> filasAreas = std::to_array<FilaRegistro<Area>>({
    {"Area", clase<Area>},
    {"Muro"},
    {"MuroEncaramable"},
    {"MuroEscalable"},
    {"Valla"},
    {"Fachada"},
    {"Linea"},
    {"ParedGolpeable"},
});
