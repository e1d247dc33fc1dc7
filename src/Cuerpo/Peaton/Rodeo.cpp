#include "Cuerpo/Peaton/Rodeo.h"

#include "Mundo/Geometria/EsquinasObstaculos.h"
#include "Mundo/Geometria/RodeoObstaculos.h"

namespace {

constexpr int kMaxPasadas = 10;
constexpr float kHolguraCilindro = 1, kHolguraMinima = 0.1f;
constexpr Angulo kEntreMuestras = Grados(6), kMedioLado = Grados(22);

// A way along a circle, between the tangents from two points.
struct Arco {
  Punto2 En(Angulo andado, float distancia) const {
    return centro + VectorDe(directo ? inicio + andado : inicio - andado) * distancia;
  }
  Punto2 centro;
  float radio;
  bool directo;
  Angulo inicio, largo;
};

Arco ArcoEntre(Punto2 centro, float radio, Punto2 desde, Punto2 hasta, bool directo) {
  const auto apertura = [&](Punto2 p) {
    return mates::AnguloDe(radio, std::sqrt(std::max(Distancia2(centro, p) - Cuadrado(radio), 0.f)));
  };
  const Angulo a = geometria::Rumbo(desde - centro), b = geometria::Rumbo(hasta - centro);
  const Angulo entre = directo ? b - a : a - b, rectas = apertura(desde) + apertura(hasta);
  return {centro, radio, directo, directo ? a + apertura(desde) : a - apertura(desde),
          entre > rectas ? entre - rectas : 0};
}

// The next corner of a way round a cylinder: by the shorter side, unless the sector ends there or something
// else stands against it.
std::optional<Vector3> RodeaCilindro(const Sector& sector, Punto2 centro, float radio, Punto2 desde,
                                     Punto2 hasta, const Bicho& quien) {
  const auto libre = [&](Punto2 p) {
    const ObstaculoSector* otro = sector.GetObstaculoEnPunto(p);
    return sector.ContienePunto(p) && (!otro || otro->GetBicho() == &quien);
  };
  const bool directoEsCorto = ProductoCruz(desde - centro, hasta - centro) >= 0;
  for (const bool directo : {directoEsCorto, !directoEsCorto})
    for (const float holgura : {kHolguraCilindro, kHolguraMinima}) {
      const Arco arco = ArcoEntre(centro, radio + holgura, desde, hasta, directo);
      bool pasa = true;
      for (uint64_t andado = kEntreMuestras; pasa && andado < arco.largo; andado += kEntreMuestras)
        pasa = libre(arco.En(static_cast<Angulo>(andado), arco.radio));
      for (Angulo medio = std::min(arco.largo / 2, kMedioLado); pasa; medio /= 2) {
        const Punto2 esquina = arco.En(medio, arco.radio / static_cast<float>(mates::CosenoDe(medio)));
        if (libre(esquina)) return sector.EnSuelo(esquina);
        pasa = medio > kEntreMuestras / 2;
      }
    }
  return {};
}

}  // namespace

void MotorPeaton::Rodeo::Empieza(const Vector3& meta) {
  puntosRodeo = {{}, meta};
  vuelta = {};
}

void MotorPeaton::Rodeo::Replantea(const PosicionMundo& desde) {
  vuelta = {};
  EsquivaObstaculos(desde);
}

GiroEnPunto MotorPeaton::Rodeo::Curva() const {
  if (!Desviado()) return GiroEnPunto::Recto;
  return vuelta.sentidoRodeo ? GiroEnPunto::Derecha : GiroEnPunto::Izquierda;
}

void MotorPeaton::Rodeo::EsquivaObstaculos(const PosicionMundo& desde) {
  if (!EsquivaVarios(desde)) EsquivaUnoAUno(desde);
  m.puntoDestino = puntosRodeo.Primero();
}

// One by one, those that touch send a walker from the corner of each to that of the other.
bool MotorPeaton::Rodeo::EsquivaVarios(const PosicionMundo& desde) {
  const auto estorba = [&](const ObstaculoSector& o) { return o.GetVolumen() && o.GetBicho() != &Dueno(); };
  if (std::ranges::count_if(desde.sector->obstaculos, estorba) < 2) return false;
  const Punto2 meta = EnPlanta(puntosRodeo.meta);
  const auto rodeo = RodeoMasCorto(*desde.sector, EnPlanta(desde.punto), meta, Dueno());
  if (!rodeo) return false;
  vuelta = {.sentidoRodeo = rodeo->aLaDerecha};
  puntosRodeo.desvio.reset();
  if (rodeo->punto != meta) puntosRodeo.desvio = desde.sector->EnSuelo(rodeo->punto);
  return true;
}

// The way to one obstacle's corner may lead through another, so the search is repeated until it settles.
void MotorPeaton::Rodeo::EsquivaUnoAUno(const PosicionMundo& desde) {
  m.puntoDestino = puntosRodeo.meta;
  Vuelta nueva;
  bool cambia = true, sinSalida = false;
  for (int pasada = 0; pasada < kMaxPasadas && cambia && !sinSalida; ++pasada) {
    cambia = false;
    for (const ObstaculoSector& obstaculo : desde.sector->obstaculos) {
      if (!obstaculo.GetVolumen() || obstaculo.GetBicho() == &Dueno()) continue;
      const Hallazgo hallazgo = Sortea(obstaculo, desde, nueva);
      cambia = cambia || hallazgo == Hallazgo::Desvio;
      if ((sinSalida = hallazgo == Hallazgo::SinSalida)) break;
    }
  }
  vuelta = nueva;
  puntosRodeo.desvio = nueva.obstaculo && !sinSalida ? std::optional(m.puntoDestino) : std::nullopt;
}

// Moves the point that the motor aims at, if the obstacle stands in the way to it.
auto MotorPeaton::Rodeo::Sortea(const ObstaculoSector& obstaculo, const PosicionMundo& desde, Vuelta& nueva)
    -> Hallazgo {
  const FormaSimple& forma = *obstaculo.GetVolumen();
  const Colocacion donde = obstaculo.GetColocacion();
  const Punto2 origen = EnPlanta(desde.punto), camino = EnPlanta(m.puntoDestino) - origen;
  const CrucesForma cruces = SegmentoCruzaForma(origen, camino, forma, donde);
  const auto* poligono = dynamic_cast<const FormaPoligono*>(&forma);
  const bool sigue = poligono && vuelta.obstaculo == donde.posicion;
  if (cruces.cuantos == 1 && !sigue) return Hallazgo::SinSalida;
  if (cruces.cuantos != 2) return Hallazgo::Libre;

  std::optional<Vector3> punto;
  const size_t primero = cruces.t[0] <= cruces.t[1] ? 0 : 1;
  const int32_t entra = cruces.borde[primero], sale = cruces.borde[1 - primero];
  if (sigue) {
    const auto lados = static_cast<int32_t>(poligono->Vertices().size());
    const int32_t lado = (vuelta.esquinaRodeo + (vuelta.sentidoRodeo ? 1 : lados - 1)) % lados;
    if (lado == vuelta.esquinaFinalRodeo || lado < 0) return Hallazgo::Libre;
    nueva = {donde.posicion, vuelta.sentidoRodeo, lado, sale};
    punto = EsquinaDeObstaculoIndice(*desde.sector, *poligono, donde, static_cast<size_t>(lado),
                                     vuelta.sentidoRodeo);
  } else if (poligono) {
    const auto esquina = EsquinaDeObstaculo(*desde.sector, *poligono, donde, origen, camino,
                                            static_cast<size_t>(entra), static_cast<size_t>(sale));
    if (esquina) punto = esquina->punto;
    nueva = {donde.posicion, esquina && esquina->adelante, entra, sale};
  } else {
    punto = RodeaCilindro(*desde.sector, EnPlanta(donde.posicion), forma.RadioEnvolvente(), origen,
                          EnPlanta(m.puntoDestino), Dueno());
    nueva = {donde.posicion, nueva.sentidoRodeo};
  }
  if (!punto) return Hallazgo::SinSalida;
  const bool igual = *punto == m.puntoDestino;
  m.puntoDestino = *punto;
  return igual ? Hallazgo::Libre : Hallazgo::Desvio;
}

void MotorPeaton::Rodeo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(puntosRodeo.desvio, puntosRodeo.meta, vuelta.obstaculo, vuelta.sentidoRodeo);
  flujo.Campos(vuelta.esquinaRodeo, vuelta.esquinaFinalRodeo);
}
