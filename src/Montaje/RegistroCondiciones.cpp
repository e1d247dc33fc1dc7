// The conditions of a mission's rules, by the names in its file. Saved games hold these names, too, so a row
// keeps its name and place for good.
#include "Mision/Intendencia/Condiciones.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Cond, 15> filasCondiciones = std::to_array<FilaRegistro<Cond>>({
    {"CondBichoMuerto", clase<CondBichoMuerto>},
    {"CondBichosMuertos", clase<CondBichosMuertos>},
    {"CondFlagIntendencia", clase<CondFlagIntendencia>},
    {"CondZonaConSoldados", clase<CondZonaConSoldados>},
    {"CondBichoEnZona", clase<CondBichoEnZona>},
    {"CondBichosEnZona", clase<CondBichosEnZona>},
    {"CondEvento", clase<CondEvento>},
    {"CondListaEventos", clase<CondListaEventos>},
    {"CondInfoJug", clase<CondInfoJug>},
    {"CondBichosEnBichos", clase<CondBichosEnBichos>},
    {"CondTipoBichoEnBichos", clase<CondTipoBichoEnBichos>},
    {"CondMisionNoAbortada", clase<CondMisionNoAbortada>},
    {"CondBichosVivosGS", clase<CondBichosVivosGS>},
    {"CondBichoVacio", clase<CondBichoVacio>},
    {"CondLineaVisibilidad", clase<CondLineaVisibilidad>},
});
