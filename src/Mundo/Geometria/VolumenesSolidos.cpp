#include "Mundo/Geometria/VolumenesSolidos.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Distancia.h"
#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Poligono.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

std::vector<Vector3> Anillo(const Vector3& centro, float radio, int puntos) {
  std::vector<Vector3> anillo;
  for (int i = 0; i < puntos; ++i) {
    const Punto2 p = geometria::PuntoADistancia(EnPlanta(centro), radio, mates::DeGrados(360.0 / puntos * i));
    anillo.push_back({p.x, p.y, centro.z});
  }
  return anillo;
}

}  // namespace

// --- VolumenCilindro ---

void VolumenCilindro::Inicia(float r, float h) {
  radioBase = r;
  Volumen::Inicia(PonAltura(h));
}

float VolumenCilindro::PonAltura(float h) {
  alto = h;
  const float envolvente = std::sqrt(radioBase * radioBase + h * h / 4);
  radio = mates::AEntero(envolvente);
  return envolvente;
}

bool VolumenCilindro::Lee(const ElementoNotacion* definicion) {
  Inicia(definicion ? definicion->GetReal("RADIO", 10) : 10,
         definicion ? definicion->GetReal("ALTURA", 50) : 50);
  LeePosicionFija(definicion);
  return true;
}

void VolumenCilindro::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (valido) flujo.Campos(radioBase, alto);
}

Limites VolumenCilindro::CajaEnVista(const ProyeccionVista& vista) const {
  const Punto2 p = vista.Proyecta(posicion);
  const float fondo = radioBase * vista.c[5];
  return {p.x - radioBase, p.y + fondo + alto * vista.c[8], p.x + radioBase, p.y - fondo};
}

Rect VolumenCilindro::RectanguloEnVista(const ProyeccionVista& vista) const {
  const Limites caja = CajaEnVista(vista);
  const double x = std::floor(caja.minX), y = std::floor(caja.minY);
  return {mates::AEntero(x), mates::AEntero(y), mates::Techo(caja.maxX - x), mates::Techo(caja.maxY - y)};
}

bool VolumenCilindro::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto,
                                           PuntoEntero2) const {
  return RectanguloEnVista(vista).Contiene(punto);
}

bool VolumenCilindro::SolapaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r,
                                              PuntoEntero2) const {
  return SeSolapan(RectanguloEnVista(vista), r);
}

bool VolumenCilindro::IntersectaRectanguloEnVista(const ProyeccionVista& vista, const Rect& r, PuntoEntero2,
                                                  std::span<const Punto2> region) const {
  const Rect propio = RectanguloEnVista(vista);
  if (!SeSolapan(propio, r)) return false;
  for (const int32_t y : {propio.y, propio.y + propio.alto})
    for (const int32_t x : {propio.x, propio.x + propio.ancho})
      if (r.Contiene({x, y}) && poligono::Contiene(region, EnReales({x, y}))) return true;
  return false;
}

std::vector<Punto2> VolumenCilindro::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  const Limites c = CajaEnVista(vista);
  return {{c.minX, c.minY}, {c.maxX, c.minY}, {c.maxX, c.maxY}, {c.minX, c.maxY}};
}

std::vector<Punto2> VolumenCilindro::ContornoEnVista(const ProyeccionVista& vista) const {
  return Silueta(vista, Anillo(posicion, radioBase, 10), alto);
}

std::vector<Vector3> VolumenCilindro::PuntosMuestra(const ProyeccionVista& vista) const {
  const Limites c = CajaEnVista(vista);
  // The height that is seen where the far and the near rim are.
  const float borde = radioBase * (vista.c[8] != 0 ? vista.c[5] / vista.c[8] : -vista.c[5]);
  const float arriba = posicion.z + alto + borde, abajo = posicion.z - borde;
  return {{c.minX, c.minY, arriba}, {c.maxX, c.minY, arriba}, {c.minX, c.maxY, abajo},
          {c.maxX, c.maxY, abajo},  Muestra(vista, posicion), Muestra(vista, posicion, alto)};
}

// --- Poly3d ---

bool Poly3d::Lee(const ElementoNotacion* definicion) {
  valido = false;
  if (!definicion) return false;
  alto = definicion->GetReal("ALTURA", 50);
  angulo = 0;
  if (const ElementoNotacion* rectangulo = definicion->GetHijo("RECT")) {
    float w = rectangulo->GetReal("ANCHURA") * 0.5f, l = rectangulo->GetReal("LONGITUD") * 0.5f;
    if (!(w > 0 && l > 0)) w = l = 1;
    vertices = {{-l, -w}, {l, -w}, {l, w}, {-l, w}};
  } else {
    vertices = LeeVertices(*definicion);
    const double area = poligono::Area(vertices);
    if (area == 0) return false;
    if (area < 0) std::ranges::reverse(vertices);
  }
  float mayor = 0;
  for (const Punto2 v : vertices) mayor = std::max(mayor, LongitudCuadrada(v));
  Inicia(std::sqrt(alto * alto + mayor));
  LeePosicionFija(definicion);
  return true;
}

void Poly3d::Serializa(FlujoMemoria& flujo) {
  Volumen::Serializa(flujo);
  if (!valido) return;
  flujo.Campos(angulo, alto);
  flujo.Puntos(vertices);
}

std::vector<Vector3> Poly3d::Base() const {
  const auto [c, s] = geometria::Direccion(angulo);
  std::vector<Vector3> base;
  for (const Punto2 v : vertices) base.push_back(posicion + Vector3{v.x * c - v.y * s, v.x * s + v.y * c, 0});
  return base;
}

std::vector<Punto2> Poly3d::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  return Silueta(vista, Base(), alto);
}

std::vector<Vector3> Poly3d::PuntosMuestra(const ProyeccionVista& vista) const {
  std::vector<Vector3> puntos;
  for (const float z : {0.0f, alto})
    for (const Vector3& v : Base()) puntos.push_back(Muestra(vista, v, z));
  puntos.push_back(Muestra(vista, posicion, alto));
  return puntos;
}

// --- Charco ---

bool Charco::Lee(const ElementoNotacion* definicion) {
  Inicia(definicion ? definicion->GetEntero("RADIO") : 0);
  LeePosicionFija(definicion);
  return true;
}

// Seen from the side it is an ellipse.
bool Charco::ContienePuntoEnVista(const ProyeccionVista& vista, PuntoEntero2 punto, PuntoEntero2) const {
  const Punto2 p = EnReales(punto) - vista.Proyecta(posicion);
  const auto r = static_cast<float>(radio);
  const Punto2 foco{r * std::sqrt(std::max(0.0f, 1 - vista.c[5] * vista.c[5])), 0};
  return Distancia(foco, p) + Longitud(p + foco) <= 2 * r;
}

bool Charco::SolapaRectanguloEnVista(const ProyeccionVista&, const Rect& r, PuntoEntero2 referencia) const {
  return r.Contiene(referencia);
}

std::vector<Punto2> Charco::ContornoSimpleEnVista(const ProyeccionVista& vista) const {
  return Proyecta(vista, Anillo(posicion, static_cast<float>(radio), 20));
}

std::vector<Vector3> Charco::PuntosMuestra(const ProyeccionVista& vista) const {
  std::vector<Vector3> puntos = Anillo(posicion, static_cast<float>(radio), 4);
  for (Vector3& p : puntos) p = Muestra(vista, p);
  puntos.push_back(Muestra(vista, posicion, altura));
  return puntos;
}
