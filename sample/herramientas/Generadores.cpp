#include "Generadores.h"

const std::vector<ClaseFuente> kClasesFuente = {
    {".DIBUJOS", GeneraDibujos}, {".ESTAMPA", GeneraEstampa}, {".LETRAS", GeneraLetras},
    {".TRAZOS", GeneraTrazos},   {".MODELO", GeneraModelo},   {".MAPA", GeneraMapa},
    {".ANILLOS", GeneraAnillos}, {".MANCHAS", GeneraManchas}, {".LAMINAS", GeneraLaminas},
    {".CARTEL", GeneraCartel},   {".TIMBRES", GeneraTimbres},
};
