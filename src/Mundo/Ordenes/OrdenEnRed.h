// An order on its way between the machines of a network game.
#pragma once

class Bicho;
class FlujoMemoria;
struct Orden;

// Writes or reads one order with the name of whoever is to carry it out. What comes in is another player's
// word. False when nobody can carry it out, since the actor or a place that it names isn't here: the next
// order of the message stands behind it all the same. The stream fails where the message ends too soon or
// holds something else.
bool SerializaEnRed(FlujoMemoria& flujo, Bicho*& actor, Orden& orden);
