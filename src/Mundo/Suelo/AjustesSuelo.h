// What a mission sets in the ground of a scenario, beside the sector file.
#pragma once

class ElementoNotacion;
class Escenario;

// From its entry among the ESCENARIOS: how its water flows, and along which lines movers slide.
void LeeAjustesSuelo(const ElementoNotacion& entrada, Escenario& escenario);
