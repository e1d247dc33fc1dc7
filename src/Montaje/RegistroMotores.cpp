// The motors, by the names in mission files. Saved games hold these names, too, so a row keeps its name and
// place for good.
#include "Cosas/Armas/MinaSubmarina.h"
#include "Cosas/Destruccion/Rebote.h"
#include "Cosas/Railes/MotorRailes.h"
#include "Cosas/Transportes/MotoresTransporte.h"
#include "Cuerpo/Motores/MotorAnimal.h"
#include "Cuerpo/Motores/MotorLanchaMotora.h"
#include "Cuerpo/Motores/MotorObjeto.h"
#include "Cuerpo/Motores/MotorOrugas.h"
#include "Cuerpo/Motores/MotorPuntos.h"
#include "Cuerpo/Motores/MotorRuedas.h"
#include "Cuerpo/Motores/MotorTiburon.h"
#include "Cuerpo/Motores/MotorZodiac.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Registros.h"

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
