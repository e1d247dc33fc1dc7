/*
 * Ties the one sense of hearing to its class.
 */
#include "Juego/Bicho/Oido.h"
#include "Juego/Registros/Registros.h"

// The base class serves directly, under its own name.
constexpr TablaRegistro<Oido, 1> filasOidos = std::to_array<FilaRegistro<Oido>>({
    {"Oido", clase<Oido>},
});
