#include "Generadores.h"

const std::vector<ClaseFuente> kClasesFuente = {
    {".DIBUJOS", GeneraDibujos},
    {".LETRAS", GeneraLetras},
    {".TRAZOS", GeneraTrazos},
    {".MODELO", GeneraModelo},
};
