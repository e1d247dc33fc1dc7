#include "Mundo/Suelo/RecorridoSegmento.h"

#include "Base/utils/Distancia.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/FormaSimple.h"

static constexpr float kAlPrincipio = 0.001f;

bool RecorridoSegmento::Inicia3D(const Vector3& a, const Vector3& b, Sector* sector) {
  *this = {};
  inicio = a;
  direccion = b - a;
  if (!sector) return false;
  actual = anterior = sector;
  detenido = false;
  if (direccion.x == 0 && direccion.y == 0) t = 1;
  // A line meets no convex sector twice; only a damaged ground could lead it in a circle.
  pasosRestantes = sector->escenario->Sectores().size();
  return true;
}

bool RecorridoSegmento::Inicia2D(Punto2 a, Punto2 b, Sector* sector) {
  return Inicia3D({a.x, a.y, 0}, {b.x, b.y, 0}, sector && sector->ContienePunto(a) ? sector : nullptr);
}

bool RecorridoSegmento::Avanza() {
  if (t >= 1 || detenido) return false;
  const Sector::Salida salida = actual->SalidaRayo(EnPlanta(inicio), EnPlanta(direccion));
  if (salida.borde) t = salida.t;
  if (t > 1) return false;
  borde = salida.borde;
  anterior = actual;
  detenido = !borde || !borde->vecino || pasosRestantes-- == 0;
  if (!detenido) actual = borde->vecino;
  return !detenido;
}

bool RecorridoSegmento::Avanza3D() {
  if (detenido) return false;
  if (Avanza()) return true;
  if (!detenido || !borde || borde->vecino || !actual->Es(Sector::kDoble)) return false;
  const Vector3 orilla = actual->EnSuelo(PuntoActual());
  Sector* debajo = actual->escenario->GetSectorBajoPunto({orilla.x, orilla.y, orilla.z - 1});
  if (!debajo) return false;
  actual = debajo;
  bajada = {debajo->EnSuelo(EnPlanta(orilla)), debajo};
  detenido = false;
  return true;
}

// 0.2 units, as a part of the segment.
float RecorridoSegmento::Pelo() const {
  const float largo = Longitud(EnPlanta(direccion));
  return largo > 0 ? 0.2f / largo : 0;
}

Punto2 RecorridoSegmento::PuntoSalida() const {
  return EnPlanta(En(actual->SalidaRayo(EnPlanta(inicio), EnPlanta(direccion)).t));
}

Vector3 RecorridoSegmento::PuntoPasado() const {
  const Vector3 p = En(t + Pelo());
  if (actual->ContienePunto(EnPlanta(p))) return p;
  const Sector::Salida salida = actual->SalidaRayo(EnPlanta(inicio), EnPlanta(direccion));
  return En(salida.borde ? (salida.t + t) / 2 : t);
}

Vector3 RecorridoSegmento::PuntoAntesDeCruce() const {
  if (t < kAlPrincipio) return inicio;
  const Sector& dejado = borde && borde->vecino ? *anterior : *actual;
  const Vector3 p = En(t - Pelo());
  if (dejado.ContienePunto(EnPlanta(p))) return p;
  return En((dejado.EntradaRayo(EnPlanta(inicio), EnPlanta(direccion)).t + t) / 2);
}

Vector3 RecorridoSegmento::PuntoAnterior() const {
  if (t < kAlPrincipio) return inicio;
  Punto2 p = PuntoActual();
  anterior->AcercaPuntoAlCentro(p);
  return anterior->EnSuelo(p);
}

Vector3 RecorridoSegmento::PuntoFinal(const Vector3& b) const {
  if (actual->ContienePunto(EnPlanta(b))) return b;
  Punto2 p = PuntoActual();
  actual->AcercaPuntoAlCentro(p);
  return actual->EnSuelo(p);
}

RecorridoSegmento::Choque RecorridoSegmento::ObstaculoEnTramo(ObstaculoSector propio) const {
  Choque primero;
  if (!actual->Es(Sector::kHayObstaculos)) return primero;
  const Punto2 a = EnPlanta(inicio), d = EnPlanta(direccion);
  const float hasta = actual->SalidaRayo(a, d).t;
  for (const ObstaculoSector& obstaculo : actual->obstaculos) {
    const FormaSimple* forma = obstaculo.GetVolumen();
    if (obstaculo == propio || !forma) continue;
    const CrucesForma cruces = SegmentoCruzaForma(a, d, *forma, obstaculo.GetColocacion());
    if (cruces.cuantos == 0) continue;
    const float c = cruces.cuantos == 2 ? std::min(cruces.t[0], cruces.t[1]) : cruces.t[0];
    if (c >= t && c <= hasta && c < primero.t) primero = {c, obstaculo};
  }
  return primero;
}
