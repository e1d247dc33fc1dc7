/*
 * Lists the names of the operations.
 */
#include "Juego/Oper.h"
#include "Juego/Registros.h"

// The rows are bare names without a class, and the 12 is their number.
constexpr TablaRegistro<Oper, 12> filasOperaciones = std::to_array<FilaRegistro<Oper>>({
    {"OperCambiaFlagIntendencia"},
    {"OperMataBicho"},
    {"OperLanzaEvento"},
    {"OperActivaAlarma"},
    {"OperInfoJug"},
    {"OperScriptDestrucciones"},
    {"OperNotificaBriefing"},
    {"OperInsEnInventario"},
    {"OperSustituyeBicho"},
    {"OperLanzaSonido"},
    {"OperHazNoPintablesBichosEnZona"},
    {"OperTeletransporta"},
});
