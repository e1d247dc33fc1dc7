#include "Programa/Trazas/RecolectorTraza.h"

#include <algorithm>
#include <cmath>

#include "Cuerpo/Escena/EscenarioGrafico.h"
#include "Jugador/Visores/VentanaVisor.h"
#include "Programa/Trazas/PincelTraza.h"

namespace {

Vector3 Normal(const Vector3& a, const Vector3& b, const Vector3& c) {
  const Vector3 u = b - a, v = c - b;
  return mates::VectorUnitario({u.y * v.z - u.z * v.y, u.z * v.x - u.x * v.z, u.x * v.y - u.y * v.x});
}

// Lit from one side, and the more the higher it lies.
uint16_t Sombrea(uint16_t color, float luz, float altura) {
  const auto canal = [&](int v) {
    const int tope = v * 3 / 4;
    const int porAltura = std::clamp(mates::AEntero((altura + 200) * 0.0025f * 0.75f * v), 0, tope);
    return std::min(v, mates::AEntero((luz + 1) * v / 8) + porAltura);
  };
  const Rgb c = Rgb565(color);
  return Color565(canal(c.r), canal(c.g), canal(c.b));
}

}  // namespace

void RecolectorTraza::Anade(const Estilo& estilo, std::span<const Vector3> vertices) {
  if (vertices.size() < 3) return;
  caras.push_back({.estilo = estilo, .primero = esquinas.size(), .cuantos = vertices.size()});
  esquinas.insert(esquinas.end(), vertices.begin(), vertices.end());
}

void RecolectorTraza::Pinta(const PincelTraza& pincel) {
  const EscenarioGrafico* const grafico = pincel.visor.camara.GetEscenarioGrafico();
  if (conObjetos && grafico && grafico->fondo)
    for (const ObjetoProfundidad& o : grafico->fondo->Objetos()) caras.push_back({.objeto = &o});

  for (Cara& cara : caras) {
    Vector3 centro = cara.objeto ? cara.objeto->posicion : Vector3{};
    for (size_t i = 0; i < cara.cuantos; ++i)
      centro = centro + esquinas[cara.primero + i] * (1 / static_cast<float>(cara.cuantos));
    cara.fondo = pincel.camara.proyeccion.ProyectaConFondo(centro).z;
  }
  std::ranges::stable_sort(caras, std::greater(), &Cara::fondo);
  for (const Cara& cara : caras)
    if (cara.objeto)
      pincel.visor.camara.GetVista()->TrazaElemento(pincel.area, *cara.objeto);
    else
      PintaCara(pincel, cara);
  esquinas.clear();
  caras.clear();
  conObjetos = false;
}

void RecolectorTraza::PintaCara(const PincelTraza& pincel, const Cara& cara) {
  const auto suyas = std::span(esquinas).subspan(cara.primero, cara.cuantos);
  pixels.clear();
  float altura = 0;
  for (const Vector3& p : suyas) {
    pixels.push_back(pincel.En(p));
    altura += p.z / static_cast<float>(cara.cuantos);
  }
  const Estilo& e = cara.estilo;
  if (e.descartaTraseras && ProductoCruz(pixels[1] - pixels[0], pixels[2] - pixels[1]) > 0.1) return;
  uint16_t relleno = e.relleno;
  if (e.sombreado) {
    const Vector3 n = Normal(suyas[0], suyas[1], suyas[2]);
    relleno = Sombrea(relleno, (n.x + n.y + n.z) / std::sqrt(3.0f), altura);
  }
  RellenaPorLosDosLados(pincel.area, pixels, relleno, e.modo);
  for (size_t i = 0; i < pixels.size(); ++i)
    pincel.Linea(pixels[i], pixels[(i + 1) % pixels.size()], e.contorno);
}
