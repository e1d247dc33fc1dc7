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
