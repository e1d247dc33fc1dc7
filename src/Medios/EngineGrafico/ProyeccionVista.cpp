#include "Medios/EngineGrafico/ProyeccionVista.h"

#include "Base/utils/Matematica.h"

namespace {

// With pi in single precision, a quarter turn has a cosine that is not quite 0: others divide by it.
constexpr double kRadianesPorUnidad = static_cast<double>(3.14159274f) / 2147483648.0;

double Radianes(Angulo a) { return static_cast<int32_t>(a) * kRadianesPorUnidad; }

}  // namespace

ProyeccionVista::ProyeccionVista(Angulo giro, Angulo inclinacion, Vector3 o) : origen(o) {
  const float cg = static_cast<float>(mates::Coseno(Radianes(giro)));
  const float sg = static_cast<float>(mates::Seno(Radianes(giro)));
  const float ci = static_cast<float>(mates::Coseno(Radianes(inclinacion)));
  const float si = static_cast<float>(mates::Seno(Radianes(inclinacion)));
  c = {cg, sg, 0, ci * sg, -ci * cg, -si, si * sg, -si * cg, -ci};
}

PuntoEntero2 ProyeccionVista::ProyectaEntero(const Vector3& p) const {
  const Punto2 s = Proyecta(p);
  return {mates::Suelo(s.x), mates::Suelo(s.y)};
}

Vector3 ProyeccionVista::DesproyectaAltura(Punto2 pantalla, float z) const {
  const float dx = pantalla.x - origen.x, dy = pantalla.y - origen.y;
  const float t = c[5] != 0 ? (dy * c[8] - z) / c[5] : 0;
  return {t * c[3] + dy * c[6] + dx * c[0], t * c[4] + dy * c[7] + dx * c[1], z};
}
