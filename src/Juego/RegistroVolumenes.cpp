/*
 * Lists the names of the kinds of volume.
 */
#include "Juego/Registros.h"
#include "Juego/Volumen.h"

// "Esfera" alone has a class, and it is the base class Volumen; the other rows are names only.
constexpr TablaRegistro<Volumen, 16> filasVolumenes = std::to_array<FilaRegistro<Volumen>>({
    {"Esfera", clase<Volumen>},
    {"Poly3d"},
    {"PolySapelo"},
    {"Bitmap"},
    {"Poliedro"},
    {"Cilindro"},
    {"Escala"},
    {"Gancho"},
    {"Valla"},
    {"Pared"},
    {"LinExtru"},
    {"Mampara"},
    {"Charco"},
    {"Fachada"},
    {"Puertas"},
    {"Linea"},
});
