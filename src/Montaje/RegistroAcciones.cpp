// What an entity does as it moves along, by the names in mission files. Saved games hold these names, too, so
// a row keeps its name and place for good.
#include "Cuerpo/Animadores/AccionesPisadas.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Accion, 3> filasAcciones = std::to_array<FilaRegistro<Accion>>({
    {"Accion", clase<Accion>},
    {"Ac_DejarPisadasLogicas", clase<Ac_DejarPisadasLogicas>},
    {"Ac_DejarPisadasGraficas", clase<Ac_DejarPisadasGraficas>},
});
