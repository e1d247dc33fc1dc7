#include "Medios/EngineGrafico/ContornoVista.h"

#include <algorithm>

#include "Base/utils/Poligono.h"

namespace {

using Clase = ContornoVista::Clase;

Vector3 A(Punto2 p, float z) { return {p.x, p.y, z}; }

// Whether all of b lies above the top of a: then whoever looks down on that top has b in front of a.
bool EstaEncima(const ContornoVista& b, const ContornoVista& a) {
  if (a.techo.Nivelado()) return -a.techo.d < b.punto.z;
  if (b.clase == Clase::Cilindro) return a.techo.En(b.punto) > 0;
  return a.techo.En(A(b.izquierda, b.punto.z)) > 0 && a.techo.En(A(b.derecha, b.punto.z)) > 0;
}

int DelanteSi(bool delante) { return delante ? 1 : -1; }

// Where a point stands to a polygon: 1 before it, -1 behind it, 0 on it.
int ComparaConLados(Punto2 p, const ContornoVista& poligono) {
  const auto fuera = std::ranges::find_if(poligono.lados, [p](const auto& l) { return l.En(p) > 0; });
  return fuera == poligono.lados.end() ? 0 : DelanteSi(fuera->b < 0);
}

int ComparaCilindros(const ContornoVista& a, const ContornoVista& b) {
  const float dx = a.punto.x - b.punto.x, dy = a.punto.y - b.punto.y, r = a.radio + b.radio;
  if (r * r > dx * dx + dy * dy) {
    if (a.prioridad != 0) return a.prioridad;
    if (b.prioridad != 0) return -b.prioridad;
  }
  return DelanteSi(a.punto.y < b.punto.y);
}

// A cylinder counts as the point where it stands.
int ComparaPuntoPoligono(Punto2 p, const ContornoVista& b) {
  if (p.x <= b.izquierda.x) return DelanteSi(p.y < b.izquierda.y);
  if (p.x >= b.derecha.x) return DelanteSi(p.y < b.derecha.y);
  return ComparaConLados(p, b);
}

int ComparaPoligonos(const ContornoVista& a, const ContornoVista& b) {
  if (a.derecha.x <= b.izquierda.x) return DelanteSi(a.derecha.y < b.izquierda.y);
  if (a.izquierda.x >= b.derecha.x) return DelanteSi(a.izquierda.y < b.derecha.y);
  if (a.izquierda.x <= b.izquierda.x && a.derecha.x >= b.derecha.x) return -ComparaConLados(b.izquierda, a);
  return ComparaConLados(a.izquierda.x > b.izquierda.x ? a.izquierda : a.derecha, b);
}

}  // namespace

bool ContornoVista::Toca(const ContornoVista& b) const {
  return clase != Clase::Vacio && b.clase != Clase::Vacio && SeSolapan(rect, b.rect) &&
         ((clase == Clase::Cilindro && b.clase == Clase::Cilindro) ||
          poligono::Solapan(pantalla, b.pantalla));
}

int ContornoVista::Compara(const ContornoVista& b) const {
  const ContornoVista& a = *this;
  if (a.clase == Clase::Vacio || b.clase == Clase::Vacio) return 0;
  if (!a.techo.Nivelado() && a.masAlto < b.punto.z) return -1;
  if (EstaEncima(b, a)) return DelanteSi(!a.techoALaVista);
  if (!b.techo.Nivelado() && b.masAlto < a.punto.z) return 1;
  if (EstaEncima(a, b)) return DelanteSi(b.techoALaVista);

  if (a.clase == Clase::Cilindro)
    return b.clase == Clase::Cilindro ? ComparaCilindros(a, b) : ComparaPuntoPoligono(EnPlanta(a.punto), b);
  return b.clase == Clase::Cilindro ? -ComparaPuntoPoligono(EnPlanta(b.punto), a) : ComparaPoligonos(a, b);
}

int ContornoVista::ComparaPunto(const Vector3& p) const {
  if (clase == Clase::Vacio) return 0;
  if (techo.Nivelado() ? -techo.d < p.z : techo.En(p) > 0) return DelanteSi(!techoALaVista);
  if (p.z < punto.z) return 1;
  // The ends of a long wall stand nearer and farther than its middle.
  const int lado = clase == Clase::Poligono ? -ComparaPuntoPoligono(EnPlanta(p), *this) : 0;
  return lado != 0 ? lado : DelanteSi(punto.y < p.y);
}
