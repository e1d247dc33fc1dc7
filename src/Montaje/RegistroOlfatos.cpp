#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Olfato, 1> filasOlfatos = std::to_array<FilaRegistro<Olfato>>({
    {"Olfato", clase<Olfato>},
});
