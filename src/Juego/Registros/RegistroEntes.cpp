/*
 * Ties the two kinds of Ente to their classes.
 */
#include "Juego/Bicho/Ente.h"
#include "Juego/Patrullas/EntePatrulla.h"
#include "Juego/Registros/Registros.h"

// The base class Ente has a row of its own beside EntePatrulla.
constexpr TablaRegistro<Ente, 2> filasEntes = std::to_array<FilaRegistro<Ente>>({
    {"Ente", clase<Ente>},
    {"EntePatrulla", clase<EntePatrulla>},
});
