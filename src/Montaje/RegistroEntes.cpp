#include "Gente/Patrullas/EntePatrulla.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Ente, 2> filasEntes = std::to_array<FilaRegistro<Ente>>({
    {"Ente", clase<Ente>},
    {"EntePatrulla", clase<EntePatrulla>},
});
