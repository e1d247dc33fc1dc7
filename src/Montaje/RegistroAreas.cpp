#include "Mundo/Bicho/Registros.h"
#include "Mundo/Geometria/Areas.h"

constexpr TablaRegistro<Area, 8> filasAreas = std::to_array<FilaRegistro<Area>>({
    {"Area", clase<Area>},
    {"Muro", clase<Muro>},
    {"MuroEncaramable", clase<MuroEncaramable>},
    {"MuroEscalable", clase<MuroEscalable>},
    {"Valla", clase<Valla>},
    {"Fachada", clase<Fachada>},
    {"Linea"},
    {"ParedGolpeable", clase<ParedGolpeable>},
});
