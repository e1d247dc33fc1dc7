/*
 * Lists the names of the motors that move creatures and vehicles.
 */
#include "Juego/Peaton/MotorPeaton.h"
#include "Juego/Registros.h"

// Only MotorPeaton is tied to its class, hence the single motor header above; the other rows are
// bare names.
constexpr TablaRegistro<Motor, 14> filasMotores = std::to_array<FilaRegistro<Motor>>({
    {"MotorPeaton", clase<MotorPeaton>},
    {"MotorOrugas"},
    {"MotorRuedas"},
    {"MotorZodiac"},
    {"MotorObjeto"},
    {"MotorRailes"},
    {"MotorPuntos"},
    {"MotorMina"},
    {"MotorTiburon"},
    {"MotorRebote"},
    {"MotorAnimal"},
    {"MotorLanchaMotora"},
    {"MotorMaquinaTren"},
    {"MotorGlobo"},
});
