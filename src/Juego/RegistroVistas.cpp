/*
 * Lists the one kind of sight.
 */
#include "Juego/Registros.h"
#include "Juego/Vista.h"

// The row gives the name VistaTriangular and no class.
constexpr TablaRegistro<Vista, 1> filasVistas = std::to_array<FilaRegistro<Vista>>({
    {"VistaTriangular"},
});
