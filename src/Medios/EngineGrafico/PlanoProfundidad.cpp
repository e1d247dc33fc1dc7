#include "Medios/EngineGrafico/PlanoProfundidad.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Base/utils/Poligono.h"

namespace {

struct Giro {
  explicit Giro(Angulo a)
      : c(static_cast<float>(mates::CosenoDe(a))), s(static_cast<float>(mates::SenoDe(a))) {}
  Punto2 operator()(Punto2 p) const { return {p.x * c - p.y * s, p.x * s + p.y * c}; }
  float c, s;
};

// Rounded outwards, and never so far away that sizes overflow.
Rect Caja(float x0, float y0, float x1, float y1) {
  const auto cerca = [](float v) { return std::clamp(v, -1e8f, 1e8f); };
  const int x = mates::Suelo(cerca(x0)), y = mates::Suelo(cerca(y0));
  return {x, y, mates::Techo(cerca(x1)) - x, mates::Techo(cerca(y1)) - y};
}

// The points that lie farthest left and right, the first of them when there are several.
struct Extremos {
  size_t izquierda, derecha;
};
Extremos ExtremosDe(const std::vector<Punto2>& p) {
  const auto menor = [](Punto2 a, Punto2 b) { return a.x < b.x; };
  const auto indice = [&](auto it) { return static_cast<size_t>(it - p.begin()); };
  return {indice(std::ranges::min_element(p, menor)), indice(std::max_element(p.begin(), p.end(), menor))};
}

// Whether these points go round as they do on the ground: the viewer looks down on what has them.
bool ALaVista(const std::vector<Punto2>& p) {
  float giro = 0;
  for (size_t i = 1; i < p.size(); ++i) {
    const Punto2 a = p[i - 1] - p[i], b = p[(i + 1) % p.size()] - p[i];
    giro += a.x * b.y - a.y * b.x;
  }
  return giro >= 0;
}

}  // namespace

void PlanoProfundidad::PonPuntos(Puntos puntos) {
  poligono::OrientaPositivo(puntos);
  forma = std::move(puntos);
}

void PlanoProfundidad::PonAltura(float altura) {
  if (auto* c = std::get_if<Cilindro>(&forma))
    c->altura = altura;
  else
    techo = {0, 0, 1, -altura};
}

void PlanoProfundidad::PonTecho(const Plano& p) {
  if (p.c != 0) techo = {p.a / p.c, p.b / p.c, 1, p.d / p.c};
}

void PlanoProfundidad::PonTechoDeFichero(const Plano& p) {
  if (p.Nivelado())
    PonTecho(p);
  else if (p.c != 0)
    techo = p;
}

bool PlanoProfundidad::Proyecta(ContornoVista& salida, const Vector3& p, Angulo rumbo,
                                const CamaraVista& camara, const Rect* parte, const Rect* fijo) const {
  salida.clase = ContornoVista::Clase::Vacio;
  const auto& c = camara.proyeccion.c;
  const Punto2 sitio = camara.proyeccion.Proyecta(p);
  salida.punto = {p.x * c[0] + p.y * c[1], p.y * c[0] - p.x * c[1], p.z};
  salida.prioridad = prioridad;

  const auto ponRect = [&](float x0, float y0, float x1, float y1) {
    salida.rect =
        fijo ? Rect{mates::Suelo(sitio.x) + fijo->x, mates::Suelo(sitio.y) + fijo->y, fijo->ancho, fijo->alto}
             : Caja(x0, y0, x1, y1);
    return salida.rect.ancho != 0 && (!parte || SeSolapan(salida.rect, *parte));
  };

  if (const Cilindro* cilindro = GetCilindro()) {
    const auto [r, h] = *cilindro;
    const float izquierda = sitio.x - r, derecha = sitio.x + r, arriba = sitio.y + r * c[5] + h * c[8],
                abajo = sitio.y - r * c[5];
    if (!ponRect(izquierda, arriba, derecha, abajo)) return false;
    salida.clase = ContornoVista::Clase::Cilindro;
    salida.techo = {0, 0, 1, -(p.z + h)};
    salida.techoALaVista = true;
    salida.radio = r;
    salida.pantalla = {{izquierda, arriba}, {izquierda, abajo}, {derecha, abajo}, {derecha, arriba}};
    return true;
  }

  const Puntos* puntos = GetPuntos();
  if (!puntos || puntos->empty() || techo.d > 0.0001f) return false;
  const size_t n = puntos->size();

  // The foot and the top of every corner on the screen.
  const Giro gira(rumbo);
  std::vector<Punto2> pies(n), cimas(n);
  salida.masAlto = -100000;
  for (size_t i = 0; i < n; ++i) {
    const Punto2 q = gira((*puntos)[i]);
    const float altura = techo.Altura((*puntos)[i]);
    pies[i] = camara.proyeccion.Proyecta({p.x + q.x, p.y + q.y, p.z});
    cimas[i] = {pies[i].x, pies[i].y + altura * c[8]};
    salida.masAlto = std::max(salida.masAlto, altura + p.z);
  }
  const Extremos e = ExtremosDe(pies);
  const auto porY = [](Punto2 a, Punto2 b) { return a.y < b.y; };
  if (!ponRect(pies[e.izquierda].x, std::ranges::min_element(cimas, porY)->y, pies[e.derecha].x,
               std::max_element(pies.begin(), pies.end(), porY)->y))
    return false;

  // From the left to the right along the feet, and back over the tops: over the far ones when the top is in
  // sight, otherwise over those of the wall that hides it.
  salida.techoALaVista = ALaVista(cimas);
  salida.pantalla.clear();
  size_t i = e.izquierda;
  for (; i != e.derecha; i = (i + 1) % n) salida.pantalla.push_back(pies[i]);
  salida.pantalla.push_back(pies[i]);
  const size_t vuelta = salida.techoALaVista ? 1 : n - 1;
  for (; i != e.izquierda; i = (i + vuelta) % n) salida.pantalla.push_back(cimas[i]);
  salida.pantalla.push_back(cimas[i]);

  const Giro enVista(rumbo - camara.giro);
  const Punto2 aqui{salida.punto.x, salida.punto.y}, pendiente = enVista({techo.a, techo.b});
  salida.techo = {pendiente.x, pendiente.y, techo.c,
                  -(aqui.x * pendiente.x + aqui.y * pendiente.y + (p.z - techo.d / techo.c) * techo.c)};
  std::vector<Punto2> suelo(n);
  for (size_t k = 0; k < n; ++k) suelo[k] = enVista((*puntos)[k]) + aqui;
  salida.lados.clear();
  for (size_t k = 0; k < n; ++k) {
    const Punto2 a = suelo[k], b = suelo[(k + 1) % n];
    salida.lados.push_back({b.y - a.y, a.x - b.x, -((a.x - b.x) * a.y + (b.y - a.y) * a.x)});
  }
  const Extremos s = ExtremosDe(suelo);
  salida.izquierda = suelo[s.izquierda];
  salida.derecha = suelo[s.derecha];
  salida.clase = ContornoVista::Clase::Poligono;
  return true;
}
