#include "Mundo/Geometria/Aproximacion.h"

#include <cmath>

#include "Base/utils/Distancia.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Geometria/DatosFachada.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"

// The point of the segment nearest to p that leaves a body's width to both ends.
static Punto2 LejosDeLasPuntas(Punto2 p, Punto2 a, Punto2 b) {
  constexpr float kMargen = 12;
  const float largo = Distancia(a, b);
  if (largo <= 2 * kMargen) return (a + b) * 0.5f;
  return a +
         (b - a) * std::clamp(geometria::MasCercanoDeRecta(a, b, p).t, kMargen / largo, 1 - kMargen / largo);
}

Cuna::Cuna(Punto2 o, Angulo frente) : origen(o) {
  constexpr Angulo kHombro = mates::DeGrados(60), kApertura = mates::DeGrados(20);
  constexpr float kBrazo = 20;
  lados = {
      {{geometria::PuntoADistancia(o, kBrazo, frente + kHombro), geometria::Direccion(frente + kApertura)},
       {geometria::PuntoADistancia(o, kBrazo, frente - kHombro), geometria::Direccion(frente - kApertura)}}};
}

bool Cuna::PuntoEnCuna(Punto2 p) const {
  const auto& [izquierdo, derecho] = lados;
  return ProductoCruz(izquierdo.direccion, p - izquierdo.hombro) <= 0 &&
         ProductoCruz(derecho.direccion, p - derecho.hombro) >= 0 &&
         ProductoCruz(izquierdo.hombro - origen, p - origen) <= 0 &&
         ProductoCruz(derecho.hombro - origen, p - origen) >= 0;
}

bool Cuna::SegmentoEnCuna(Punto2 a, Punto2 b, float alcance) const {
  bool cruza = false;
  for (const Lado& lado : lados)
    for (const auto& corte : {geometria::CortaSegmentos(a, b, origen, lado.hombro),
                              geometria::CortaRayo(a, b, lado.hombro, lado.direccion)}) {
      if (corte && LongitudCuadrada(corte->punto - origen) <= alcance * alcance) return true;
      cruza |= corte.has_value();
    }
  if (!cruza)
    return (PuntoEnCuna(a) || PuntoEnCuna(b)) &&
           geometria::MasCercanoDeSegmento(a, b, origen).distancia < alcance;
  const auto cerca = [&](Punto2 p) {
    return PuntoEnCuna(p) && LongitudCuadrada(p - origen) < alcance * alcance;
  };
  return cerca(a) || cerca(b);
}

bool Cuna::VallaEnCuna(const Bicho& valla, float alcance) const {
  const DatosValla* datos = valla.Datos<DatosValla>();
  return datos && SegmentoEnCuna(EnPlanta(datos->posIni), EnPlanta(datos->posFin), alcance);
}

bool Cuna::FachadaEnCuna(const DatosFachada& fachada, float alcance) const {
  return SegmentoEnCuna(EnPlanta(fachada.Puntos()[0]), EnPlanta(fachada.Puntos()[1]), alcance);
}

bool AlturaCercana(const Vector3& p, const Bicho& bicho) {
  return std::abs(p.z - bicho.GetPosicion().z) <= 10;
}

PosicionMundo PuntoDeApoyo(const PosicionMundo& desde, Punto2 direccion, float distancia) {
  if (!desde.sector) return {};
  const Escenario& escenario = *desde.sector->escenario;
  const Punto2 p = EnPlanta(desde.punto), q = p + mates::Unitario(direccion) * distancia;
  Sector* sector = escenario.GetSectorDestino3D(p, {q.x, q.y, desde.punto.z}, desde.sector);
  return sector ? escenario.PrimerSectorTransitableEnRayo(q, direccion, *sector) : PosicionMundo();
}

std::optional<RegistroAproximacionValla> AproximacionAValla(Punto2 p, const Bicho& valla, float distancia) {
  const DatosValla* datos = valla.Datos<DatosValla>();
  if (!datos || !valla.GetSector()) return std::nullopt;
  const Punto2 a = EnPlanta(datos->posIni), b = EnPlanta(datos->posFin), pie = LejosDeLasPuntas(p, a, b);
  PosicionMundo paso{{pie.x, pie.y, std::max(datos->posIni.z, datos->posFin.z) + 3}};
  paso.sector = valla.GetSector()->escenario->GetSectorDestino3D(EnPlanta(valla.GetPosicion()), paso.punto,
                                                                 valla.GetSector());
  const Punto2 derecha{b.y - a.y, a.x - b.x};
  RegistroAproximacionValla registro;
  if (datos->haciaDerecha) registro.derecha = PuntoDeApoyo(paso, derecha, distancia);
  if (datos->haciaIzquierda) registro.izquierda = PuntoDeApoyo(paso, derecha * -1, distancia);
  return registro;
}

RegistroAproximacionFachada AproximacionAFachada(const Vector3& p, const DatosFachada& fachada,
                                                 float distancia) {
  RegistroAproximacionFachada registro;
  if (!(fachada.opciones & DatosFachada::kBaseInaccesible)) {
    const Punto2 a = EnPlanta(fachada.Puntos()[0]), b = EnPlanta(fachada.Puntos()[1]);
    const float t = geometria::MasCercanoDeSegmento(a, b, LejosDeLasPuntas(EnPlanta(p), a, b)).t;
    registro.base = fachada.SueloBajo(
        fachada.EvitaTramosBloqueados(fachada.Puntos()[0] + fachada.VectorBase() * t, true), 1);
  }
  for (int arista = 0; arista < std::ssize(fachada.Puntos()); ++arista) {
    const ElementoFachada* elemento = fachada.ElementoEnArista(arista);
    const auto lados = elemento && elemento->valla
                           ? AproximacionAValla(EnPlanta(p), *elemento->valla, distancia)
                           : std::nullopt;
    if (!lados) continue;
    const DatosValla& datos = *elemento->valla->Datos<DatosValla>();
    const bool porLaDerecha = ProductoCruz(EnPlanta(datos.posFin - datos.posIni), fachada.Frente()) >= 0;
    const PosicionMundo& detras = porLaDerecha ? lados->derecha : lados->izquierda;
    if (detras.sector && (!registro.valla.sector ||
                          LongitudCuadrada(detras.punto - p) < LongitudCuadrada(registro.valla.punto - p)))
      registro.valla = detras;
  }
  return registro;
}
