/*
 * Ties the names of the special objects to the classes that show them.
 */
#include "Juego/Escena/Anim2D.h"
#include "Juego/Escena/AnimSimple.h"
#include "Juego/Escena/Arpon.h"
#include "Juego/Escena/Ducha.h"
#include "Juego/Escena/Huidas.h"
#include "Juego/Escena/Humos.h"
#include "Juego/Escena/ObjetoEspecial.h"
#include "Juego/Escena/PegableYDesaparecible.h"
#include "Juego/Registros/Registros.h"

// The texts are in capitals and don't always follow the class name closely: "HUIDA_HIDROAVION"
// stands for HuidaHidroavion, and "CHUMINADA" for the base class ObjetoEspecial, so search by the
// row and not by the spelling.
constexpr TablaRegistro<ObjetoEspecial, 12> filasObjetosEspeciales =
    std::to_array<FilaRegistro<ObjetoEspecial>>({
        {"CHUMINADA", clase<ObjetoEspecial>},
        {"ANIM_2D", clase<Anim2D>},
        {"ANIM_SIMPLE", clase<AnimSimple>},
        {"HUMO", clase<Humo>},
        {"HUMO_BOTE", clase<HumoBote>},
        {"HUMO_GAS", clase<HumoGas>},
        {"ARPON", clase<Arpon>},
        {"PEGABLE_Y_DESAPARECIBLE", clase<PegableYDesaparecible>},
        {"HUIDA_HIDROAVION", clase<HuidaHidroavion>},
        {"FUEGO", clase<Fuego>},
        {"DUCHA", clase<Ducha>},
        {"AVIONETA_HIELO", clase<AvionetaHielo>},
    });
