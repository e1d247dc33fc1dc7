// Zones that a mission lays over its ground, beside those that the ground files bring.
#pragma once

class ElementoNotacion;

// Once the scenarios are there and before their pictures, which look zones up. False, and reported, when one
// doesn't read.
bool LeeZonasFlotantes(const ElementoNotacion& lista);
