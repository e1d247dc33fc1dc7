// The special objects, such as smoke or a passing plane, by the names in mission files. Saved games hold
// these names, too, so a row keeps its name and place for good.
#include "Cuerpo/Escena/Anim2D.h"
#include "Cuerpo/Escena/AnimSimple.h"
#include "Cuerpo/Escena/Arpon.h"
#include "Cuerpo/Escena/Ducha.h"
#include "Cuerpo/Escena/Huidas.h"
#include "Cuerpo/Escena/Humos.h"
#include "Cuerpo/Escena/PegableYDesaparecible.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/ObjetoEspecial.h"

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
