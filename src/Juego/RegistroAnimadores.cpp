/*
 * Lists the names of the animators for people, animals, vehicles and fixed weapons.
 */
#include "Juego/Animador.h"
#include "Juego/Registros.h"

// The rows hold names only, which is why no header of a particular animator is needed here. The 12
// goes with the number of rows.
constexpr TablaRegistro<Animador, 12> filasAnimadores = std::to_array<FilaRegistro<Animador>>({
    {"AnimadorSimple"},
    {"AnimadorHumano"},
    {"AnimadorVehiculo"},
    {"AnimadorVehiculoWillis"},
    {"AnimadorVehiculoCamion"},
    {"AnimadorVehiculoTanque"},
    {"AnimadorVehiculoAscensor"},
    {"AnimadorArmaEstatica"},
    {"AnimadorArmaEstaticaCanion"},
    {"AnimadorAnimal"},
    {"AnimadorAnimalElefante"},
    {"AnimadorAnimalCaballo"},
});
