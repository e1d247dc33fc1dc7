#include "Cuerpo/Escena/CajaLimiteCamara.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

CajaLimiteCamara CajaLimiteCamara::Entre(const Vector3& a, const Vector3& b) {
  return De({std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)},
            std::min(a.z, b.z), std::max(a.z, b.z));
}

CajaLimiteCamara CajaLimiteCamara::De(const Limites& s, float abajo, float arriba) {
  CajaLimiteCamara caja;
  const Punto2 base[] = {{s.minX, s.minY}, {s.minX, s.maxY}, {s.maxX, s.maxY}, {s.maxX, s.minY}};
  for (size_t i = 0; i < 4; ++i) {
    caja.esquinas[i] = {base[i].x, base[i].y, arriba};
    caja.esquinas[i + 4] = {base[i].x, base[i].y, abajo};
  }
  return caja;
}

Rect CajaLimiteCamara::EnVista(const ProyeccionVista& vista) const {
  Punto2 menor = vista.Proyecta(esquinas[0]), mayor = menor;
  for (const Vector3& e : esquinas) {
    const Punto2 p = vista.Proyecta(e);
    menor = {std::min(menor.x, p.x), std::min(menor.y, p.y)};
    mayor = {std::max(mayor.x, p.x), std::max(mayor.y, p.y)};
  }
  const int x = mates::Suelo(menor.x), y = mates::Suelo(menor.y);
  return {x, y, mates::Techo(mayor.x) - x, mates::Techo(mayor.y) - y};
}

// All but the top's nearest corner and the bottom's farthest.
std::vector<Punto2> CajaLimiteCamara::Contorno(const ProyeccionVista& vista) const {
  std::array<Punto2, 8> p;
  std::ranges::transform(esquinas, p.begin(), [&](const Vector3& e) { return vista.Proyecta(e); });
  const auto masArriba = [](Punto2 a, Punto2 b) { return std::pair(a.y, a.x) < std::pair(b.y, b.x); };
  const auto arriba = p.begin(), abajo = p.begin() + 4;
  std::rotate(arriba, std::max_element(arriba, abajo, masArriba), abajo);
  std::rotate(abajo, std::min_element(abajo, p.end(), masArriba), p.end());
  return {p[1], p[2], p[3], p[5], p[6], p[7]};
}

// That of an upright cylinder which holds the top.
Rect CajaLimiteCamara::EnVistaQueGira(const ProyeccionVista& vista, const Vector3& giro) const {
  constexpr Angulo kInclinacion = mates::DeGrados(40);
  const float seno = static_cast<float>(mates::SenoDe(kInclinacion)),
              coseno = static_cast<float>(mates::CosenoDe(kInclinacion));
  const auto arriba = std::span(esquinas).first<4>(), abajo = std::span(esquinas).last<4>();
  float radio = 0;
  for (const Vector3& e : arriba) radio = std::max(radio, std::hypot(e.x - giro.x, e.y - giro.y));
  const float sobre = std::abs(std::ranges::max(arriba, {}, &Vector3::z).z - giro.z) * coseno,
              bajo = std::abs(giro.z - std::ranges::min(abajo, {}, &Vector3::z).z) * coseno;
  const Punto2 centro = vista.Proyecta(giro);
  return {mates::AEntero(centro.x - radio), mates::AEntero(centro.y - (radio * seno + sobre)),
          mates::AEntero(2 * radio), mates::AEntero(sobre + bajo + 2 * radio * seno)};
}
