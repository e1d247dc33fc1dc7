// What holds the cameras of a 3D scenario, as its mission data say.
#pragma once

#include <optional>
#include <vector>

#include "Cuerpo/Escena/CajaLimiteCamara.h"
#include "Cuerpo/Escena/LimiteCaja.h"

class ElementoNotacion;
struct ProyeccionVista;

struct ControladorLimites3D {
  // The scenario's entry; without CONTROLADOR_LIMITES_3D the defaults. False when that lacks something.
  bool Lee(const ElementoNotacion& escenario);

  // How a view sees it. The box around the whole ground serves where the scenario gives none.
  EncierroCamara EnVista(const ProyeccionVista& vista, const CajaLimiteCamara& suelo,
                         const std::optional<Vector3>& giro) const;

  // The point of the world that a view turns around when it has this one in its middle; none: the ground
  // there.
  std::optional<Vector3> Pivote(const ProyeccionVista& vista, Punto2 centro,
                                const std::optional<Vector3>& giro) const;

  std::optional<CajaLimiteCamara> caja, cajaZoomMaximo;
  EncierroCamara::Clase clase = EncierroCamara::Clase::TiendeAGiro;
  bool estandar = false;  // the mission asks for the box around the ground
  float parametro = 0;    // as EncierroCamara has it
  std::vector<Vector3> polilinea;
};
