// Which part of the ground lies under a point of a view.
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/RejillaSectores.h"

namespace {

constexpr uint32_t kSinPuntero = 0x40000;  // sectors that the pointer looks through
constexpr float kNunca = std::numeric_limits<float>::max();

// The line of sight, from high above everything to far below.
struct Mirada {
  Mirada(Punto2 p, const ProyeccionVista& v)
      : vista(v),
        pantalla(p),
        desde(v.DesproyectaAltura(p, 2000)),
        d(v.DesproyectaAltura(p, -2000) - desde) {}

  Vector3 En(float t) const { return desde + d * t; }
  bool Vertical() const { return std::abs(d.x) < 0.01f && std::abs(d.y) < 0.01f; }

  const ProyeccionVista& vista;
  Punto2 pantalla;
  Vector3 desde, d;
};

// A straight side may be several edges, each with another neighbour: the one that is nearest to the point.
BordeSector* BordeEn(const Sector& s, Punto2 p) {
  return &*std::ranges::min_element(
      s.bordes, {}, [p](const BordeSector& b) { return LongitudCuadrada(b.PuntoMasCercano(p) - p); });
}

// Where it passes over a sector, and through which edges it comes and goes.
struct Paso {
  float entra = -kNunca, sale = kNunca;
  BordeSector* porDonde = nullptr;
  BordeSector* haciaDonde = nullptr;

  Paso(const Sector& s, const Mirada& m) {
    const Punto2 d = EnPlanta(m.d);
    for (BordeSector& borde : s.bordes) {
      const double dentro = ProductoCruz(borde.direccion, EnPlanta(m.desde) - *borde.inicio),
                   avance = ProductoCruz(borde.direccion, d);
      if (avance == 0) {
        if (dentro < 0) entra = kNunca;  // it passes by
      } else if (const auto t = static_cast<float>(-dentro / avance); avance > 0) {
        if (t > entra) entra = t, porDonde = &borde;
      } else if (t < sale) {
        sale = t, haciaDonde = &borde;
      }
    }
    if (!Cruza()) return;
    porDonde = BordeEn(s, EnPlanta(m.En(entra)));
    haciaDonde = BordeEn(s, EnPlanta(m.En(sale)));
  }
  bool Cruza() const { return entra < sale && porDonde && haciaDonde; }
};

struct Choque {
  float t = 1;
  Sector* suelo = nullptr;  // one of the two
  BordeSector* borde = nullptr;
};

// Between the floors on both sides of an edge there is a wall.
bool EsPared(const BordeSector& borde, const Vector3& p) {
  if (!borde.gemelo) return false;
  const float uno = borde.sector->GetAltura(EnPlanta(p)), otro = borde.gemelo->sector->GetAltura(EnPlanta(p));
  return std::min(uno, otro) < p.z && p.z < std::max(uno, otro);
}

Choque ChoqueConSector(Sector& s, const Paso& paso, const Mirada& m) {
  const auto pared = [&m](float t, BordeSector* borde) {
    return t >= 0 && t < 1 && EsPared(*borde, m.En(t)) ? Choque{t, nullptr, borde} : Choque{};
  };
  if (const Choque c = pared(paso.entra, paso.porDonde); c.borde) return c;
  const auto sobre = [&s](const Vector3& p) { return p.z - s.GetAltura(EnPlanta(p)); };
  const float arriba = sobre(m.desde), abajo = sobre(m.En(1));
  if (arriba >= 0 && abajo < 0)
    if (const float t = arriba / (arriba - abajo); paso.entra <= t && t <= paso.sale) return {t, &s, nullptr};
  return pared(paso.sale, paso.haciaDonde);
}

// Past the end of the ground: the border that is seen next below the point, else next above it.
struct BordeMasCercano {
  void Prueba(BordeSector& borde, float t, const Mirada& m) {
    if (borde.vecino || t < 0 || t > 1) return;
    const float y = m.vista.Proyecta(borde.sector->EnSuelo(EnPlanta(m.En(t)))).y - m.pantalla.y;
    if (y > 0 && y < masAbajo) masAbajo = y, debajo = {t, nullptr, &borde};
    if (y < 0 && y > masArriba) masArriba = y, encima = {t, nullptr, &borde};
  }
  const Choque& Mejor() const { return debajo.borde ? debajo : encima; }

  float masAbajo = kNunca, masArriba = -kNunca;
  Choque debajo, encima;
};

}  // namespace

std::optional<Escenario::SueloVisto> Escenario::SueloBajoPantalla(Punto2 p, const ProyeccionVista& vista) {
  const Mirada mirada(p, vista);
  SueloVisto visto;
  if (mirada.Vertical()) {
    visto.lugar.punto = mirada.desde;
    visto.lugar.sector = GetSectorBajoPunto(mirada.desde);
  } else {
    Choque primero;
    BordeMasCercano fin;
    const auto seMiraATraves = [](const BordeSector& b) { return b.vecino && b.vecino->Es(kSinPuntero); };
    rejillaSectores->CadaSectorEnSegmento(EnPlanta(mirada.desde), EnPlanta(mirada.En(1)), [&](Sector& s) {
      if (s.Es(kSinPuntero)) return;
      const Paso paso(s, mirada);
      if (!paso.Cruza() || seMiraATraves(*paso.porDonde) || seMiraATraves(*paso.haciaDonde)) return;
      fin.Prueba(*paso.porDonde, paso.entra, mirada);
      fin.Prueba(*paso.haciaDonde, paso.sale, mirada);
      if (const Choque c = ChoqueConSector(s, paso, mirada); c.t < primero.t) primero = c;
    });
    visto.fuera = primero.t == 1;
    if (visto.fuera) primero = fin.Mejor();
    visto.lugar = {mirada.En(primero.t), primero.suelo};
    if ((visto.borde = primero.borde)) {
      if (visto.borde->opciones & BordeSector::kBajada && visto.borde->gemelo)
        visto.borde = visto.borde->gemelo;
      visto.lugar.sector = visto.borde->sector;
      visto.altura = visto.lugar.punto.z;
    }
  }
  if (!visto.lugar.sector) return std::nullopt;

  Punto2 dentro = EnPlanta(visto.lugar.punto);
  visto.lugar.sector->AcercaPuntoAlCentro(dentro);
  visto.lugar.punto = visto.lugar.sector->EnSuelo(dentro);
  if (!visto.borde) visto.altura = visto.lugar.punto.z;
  return visto;
}
