/*
 * Ties the one kind of sight to its class.
 */
#include "Juego/Registros/Registros.h"
#include "Juego/Sentidos/VistaTriangular.h"

// The base class Vista has no row; only the triangular sight does.
constexpr TablaRegistro<Vista, 1> filasVistas = std::to_array<FilaRegistro<Vista>>({
    {"VistaTriangular", clase<VistaTriangular>},
});
