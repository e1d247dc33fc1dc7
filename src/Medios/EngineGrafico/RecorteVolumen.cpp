#include "Medios/EngineGrafico/RecorteVolumen.h"

#include <cmath>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

RecorteVolumen::RecorteVolumen(const ParametrosDibujo3d& p, const ProyeccionVista& vista, float escala)
    : subida(std::abs(vista.c[5] / vista.c[8])) {
  const auto pon = [&](const Vector3& q) { puntos.push_back(vista.ProyectaConFondo(q * escala)); };
  if (const auto* c = std::get_if<CilindroRecorte>(&p.recorte)) {
    pon(c->centro);
    radio = c->radio * escala;
  } else if (const auto* c = std::get_if<CuadroRecorte>(&p.recorte)) {
    for (const Vector3& e : c->esquinas) pon(e);
    aTraves = c->aTraves;
    deFrente = (puntos[3].x - puntos[0].x) * (puntos[1].y - puntos[0].y) >=
               (puntos[1].x - puntos[0].x) * (puntos[3].y - puntos[0].y);
  }
}

Caja3d RecorteVolumen::GetCaja() const {
  Caja3d caja;
  const float lado = puntos.size() == 1 ? radio + 1 : 0;
  for (const Vector3& p : puntos) {
    caja.Incluye(p - Vector3{lado, lado, lado});
    caja.Incluye(p + Vector3{lado, lado, lado});
  }
  return caja;
}

void RecorteVolumen::Recorta(const LienzoModelo& lienzo) const {
  if (puntos.size() == 1) RecortaCilindro(lienzo);
  if (puntos.size() == 4) RecortaCuadro(lienzo);
}

// What is seen above the middle's row has to be nearer than the cylinder's near wall.
void RecorteVolumen::RecortaCilindro(const LienzoModelo& lienzo) const {
  const Hoja3d& hoja = lienzo.Hoja();
  const Rect& r = hoja.sitio;
  const Vector3& centro = puntos[0];
  const int x = mates::Suelo(centro.x), y = std::min(mates::Suelo(centro.y), r.y + r.alto);
  const auto corta = [&](int columna, float pared) {
    if (columna < r.x || columna >= r.x + r.ancho) return;
    for (int fila = y - 1; fila >= r.y; --fila, pared -= subida) {
      uint32_t& z = hoja.z32[static_cast<ptrdiff_t>(fila - r.y) * r.ancho + columna - r.x];
      if (static_cast<float>(z & 0xFFFF) > lienzo.Profundidad(pared)) z = kProfundidadVacia;
    }
  };
  for (int u = 0; static_cast<float>(u) <= radio; ++u) {
    const double angulo = radio > 1 ? u * mates::kPi / 2 / (radio - 1) : 0;
    const float pared = centro.z - radio * static_cast<float>(mates::Coseno(angulo));
    corta(x - u, pared);
    if (u > 0) corta(x + u, pared);
  }
}

// The opening itself, and a frame around it that comes forward up to the canvas's edge.
void RecorteVolumen::RecortaCuadro(const LienzoModelo& lienzo) const {
  constexpr float kBorde = 100;
  const Hoja3d& hoja = lienzo.Hoja();
  const auto x = static_cast<float>(hoja.sitio.x), y = static_cast<float>(hoja.sitio.y),
             ancho = static_cast<float>(hoja.sitio.ancho), alto = static_cast<float>(hoja.sitio.alto);
  const Esquina3d fuera[]{
      {x, y + alto, kBorde}, {x + ancho, y + alto, kBorde}, {x + ancho, y, kBorde}, {x, y, kBorde}};
  std::vector<Esquina3d> dentro;
  for (const Vector3& p : puntos) dentro.push_back({p.x, p.y, lienzo.Profundidad(p.z)});

  const auto corta = [&](std::initializer_list<Esquina3d> cara) {
    RasterizaColor(hoja, {cara.begin(), cara.size()}, 0, PruebaTramo::EtiquetaBorra);
  };
  if (!aTraves) corta({dentro[0], dentro[1], dentro[2], dentro[3]});
  for (size_t i = 0; i < 4; ++i) {
    const size_t j = (i + 1) % 4;
    corta({fuera[i], fuera[j], dentro[j]});
    corta({fuera[i], dentro[j], dentro[i]});
  }
}
