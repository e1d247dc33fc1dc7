#include "Medios/EngineGrafico/Efectos/CanalEfecto.h"

#include <algorithm>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/Matematica.h"

namespace {

float Escalar(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

PlantillaParticula::Aspecto PlantillaParticula::AspectoCon(int resta) const {
  const auto entre = [&](int a, int b) { return b - resta * (b - a) / vida; };
  const auto canal = [&](uint8_t Rgb::*c) {
    return static_cast<uint8_t>(entre(alNacer.color.*c, alMorir.color.*c));
  };
  return {{canal(&Rgb::r), canal(&Rgb::g), canal(&Rgb::b)},
          alMorir.tamano -
              (alMorir.tamano - alNacer.tamano) * static_cast<float>(resta) / static_cast<float>(vida),
          entre(alNacer.alfa, alMorir.alfa)};
}

void Particula::Avanza(const PlantillaParticula& p) {
  const Vector3 v = velocidad + p.aceleracion;
  velocidad = {v.x * p.freno.x, v.y * p.freno.y, v.z * p.freno.z};
  posicion = posicion + velocidad;
  --vida;
  if (!choque) return;
  const float libre = Escalar(choque->normal, posicion) + choque->d;
  if (libre > 0) return;
  if (choque->mata) vida = 0;
  if (choque->rebota) {
    posicion = posicion - choque->normal * (2 * libre);
    velocidad = velocidad - choque->normal * (Escalar(choque->normal, velocidad) * (choque->restitucion + 1));
  }
  choque.reset();
}

CanalEfecto::CanalEfecto(const ParametrosCanal& p)
    : parametros(p), particulas(static_cast<size_t>(std::max(p.maximo, 0))) {
  parametros.plantilla.vida = std::max(p.plantilla.vida, 1);
}

void CanalEfecto::Actualiza(bool emite, GeneradorAleatorio& azar) {
  if (emite) Emite(azar);
  for (Particula& p : particulas)
    if (p.vida > 0) p.Avanza(parametros.plantilla);
}

void CanalEfecto::Emite(GeneradorAleatorio& azar) {
  if (espera > 0) --espera;
  if (espera != 0) return;
  int nacidas = 0;
  for (Particula& p : particulas) {
    if (nacidas == parametros.porTick) break;
    if (p.vida > 0) continue;
    p = Nace(azar);
    ++nacidas;
  }
  if (nacidas == 0) espera = parametros.pausa;
}

Particula CanalEfecto::Nace(GeneradorAleatorio& azar) const {
  const ParametrosCanal& c = parametros;
  Particula p{c.posicion, c.velocidad, c.plantilla.vida, 0, c.plantilla.choque};
  if (c.radio > 0) {
    const double angulo = azar.Hasta(100) * 0.02 * mates::kPi, lejos = azar.Hasta(c.radio);
    p.posicion.x += static_cast<float>(lejos * mates::Coseno(angulo));
    p.posicion.y += static_cast<float>(lejos * mates::Seno(angulo));
  }
  for (float Vector3::*eje : {&Vector3::x, &Vector3::y, &Vector3::z})
    p.velocidad.*eje += static_cast<float>(azar.Hasta(101) - 50) * c.dispersion.*eje * 0.01f;
  if (c.graficos > 0) p.grafico = static_cast<size_t>(azar.Hasta(c.graficos));
  return p;
}

int CanalEfecto::Vivas() const {
  return static_cast<int>(std::ranges::count_if(particulas, [](const Particula& p) { return p.vida > 0; }));
}

void CanalEfecto::Vacia() {
  for (Particula& p : particulas) p.vida = 0;
}
