// The kinds of smell, by the names in mission files. Saved games hold these names, too, so a row keeps its
// name and place for good.
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Olfato, 1> filasOlfatos = std::to_array<FilaRegistro<Olfato>>({
    {"Olfato", clase<Olfato>},
});
