/*
 * Lists the names of the jointed models, of soldiers, vehicles and animals.
 */
#include "Juego/Animadores/ModeloSoldado.h"
#include "Juego/Registros.h"

// Only "SOLDADO" has a class of its own here, ModeloSoldado; the other rows are names alone. A new
// row raises the 22.
constexpr TablaRegistro<ModeloArticulado, 22> filasModelos = std::to_array<FilaRegistro<ModeloArticulado>>({
    {"SOLDADO", clase<ModeloSoldado>},
    {"WILLIS"},
    {"L3000"},
    {"CAMION_JAPO"},
    {"PANZER3"},
    {"TIGER"},
    {"TANKE97"},
    {"PATRULLERA"},
    {"BARCAZA"},
    {"T18"},
    {"TIBURON"},
    {"MORSA"},
    {"COCODRILO"},
    {"ELEFANTE"},
    {"CABALLO"},
    {"SDK"},
    {"FOCO"},
    {"LANCHA_MOTORA"},
    {"ZODIAK"},
    {"ANFIBIO"},
    {"ASCENSOR"},
    {"AVION_CAZA"},
});
