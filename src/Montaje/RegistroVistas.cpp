// The kinds of sight, by the names in mission files. Saved games hold these names, too, so a row keeps its
// name and place for good.
#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Vista, 1> filasVistas = std::to_array<FilaRegistro<Vista>>({
    {"VistaTriangular", clase<VistaTriangular>},
});
