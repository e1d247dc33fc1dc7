#include "Jugador/Visores/ControlCamara.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Medios/EngineGrafico/NivelesZoom.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/Escenario.h"

void ControlCamara::PonVista(VistaFondo* v, const EscenarioGrafico* e) {
  vista = v;
  escenario = e;
  if (vista) vista->PonTamano(tamano.x, tamano.y);
  CalculaLimites();
}

void ControlCamara::PonTamano(PuntoEntero2 pixels) {
  tamano = pixels;
  PonVista(vista, escenario);
}

void ControlCamara::CalculaLimites() {
  sinLimite = LimiteCamara(tamano);
  limite = sinLimite;
  if (!vista || !escenario) return;
  if (escenario->Es3D()) {
    if (const Escenario* const e = mundo->GetEscenario(escenario->indice))
      limite = LimiteCaja(tamano, escenario->limites3D.EnVista(
                                      vista->GetProyeccion(),
                                      CajaLimiteCamara::De(e->limites, e->alturaMinima, e->alturaMaxima),
                                      escenario->posGiro));
  } else if (LimiteContorno contorno(tamano, escenario->ContornoDeVista(vista->GetCamara()));
             !contorno.Vacio()) {
    limite = std::move(contorno);
  } else if (const Rect imagen = vista->GetRectImagen(); imagen.ancho > 0 && imagen.alto > 0) {
    limite = LimiteImagen(tamano, {imagen.ancho, imagen.alto});
  }
}

const LimiteCamara& ControlCamara::Limite(bool alMostrar) const {
  const bool suelto =
      libre || !conLimites || (alMostrar && esDrama && std::holds_alternative<LimiteCaja>(limite));
  return suelto ? sinLimite
                : std::visit([](const LimiteCamara& l) -> const LimiteCamara& { return l; }, limite);
}

Punto2 ControlCamara::Centro() const {
  return encuadre.esquina +
         Punto2{static_cast<float>(tamano.x), static_cast<float>(tamano.y)} * (0.5f / encuadre.zoom);
}

Punto2 ControlCamara::Desplaza(Punto2 d) {
  Aplica(Limite().Desplaza(encuadre, d));
  return d;
}

void ControlCamara::PonZoom(Punto2 centro, float zoom) {
  Aplica(Limite().PonZoom(encuadre, centro, libre ? zoom : std::clamp(zoom, kZoomInfimo, kZoomMayor)));
}

bool ControlCamara::AdmiteZoom(float zoom) const { return Limite().AdmiteZoom(Centro(), zoom); }

void ControlCamara::CentraEn(Punto2 p, float zoom) {
  Aplica(Limite(true).Centra(encuadre, p, std::clamp(zoom, kZoomInfimo, kZoomMayor)));
}

void ControlCamara::Gira(AngulosCamara angulos, const Vector3& alrededor, float zoom) {
  if (!vista) return;
  const auto* caja = dynamic_cast<const LimiteCaja*>(&Limite(true));
  if (!enGiro) enGiro = caja && caja->EstaEnGiro(encuadre);
  vista->PonAngulos(angulos.giro, angulos.inclinacion);
  CalculaLimites();
  const Punto2 centro = vista->GetProyeccion().Proyecta(alrededor);
  caja = dynamic_cast<const LimiteCaja*>(&Limite(true));
  Aplica(caja ? caja->CentraTrasGirar(centro, zoom, *enGiro) : sinLimite.Centra(encuadre, centro, zoom));
}

// The camera remembers where between the pixels it would be.
void ControlCamara::Aplica(const Encuadre& e) {
  if (!vista) return;
  encuadre = e;
  Punto2 esquina = e.esquina;
  if (e.zoom == 1 && pixelesEnteros)
    esquina = {static_cast<float>(mates::AEntero(esquina.x)), static_cast<float>(mates::AEntero(esquina.y))};
  vista->PonPosicion(esquina, e.zoom);
}
