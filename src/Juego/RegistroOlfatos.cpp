/*
 * Ties the one sense of smell to its class.
 */
#include "Juego/Olfato.h"
#include "Juego/Registros.h"

// The base class serves directly, under its own name.
constexpr TablaRegistro<Olfato, 1> filasOlfatos = std::to_array<FilaRegistro<Olfato>>({
    {"Olfato", clase<Olfato>},
});
