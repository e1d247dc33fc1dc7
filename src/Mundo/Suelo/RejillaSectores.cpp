#include "Mundo/Suelo/RejillaSectores.h"

#include <algorithm>

#include "Mundo/Suelo/Geometria.h"

RejillaSectores::RejillaSectores(const Cuadricula& c, std::span<const Ficha> fichas)
    : cuadricula(c), principios(c.NumCeldas() + 1), entradas(fichas.size()) {
  for (const Ficha& ficha : fichas) ++principios[ficha.celda];
  uint32_t suma = 0;
  for (uint32_t& principio : principios) principio = suma += principio;
  // Filled from behind, each count of the sum ends as the beginning of its cell.
  for (size_t i = fichas.size(); i-- > 0;)
    entradas[--principios[fichas[i].celda]] = {fichas[i].sector->limites, fichas[i].sector};
}

void RejillaSectores::Reparte(const Cuadricula& cuadricula, std::span<Sector> sectores,
                              std::vector<Ficha>& fichas) {
  for (Sector& sector : sectores) {
    const std::vector<Punto2> vertices = sector.Vertices();
    Limites caja = sector.limites;
    ++caja.maxX;
    ++caja.maxY;
    cuadricula.CadaCelda(caja, [&](Celda celda) {
      if (geometria::PoligonoSolapaRectangulo(cuadricula.CajaDe(celda), vertices))
        fichas.push_back({static_cast<uint32_t>(cuadricula.Indice(celda)), &sector});
    });
  }
}

Sector* RejillaSectores::SectorBajoPunto(const Vector3& p) const {
  constexpr float kMargen = 0.1f;  // a floor this much above the point still counts as below it
  const Punto2 planta = EnPlanta(p);
  Sector* mejor = nullptr;
  float caida = 1.0001e8f;
  for (const Entrada& e : EnCelda(planta)) {
    if (!e.limites.Contiene(planta) || !e.sector->ContienePunto(planta)) continue;
    const float d = p.z - e.sector->GetAltura(planta);
    if (d <= -kMargen || d >= caida) continue;
    mejor = e.sector;
    caida = d;
    if (caida <= kMargen) break;
  }
  return mejor;
}

Sector* RejillaSectores::SectorSobrePunto(const Vector3& p) const {
  const Punto2 planta = EnPlanta(p);
  Sector* mejor = nullptr;
  float altura = 0;
  for (const Entrada& e : EnCelda(planta)) {
    if (!e.limites.Contiene(planta) || !e.sector->ContienePunto(planta)) continue;
    const float z = e.sector->GetAltura(planta);
    if (z <= p.z || (mejor && z >= altura)) continue;
    mejor = e.sector;
    altura = z;
  }
  return mejor;
}

// The cells of a square around a point, as much of it as lies in the scenario.
template <class F>
static void CadaCeldaEnCuadrado(const Cuadricula& cuadricula, Punto2 centro, float medioLado, F f) {
  const Limites& todo = cuadricula.GetLimites();
  const Punto2 desde = todo.Acota({centro.x - medioLado, centro.y - medioLado});
  const Punto2 hasta = todo.Acota({centro.x + medioLado, centro.y + medioLado});
  cuadricula.CadaCelda({desde.x, desde.y, hasta.x, hasta.y}, [&](Celda c) { f(cuadricula.Indice(c)); });
}

std::vector<Sector*> RejillaSectores::SectoresEnCuadrado(Punto2 centro, float medioLado) const {
  std::vector<Sector*> hallados;
  const MarcaBusqueda marca = NuevaMarcaBusqueda();
  CadaCeldaEnCuadrado(cuadricula, centro, medioLado, [&](size_t celda) {
    for (const Entrada& e : EnCelda(celda))
      if (e.sector->Visita(marca)) hallados.push_back(e.sector);
  });
  return hallados;
}

void RejillaSectores::AnadeLinea(const LineaRoce& nueva) {
  const LineaRoce& linea = susLineas.emplace_back(nueva);
  lineas.resize(cuadricula.NumCeldas());
  const Punto2 a = EnPlanta(linea.desde), b = EnPlanta(linea.hasta);
  const auto [minX, maxX] = std::minmax(a.x, b.x);
  const auto [minY, maxY] = std::minmax(a.y, b.y);
  cuadricula.CadaCelda({minX, minY, maxX, maxY}, [&](Celda celda) {
    if (geometria::SegmentoSolapaRectangulo(cuadricula.CajaDe(celda), a, b))
      lineas[cuadricula.Indice(celda)].push_back(&linea);
  });
}

std::vector<const LineaRoce*> RejillaSectores::LineasEnCuadrado(Punto2 centro, float medioLado) const {
  std::vector<const LineaRoce*> halladas;
  if (lineas.empty()) return halladas;
  CadaCeldaEnCuadrado(cuadricula, centro, medioLado, [&](size_t celda) {
    halladas.insert(halladas.end(), lineas[celda].begin(), lineas[celda].end());
  });
  return halladas;
}
