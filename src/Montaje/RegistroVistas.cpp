#include "Cuerpo/Sentidos/VistaTriangular.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Vista, 1> filasVistas = std::to_array<FilaRegistro<Vista>>({
    {"VistaTriangular", clase<VistaTriangular>},
});
