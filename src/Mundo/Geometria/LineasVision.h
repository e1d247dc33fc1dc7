// Whether one place is seen from another: over the ground, and past the bodies that block the sight.
#pragma once

#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class ReferenciaPosicionBicho;
struct Transfer;

// The window at which an entity stands. From the window's far side it sees, hears and is seen. Null when it
// uses no window.
const Transfer* VentanaDe(const Bicho& bicho);

// The point from which an entity sees, and at which it is seen: so high above its feet, or with 0 at the top
// of its body. For somebody inside a vehicle, the point of his dummy or of the vehicle.
PosicionMundo PuntoVisionBichoConSector(const Bicho& bicho, float altura = 0);
inline Vector3 PuntoVisionBicho(const Bicho& bicho, float altura = 0) {
  return PuntoVisionBichoConSector(bicho, altura).punto;
}

// The two entities, and what they ride in, are not in the way. False from a place without a sector.
bool LineaDeVisionLibre(const PosicionMundo& desde, const Vector3& hasta, const Bicho* uno = nullptr,
                        const Bicho* otro = nullptr);
bool LineaDeVisionEntreBichos(const Bicho& a, const Bicho& b);
// Either of the two may be at a window.
bool LineaDeVisionAReferencia(const Bicho& quien, const ReferenciaPosicionBicho& objetivo);
