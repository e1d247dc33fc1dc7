// The volumes that are found under the pointer, by the names in mission files. Saved games hold these names,
// too, so a row keeps its name and place for good.
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Geometria/VolumenEscala.h"
#include "Mundo/Geometria/VolumenesLigados.h"
#include "Mundo/Geometria/VolumenesPantalla.h"
#include "Mundo/Geometria/VolumenesPlanos.h"
#include "Mundo/Geometria/VolumenesSolidos.h"

constexpr TablaRegistro<Volumen, 16> filasVolumenes = std::to_array<FilaRegistro<Volumen>>({
    {"Esfera", clase<Volumen>},
    {"Poly3d", clase<Poly3d>},
    {"PolySapelo", clase<PolySapelo>},
    {"Bitmap", clase<Bitmap>},
    {"Poliedro", clase<Poliedro>},
    {"Cilindro", clase<VolumenCilindro>},
    {"Escala", clase<Escala>},
    {"Gancho", clase<Gancho>},
    {"Valla", clase<VolumenValla>},
    {"Pared", clase<Pared>},
    {"LinExtru", clase<LinExtru>},
    {"Mampara", clase<Mampara>},
    {"Charco", clase<Charco>},
    {"Fachada", clase<VolumenFachada>},
    {"Puertas", clase<Puertas>},
    {"Linea", clase<VolumenLinea>},
});
