// Turns the active viewer to a character, from a side where nothing hides him.
#pragma once

class Bicho;
class VentanaVisor;

int IndiceEscenarioRedirigido(int escenario);  // the one that is shown for it

// A viewer that has him in sight travels there; any other jumps.
void CentraVisorEnBicho(VentanaVisor& visor, const Bicho& bicho);
