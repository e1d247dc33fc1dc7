// The entities without a place in the world, by the names in mission files. Saved games hold these names,
// too, so a row keeps its name and place for good.
#include "Gente/Patrullas/EntePatrulla.h"
#include "Mundo/Bicho/Ente.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Ente, 2> filasEntes = std::to_array<FilaRegistro<Ente>>({
    {"Ente", clase<Ente>},
    {"EntePatrulla", clase<EntePatrulla>},
});
