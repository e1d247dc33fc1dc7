// What a mission's rules can do, by the names in its file. Saved games hold these names, too, so a row keeps
// its name and place for good.
#include "Mision/Intendencia/Operaciones.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Oper, 12> filasOperaciones = std::to_array<FilaRegistro<Oper>>({
    {"OperCambiaFlagIntendencia", clase<OperCambiaFlagIntendencia>},
    {"OperMataBicho", clase<OperMataBicho>},
    {"OperLanzaEvento", clase<OperLanzaEvento>},
    {"OperActivaAlarma", clase<OperActivaAlarma>},
    {"OperInfoJug", clase<OperInfoJug>},
    {"OperScriptDestrucciones", clase<OperScriptDestrucciones>},
    {"OperNotificaBriefing", clase<OperNotificaBriefing>},
    {"OperInsEnInventario", clase<OperInsEnInventario>},
    {"OperSustituyeBicho", clase<OperSustituyeBicho>},
    {"OperLanzaSonido", clase<OperLanzaSonido>},
    {"OperHazNoPintablesBichosEnZona", clase<OperHazNoPintablesBichosEnZona>},
    {"OperTeletransporta", clase<OperTeletransporta>},
});
