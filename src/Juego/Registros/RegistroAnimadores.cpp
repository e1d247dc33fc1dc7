/*
 * Ties the name of each animator to its class. Four headers provide the classes for the twelve
 * rows.
 */
#include "Juego/Animadores/AnimadorAnimal.h"
#include "Juego/Animadores/AnimadorHumano.h"
#include "Juego/Animadores/AnimadorSimple.h"
#include "Juego/Animadores/AnimadorVehiculo.h"
#include "Juego/Registros/Registros.h"

// Every row has a class, spelled like its text. The variants for particular vehicles, fixed
// weapons and animals have rows of their own beside the general one, so AnimadorAnimalCaballo is
// told apart from AnimadorAnimal by name alone.
constexpr TablaRegistro<Animador, 12> filasAnimadores = std::to_array<FilaRegistro<Animador>>({
    {"AnimadorSimple", clase<AnimadorSimple>},
    {"AnimadorHumano", clase<AnimadorHumano>},
    {"AnimadorVehiculo", clase<AnimadorVehiculo>},
    {"AnimadorVehiculoWillis", clase<AnimadorVehiculoWillis>},
    {"AnimadorVehiculoCamion", clase<AnimadorVehiculoCamion>},
    {"AnimadorVehiculoTanque", clase<AnimadorVehiculoTanque>},
    {"AnimadorVehiculoAscensor", clase<AnimadorVehiculoAscensor>},
    {"AnimadorArmaEstatica", clase<AnimadorArmaEstatica>},
    {"AnimadorArmaEstaticaCanion", clase<AnimadorArmaEstaticaCanion>},
    {"AnimadorAnimal", clase<AnimadorAnimal>},
    {"AnimadorAnimalElefante", clase<AnimadorAnimalElefante>},
    {"AnimadorAnimalCaballo", clase<AnimadorAnimalCaballo>},
});
