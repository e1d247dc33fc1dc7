/*
 * Lists the names of the script actions.
 */
#include "Juego/AccionScript.h"
#include "Juego/Registros.h"

// The rows give a name and no class. The 9 is the number of rows and changes with them.
constexpr TablaRegistro<AccionScript, 9> filasAccionesScript = std::to_array<FilaRegistro<AccionScript>>({
    {"ASGoTo"},
    {"ASUsarEscala"},
    {"ASUsarTransfer"},
    {"ASCambiarPostura"},
    {"ASGuia"},
    {"ASUsarRadio"},
    {"ASAbrirPuertaInterior"},
    {"ASEntrarEnVehiculo"},
    {"ASActuarSobre"},
});
