/*
 * Ties the name of each motor to its class. The headers come from several parts of the game, since
 * some motors live beside the thing they move and not with the other motors.
 */
#include "Juego/Armas/MinaSubmarina.h"
#include "Juego/Destruccion/Rebote.h"
#include "Juego/Motores/MotorAnimal.h"
#include "Juego/Motores/MotorLanchaMotora.h"
#include "Juego/Motores/MotorObjeto.h"
#include "Juego/Motores/MotorOrugas.h"
#include "Juego/Motores/MotorPuntos.h"
#include "Juego/Motores/MotorRuedas.h"
#include "Juego/Motores/MotorTiburon.h"
#include "Juego/Motores/MotorZodiac.h"
#include "Juego/Peaton/MotorPeaton.h"
#include "Juego/Railes/MotorRailes.h"
#include "Juego/Registros/Registros.h"
#include "Juego/Transportes/MotoresTransporte.h"

// Every row has a class whose name equals the text, so a renamed class needs a look at its text. A
// new motor takes a row, the header of its class and a higher count than 14.
constexpr TablaRegistro<Motor, 14> filasMotores = std::to_array<FilaRegistro<Motor>>({
    {"MotorPeaton", clase<MotorPeaton>},
    {"MotorOrugas", clase<MotorOrugas>},
    {"MotorRuedas", clase<MotorRuedas>},
    {"MotorZodiac", clase<MotorZodiac>},
    {"MotorObjeto", clase<MotorObjeto>},
    {"MotorRailes", clase<MotorRailes>},
    {"MotorPuntos", clase<MotorPuntos>},
    {"MotorMina", clase<MotorMina>},
    {"MotorTiburon", clase<MotorTiburon>},
    {"MotorRebote", clase<MotorRebote>},
    {"MotorAnimal", clase<MotorAnimal>},
    {"MotorLanchaMotora", clase<MotorLanchaMotora>},
    {"MotorMaquinaTren", clase<MotorMaquinaTren>},
    {"MotorGlobo", clase<MotorGlobo>},
});
