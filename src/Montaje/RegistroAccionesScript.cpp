// What scripts have a scripted ally do. Saved games hold these names, too, so a row keeps its name and place
// for good.
#include "Gente/Aliados/AccionesScript.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<AccionScript, 9> filasAccionesScript = std::to_array<FilaRegistro<AccionScript>>({
    {"ASGoTo", clase<ASGoTo>},
    {"ASUsarEscala", clase<ASUsarEscala>},
    {"ASUsarTransfer", clase<ASUsarTransfer>},
    {"ASCambiarPostura", clase<ASCambiarPostura>},
    {"ASGuia", clase<ASGuia>},
    {"ASUsarRadio", clase<ASUsarRadio>},
    {"ASAbrirPuertaInterior", clase<ASAbrirPuertaInterior>},
    {"ASEntrarEnVehiculo", clase<ASEntrarEnVehiculo>},
    {"ASActuarSobre", clase<ASActuarSobre>},
});
