/*
 * Lists the names of the conditions, on creatures, zones, events and the state of the mission.
 */
#include "Juego/Cond.h"
#include "Juego/Registros.h"

// All rows are bare names without a class. The 15 is the number of rows and changes with them.
constexpr TablaRegistro<Cond, 15> filasCondiciones = std::to_array<FilaRegistro<Cond>>({
    {"CondBichoMuerto"},
    {"CondBichosMuertos"},
    {"CondFlagIntendencia"},
    {"CondZonaConSoldados"},
    {"CondBichoEnZona"},
    {"CondBichosEnZona"},
    {"CondEvento"},
    {"CondListaEventos"},
    {"CondInfoJug"},
    {"CondBichosEnBichos"},
    {"CondTipoBichoEnBichos"},
    {"CondMisionNoAbortada"},
    {"CondBichosVivosGS"},
    {"CondBichoVacio"},
    {"CondLineaVisibilidad"},
});
