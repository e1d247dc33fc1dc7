// What follows from how the sectors of a new scenario lie to each other: twin edges, steps, and where one can
// climb.
#pragma once

class Escenario;

void EnlazaSectores(Escenario& escenario);
