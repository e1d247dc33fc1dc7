// Moves a viewer's view over the picture of its scenario, within the limits that the scenario sets.
#pragma once

#include <optional>
#include <variant>

#include "Cuerpo/Escena/LimiteCaja.h"
#include "Cuerpo/Escena/LimiteContorno.h"
#include "Cuerpo/Escena/LimiteImagen.h"
#include "Jugador/Visores/AnimacionesCamara.h"

class AreaDibujo;
class EscenarioGrafico;
class VistaFondo;

class ControlCamara {
 public:
  // Null shows nothing. Both stay the caller's.
  void PonVista(VistaFondo* v, const EscenarioGrafico* e);
  void PonTamano(PuntoEntero2 pixels);
  void CalculaLimites();  // after the view's camera or its angles changed

  const Encuadre& GetEncuadre() const { return encuadre; }
  Punto2 Centro() const;

  // Moves the view by d. The answer is the direction to go on in, which is another one after a slanted limit.
  Punto2 Desplaza(Punto2 d);
  void PonZoom(Punto2 centro, float zoom);
  bool AdmiteZoom(float zoom) const;  // whether the present place can be seen at this zoom
  void CentraEn(Punto2 p, float zoom);
  void PonEncuadre(const Encuadre& e) { Aplica(e); }  // whatever the limits say

  // Turns the view of a 3D scenario around a point of the world.
  void Gira(AngulosCamara angulos, const Vector3& alrededor, float zoom);
  void OlvidaGiro() { enGiro.reset(); }  // the player looks at something else now

  void DibujaDepuracion(const AreaDibujo& area) const;  // draws the limits and the middle over the view

  bool conLimites = true;
  bool pixelesEnteros = true;  // at life size the picture moves by whole pixels
  bool libre = false;          // no limits: any zoom, anywhere
  bool esDrama = false;        // the dramatic viewer's camera looks at what it is shown, wherever that is

 private:
  const LimiteCamara& Limite(bool alMostrar = false) const;
  void Aplica(const Encuadre& e);

  VistaFondo* vista = nullptr;
  const EscenarioGrafico* escenario = nullptr;
  PuntoEntero2 tamano;
  Encuadre encuadre;
  LimiteCamara sinLimite{{}};
  std::variant<LimiteCamara, LimiteImagen, LimiteContorno, LimiteCaja> limite{sinLimite};
  std::optional<bool> enGiro;  // the view turned around the scenario's turning point last time
};
