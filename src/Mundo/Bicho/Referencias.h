// How saved games refer to what lives in the world: entities by their tokens, the ground by its indexes.
#pragma once

#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class Ente;
class FlujoMemoria;
struct BordeSector;

// A token that nobody bears any more reads as null, and so does an index that names nothing.
void SerializaRef(FlujoMemoria& flujo, Bicho*& bicho);
void SerializaRef(FlujoMemoria& flujo, Ref<Bicho>& bicho);
void SerializaRefs(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos);
void SerializaRef(FlujoMemoria& flujo, Ente*& ente);
void SerializaRef(FlujoMemoria& flujo, Ref<Ente>& ente);
void SerializaRef(FlujoMemoria& flujo, Sector*& sector);
void SerializaRef(FlujoMemoria& flujo, BordeSector*& borde);
void Serializa(FlujoMemoria& flujo, PosicionMundo& posicion);
