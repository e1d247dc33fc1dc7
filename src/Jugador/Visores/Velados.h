// Whom a duel hides from this player. Nothing of it reaches the world.
#pragma once

class Bicho;

// Side 1 sees the people of the other side only while one of its own does, or once they have fallen. A
// disguise that passes is seen, and when the duel is decided, everybody.
bool EstaVelado(const Bicho& bicho);

void VelaGraficos();  // before a frame is drawn
