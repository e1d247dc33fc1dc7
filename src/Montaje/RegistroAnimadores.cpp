// The animators, by the names in mission files. Saved games hold these names, too, so a row keeps its name
// and place for good.
#include "Cuerpo/Animadores/AnimadorAnimal.h"
#include "Cuerpo/Animadores/AnimadorHumano.h"
#include "Cuerpo/Animadores/AnimadorSimple.h"
#include "Cuerpo/Animadores/AnimadorVehiculo.h"
#include "Mundo/Bicho/Registros.h"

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
