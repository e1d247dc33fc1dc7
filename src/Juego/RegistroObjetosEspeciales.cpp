/*
 * Lists the names of the special objects of a scene.
 */
#include "Juego/Escena/AnimSimple.h"
#include "Juego/ObjetoEspecial.h"
#include "Juego/Registros.h"

// Two rows have a class: "CHUMINADA" uses the base class ObjetoEspecial itself, and "ANIM_SIMPLE"
// uses AnimSimple. The others are names alone.
constexpr TablaRegistro<ObjetoEspecial, 12> filasObjetosEspeciales =
    std::to_array<FilaRegistro<ObjetoEspecial>>({
        {"CHUMINADA", clase<ObjetoEspecial>},
        {"ANIM_2D"},
        {"ANIM_SIMPLE", clase<AnimSimple>},
        {"HUMO"},
        {"HUMO_BOTE"},
        {"HUMO_GAS"},
        {"ARPON"},
        {"PEGABLE_Y_DESAPARECIBLE"},
        {"HUIDA_HIDROAVION"},
        {"FUEGO"},
        {"DUCHA"},
        {"AVIONETA_HIELO"},
    });
