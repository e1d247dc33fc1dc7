// The kinds of hearing, by the names in mission files. Saved games hold these names, too, so a row keeps its
// name and place for good.
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<Oido, 1> filasOidos = std::to_array<FilaRegistro<Oido>>({
    {"Oido", clase<Oido>},
});
