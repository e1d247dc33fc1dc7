// The models with parts that move by themselves, by the names in their files. Saved games hold these names,
// too, so a row keeps its name and place for good.
#include "Cuerpo/Animadores/ModeloPorNodos.h"
#include "Cuerpo/Animadores/ModeloSoldado.h"
#include "Mundo/Bicho/Registros.h"

constexpr TablaRegistro<ModeloArticulado, 22> filasModelos = std::to_array<FilaRegistro<ModeloArticulado>>({
    {"SOLDADO", clase<ModeloSoldado>},
    {"WILLIS", clase<ModeloDe<ClaseModelo::Willis>>},
    {"L3000", clase<ModeloDe<ClaseModelo::L3000>>},
    {"CAMION_JAPO", clase<ModeloDe<ClaseModelo::CamionJapo>>},
    {"PANZER3", clase<ModeloDe<ClaseModelo::Panzer3>>},
    {"TIGER", clase<ModeloDe<ClaseModelo::Tiger>>},
    {"TANKE97", clase<ModeloDe<ClaseModelo::Tanke97>>},
    {"PATRULLERA", clase<ModeloDe<ClaseModelo::Patrullera>>},
    {"BARCAZA", clase<ModeloDe<ClaseModelo::Barcaza>>},
    {"T18", clase<ModeloDe<ClaseModelo::T18>>},
    {"TIBURON", clase<ModeloDe<ClaseModelo::Tiburon>>},
    {"MORSA", clase<ModeloDe<ClaseModelo::Morsa>>},
    {"COCODRILO", clase<ModeloDe<ClaseModelo::Cocodrilo>>},
    {"ELEFANTE", clase<ModeloDe<ClaseModelo::Elefante>>},
    {"CABALLO", clase<ModeloDe<ClaseModelo::Caballo>>},
    {"SDK", clase<ModeloDe<ClaseModelo::Sdk>>},
    {"FOCO", clase<ModeloDe<ClaseModelo::Foco>>},
    {"LANCHA_MOTORA", clase<ModeloDe<ClaseModelo::LanchaMotora>>},
    {"ZODIAK", clase<ModeloDe<ClaseModelo::Zodiak>>},
    {"ANFIBIO", clase<ModeloDe<ClaseModelo::Anfibio>>},
    {"ASCENSOR", clase<ModeloDe<ClaseModelo::Ascensor>>},
    {"AVION_CAZA", clase<ModeloDe<ClaseModelo::AvionCaza>>},
});
