/*
 * Ties the names of the volumes to their classes.
 */
#include "Juego/Geometria/VolumenEscala.h"
#include "Juego/Geometria/VolumenesLigados.h"
#include "Juego/Geometria/VolumenesPantalla.h"
#include "Juego/Geometria/VolumenesPlanos.h"
#include "Juego/Geometria/VolumenesSolidos.h"
#include "Juego/Registros/Registros.h"

// Text and class differ in some rows: "Cilindro", "Valla", "Fachada" and "Linea" stand for classes
// that start with Volumen, and "Esfera" for the base class Volumen itself. The remaining rows use
// the class name as it is.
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
