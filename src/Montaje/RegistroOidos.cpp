#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Oido, 1> filasOidos = std::to_array<FilaRegistro<Oido>>({
    {"Oido", clase<Oido>},
});
