// Places that scenery finds on the ground, and how it reads and saves them.
#pragma once

#include <string_view>
#include <vector>

#include "Base/utils/Distancia.h"
#include "Mundo/Bicho/Bicho.h"

class Escenario;
enum class Movilidad : int32_t;
struct PasoRecto;

namespace lugares {

constexpr Punto2 AIzquierda(Punto2 v) { return {-v.y, v.x}; }
constexpr Vector3 AAltura(Punto2 p, float z) { return {p.x, p.y, z}; }

// The point with the sector that it stands on, or else the one that it lies in. None without a scenario.
PosicionMundo En(const Escenario* escenario, const Vector3& punto);
// The place that the keys ESC and XYZ give, found as by the function above.
PosicionMundo Lee(const ElementoNotacion& pos);

// The point with the sector that is reached on the way there from a place; that may be none.
PosicionMundo Desde(const PosicionMundo& desde, const Vector3& punto);
PosicionMundo EnSuelo(Sector& sector, Punto2 punto);
PosicionMundo Dentro(Sector& sector, Punto2 punto);  // on its floor, a hair towards its middle
// The ground at the end of a straight way, which may slope; at the height of its start where there is none.
Vector3 SueloTras(const PosicionMundo& desde, Punto2 hasta);
PasoRecto PasoPorElSuelo(const PosicionMundo& desde, Punto2 hasta, Movilidad clase, Bicho* propio = nullptr);
// Where a straight walk of that length ends, or is stopped.
PosicionMundo Andando(const PosicionMundo& desde, float distancia, Angulo rumbo);

// The place that data give somebody: whoever walks stands on the floor below it, others where it says.
PosicionMundo DondePisa(const Bicho& bicho, const PosicionMundo& lugar);

// Moves what lies on a sector that is about to close into that other one, so that it stays within reach.
void Despeja(const Sector& sector, Sector* salida);

void Serializa(FlujoMemoria& flujo, std::vector<Sector*>& sectores);
void Serializa(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos);

}  // namespace lugares

// The frame of a door or a window.
struct MarcoAbertura {
  // None unless it has all three keys.
  static std::optional<MarcoAbertura> Lee(const ElementoNotacion* marco);
  Vector3 p1, p2;  // its lower corners
  float altura;
};

// A new entity of the world that is a part of another, and is named after it. It is still to be started.
Bicho& CreaAccesorio(std::string_view prefijo, const Bicho& de, std::string_view idAyuda,
                     const PosicionMundo& lugar, Angulo angulo);

// Shows or hides a part of the background where the entity is; an unknown name changes nothing.
void PonCambioMapa(const Bicho& donde, std::string_view nombre, bool si);
