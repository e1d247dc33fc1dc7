// The last step of a leg of a route: over its edge, into the next sector.
#include "Juego/FormaSimple.h"
#include "Juego/Geometria/VolumenEspecial.h"
#include "Juego/Mundo.h"
#include "Juego/Peaton/Marcha.h"

// An obstacle that comes or goes on the way changes the edge's stretches.
bool MotorPeaton::Marcha::TramoValido() const {
  return tramoRuta && tramoRuta->vecino && indiceRuta >= -1 && indiceRuta < std::ssize(tramoRuta->tramos);
}

// Where it may be crossed: a start, and the way from there to the end.
std::pair<Punto2, Punto2> MotorPeaton::Marcha::Cruce() const {
  if (indiceRuta == -1) return {*tramoRuta->inicio, tramoRuta->direccion};
  const TramoBorde& libre = tramoRuta->tramos[static_cast<size_t>(indiceRuta)];
  return {libre.inicio.punto, libre.fin.punto - libre.inicio.punto};
}

// For a walker who is at the crossing already, how far along it.
std::optional<float> MotorPeaton::Marcha::FueraDeTramo() const {
  const auto [inicio, largo] = Cruce();
  const float t = ParametroProyeccion(m.Aqui(), inicio, largo);
  if (Distancia2(m.Aqui(), inicio + largo * std::clamp(t, 0.f, 1.f)) >= Cuadrado(kLlegada)) return {};
  return t;
}

// True when that has ended the move, well or not.
bool MotorPeaton::Marcha::CruzaSiEstaEnElBorde() {
  const std::optional<float> t = FueraDeTramo();
  if (!t) return false;
  const auto [inicio, largo] = Cruce();
  Punto2 punto = inicio + largo * (*t >= 1 ? 0.98f : *t <= 0 ? 0.02f : *t);
  tramoRuta->vecino->AcercaPuntoAlCentro(punto);
  m.ProponEnSuelo(punto, *tramoRuta->vecino);
  m.propuesta.velocidad = m.velocidad;  // the hop isn't a step: the next leg goes on at the pace of this one
  m.PropuestaValida() ? Cruza() : m.FallaMovimiento();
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
    // Who has crossed far from the point that it was heading for doesn't leap there.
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
