// When the things of another scenario are seen in this one, as through the windows of a house.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
struct ProyeccionVista;

struct ZonaVistaAdicional {
  static constexpr size_t kCamaras = 4;

  static ZonaVistaAdicional Lee(const ElementoNotacion& e);

  bool SeVeDesde(Angulo giro) const;
  // A point of the other scenario.
  bool SeVe(const Vector3& p, const ProyeccionVista& proyeccion, int camara) const;

  std::optional<std::pair<Angulo, Angulo>> giros;  // from the first counter-clockwise to the second
  std::optional<std::pair<Punto2, Punto2>> separador;
  std::optional<std::pair<float, float>> alturas;
  // What belongs to the other scenario in the picture of each camera; decidePoligono: that alone counts.
  std::array<std::vector<Punto2>, kCamaras> poligonos;
  bool decidePoligono = false;
};
