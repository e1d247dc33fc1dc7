#include "Cuerpo/Animadores/AccionesPisadas.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Accion, 3> filasAcciones = std::to_array<FilaRegistro<Accion>>({
    {"Accion", clase<Accion>},
    {"Ac_DejarPisadasLogicas", clase<Ac_DejarPisadasLogicas>},
    {"Ac_DejarPisadasGraficas", clase<Ac_DejarPisadasGraficas>},
});
