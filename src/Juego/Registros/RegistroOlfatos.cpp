/*
 * Ties the one sense of smell to its class.
 */
#include "Juego/Bicho/Olfato.h"
#include "Juego/Registros/Registros.h"

// The row uses the base class Olfato itself.
constexpr TablaRegistro<Olfato, 1> filasOlfatos = std::to_array<FilaRegistro<Olfato>>({
    {"Olfato", clase<Olfato>},
});
