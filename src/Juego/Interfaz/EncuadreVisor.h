// Turns the active viewer to a character, from a side where nothing hides him.
#pragma once

class Bicho;
class VentanaVisor;

// A viewer that has him in sight travels there; any other jumps.
void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho);
