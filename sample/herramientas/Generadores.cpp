#include "Generadores.h"

const std::vector<ClaseFuente> kClasesFuente = {
    {".DIBUJOS", GeneraDibujos},
};
