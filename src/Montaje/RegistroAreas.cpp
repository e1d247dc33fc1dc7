// The areas of a mission, by the names in its file. Saved games hold these names, too, so a row keeps its
// name and place for good.
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Geometria/Areas.h"

constexpr TablaRegistro<Area, 8> filasAreas = std::to_array<FilaRegistro<Area>>({
    {"Area", clase<Area>},
    {"Muro", clase<Muro>},
    {"MuroEncaramable", clase<MuroEncaramable>},
    {"MuroEscalable", clase<MuroEscalable>},
    {"Valla", clase<Valla>},
    {"Fachada", clase<Fachada>},
    {"Linea", clase<Linea>},
    {"ParedGolpeable", clase<ParedGolpeable>},
});
