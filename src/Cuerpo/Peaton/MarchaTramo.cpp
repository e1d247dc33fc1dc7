// The last step of a leg of a route: over its edge, into the next sector.
#include <algorithm>

#include "Cuerpo/Peaton/Marcha.h"
#include "Mundo/Mundo.h"
#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/VolumenEspecial.h"

bool MotorPeaton::Marcha::TramoValido() const { return tramoRuta && tramoRuta->vecino; }

// The free stretches of an edge are numbered anew whenever an obstacle by it moves, and the walker may be one
// itself. So the stretch is taken by where it lies, and once.
void MotorPeaton::Marcha::EligeCruce(bool todoElBorde) {
  inicioCruce = *tramoRuta->inicio;
  largoCruce = tramoRuta->direccion;
  if (todoElBorde || tramoRuta->tramos.empty()) return;
  const Punto2 meta = EnPlanta(m.puntoDestino);
  const TramoBorde& libre = *std::ranges::min_element(tramoRuta->tramos, {}, [meta](const TramoBorde& t) {
    return Distancia2(meta, geometria::ProyectaPuntoEnSegmento(meta, t.inicio.punto, t.fin.punto));
  });
  inicioCruce = libre.inicio.punto;
  largoCruce = libre.fin.punto - inicioCruce;
}

// For a walker who is at the crossing already, how far along it.
std::optional<float> MotorPeaton::Marcha::FueraDeTramo() const {
  const float t = ParametroProyeccion(m.Aqui(), inicioCruce, largoCruce);
  if (Distancia2(m.Aqui(), inicioCruce + largoCruce * std::clamp(t, 0.f, 1.f)) >= Cuadrado(kLlegada))
    return {};
  return t;
}

// True when that has ended the move, well or not.
bool MotorPeaton::Marcha::CruzaSiEstaEnElBorde() {
  const std::optional<float> t = FueraDeTramo();
  if (!t) return false;
  Punto2 punto = inicioCruce + largoCruce * (*t >= 1 ? 0.98f : *t <= 0 ? 0.02f : *t);
  tramoRuta->vecino->AcercaPuntoAlCentro(punto);
  m.ProponEnSuelo(punto, *tramoRuta->vecino);
  m.propuesta.velocidad = m.velocidad;  // the hop isn't a step: the next leg goes on at the pace of this one
  if (m.PropuestaValida())
    Cruza();
  else
    m.FallaMovimiento();
  return true;
}

void MotorPeaton::Marcha::Cruza() {
  if (bordeAlcanzado) AjustaPasoABorde();
  m.AplicaPropuesta();
  m.TerminaEnReposo();
}

// The step ends in the next sector, and short of whatever stands there.
void MotorPeaton::Marcha::AjustaPasoABorde() {
  Sector& siguiente = *tramoRuta->vecino;
  const Punto2 destino = EnPlanta(m.puntoDestino), paso = m.propuesta.velocidad;
  if (m.propuesta.lugar.sector != &siguiente)
    m.ProponEnSuelo(destino + paso * (std::max(siguiente.SalidaRayo(destino, paso).t, 0.f) / 2), siguiente);

  const Punto2 resto = EnPlanta(m.propuesta.lugar.punto) - destino;
  if (const float libre = FraccionLibre(resto); libre < 1) {
    Punto2 punto = destino + resto * (libre / 2);
    // Whoever has crossed far from the point that he was heading for doesn't leap there.
    if (!siguiente.ContienePunto(punto) ||
        Distancia2(punto, m.Aqui()) > Cuadrado(m.factorVelocidad + kLlegada))
      return;
    m.ProponEnSuelo(punto, siguiente);
    m.propuesta.velocidad = punto - m.Aqui();
  }
}

// How much of the way from puntoDestino is clear of bodies.
float MotorPeaton::Marcha::FraccionLibre(Punto2 direccion) const {
  if (!Dueno().forma) return 1;
  float libre = 1;
  const float pies = m.propuesta.lugar.punto.z, cabeza = pies + Dueno().forma->altura;
  const auto recorta = [&](const FormaSimple* forma, const Sector* sector, const Colocacion& donde) {
    if (!forma || !sector || sector->escenario != Suelo().escenario) return;
    if (donde.posicion.z + forma->altura < pies || donde.posicion.z > cabeza) return;
    const CrucesForma cruces = SegmentoCruzaForma(EnPlanta(m.puntoDestino), direccion, *forma, donde);
    if (cruces.cuantos == 1 || cruces.cuantos == 2) libre = std::min(libre, cruces.t[0]);
    if (cruces.cuantos == 2) libre = std::min(libre, cruces.t[1]);
  };
  for (const Bicho* otro : mundo->Bichos())
    if (otro != &Dueno())
      recorta(otro->forma.get(), otro->GetSector(), {otro->GetPosicion(), otro->GetAngulo()});
  for (const ObstaculoSector& obstaculo : tramoRuta->vecino->obstaculos)
    if (obstaculo.EsObjeto())
      recorta(obstaculo.GetVolumen(), obstaculo.GetSector(), obstaculo.GetColocacion());
  return std::max(libre, 0.f);
}
