#include "Medios/EngineGrafico/MallaAgua.h"

#include <array>
#include <cmath>

#include "Base/utils/GeneradorAleatorio.h"
#include "Base/utils/LineaOrdenes.h"
#include "Base/utils/Matematica.h"

namespace {

constexpr size_t kBytesVertice = 40, kBytesCara = 76, kBytesFila = 8, kBytesTramo = 6;

// Exact enough for waves of a few texels.
float Onda(Angulo fase) {
  static const auto tabla = [] {
    std::array<float, 1024> t;
    for (size_t i = 0; i < t.size(); ++i)
      t[i] = static_cast<float>(mates::CosenoDe(static_cast<Angulo>(i << 22)));
    return t;
  }();
  return tabla[fase >> 22];
}

float Entre(float v, float entre) { return entre != 0 ? v / entre : 0; }

}  // namespace

std::optional<MallaAgua> MallaAgua::Lee(LectorBytes& lector) {
  MallaAgua m;
  m.nombre = lector.Texto(8);
  const uint64_t numVertices = lector.U32(), numCaras = lector.U32(), numTramos = lector.U32();
  lector.U32();
  const uint64_t numFilas = lector.U32();
  m.plano.primeraFila = lector.I32();
  m.paleta = lector.U32();
  const auto toma = [&](uint64_t n, size_t bytes) {
    return LectorBytes(lector.Toma(n > lector.Restan() ? SIZE_MAX : n * bytes));
  };
  LectorBytes v = toma(numVertices, kBytesVertice), c = toma(numCaras, kBytesCara),
              f = toma(numFilas, kBytesFila), t = toma(numTramos, kBytesTramo);
  if (lector.Fallo() || numVertices == 0 || numCaras == 0 || numFilas == 0 || numTramos == 0)
    return std::nullopt;

  GeneradorAleatorio azar(m.nombre);
  for (uint64_t i = 0; i < numVertices; ++i) {
    Vertice& p = m.vertices.emplace_back();
    v.U32();
    p.y = v.F32();
    p.u = v.F32();
    p.v = v.F32();
    // The file has degrees for a clock that ran faster, and the phases that it had when it was written.
    p.mueveU = mates::DeGrados(v.F32() * 0.3f);
    p.mueveV = mates::DeGrados(v.F32() * 0.3f);
    v.Toma(16);
    p.faseU = mates::DeGrados(azar.Hasta(360));
    p.faseV = mates::DeGrados(azar.Hasta(360));
  }
  for (uint64_t i = 0; i < numCaras; ++i) {
    Cara& cara = m.caras.emplace_back();
    for (uint32_t* esquina : {&cara.a, &cara.c, &cara.b}) {
      *esquina = c.U32() / kBytesVertice;
      if (*esquina >= numVertices) return std::nullopt;
    }
    c.Toma(32);
    cara.ab.x = c.F32();
    cara.ab.y = c.F32();
    cara.ac.x = c.F32();
    cara.ac.y = c.F32();
    c.U32();
    cara.altoBc = c.F32();
    c.U32();
    m.plano.caras.emplace_back().doblada = c.U8() != 0;
    c.Toma(3);
  }
  if (!m.PonFilas(f, t)) return std::nullopt;
  if (lineaOrdenes && lineaOrdenes->Existe("AvanceAgua")) m.velocidad = {1, 0};
  return m;
}

// The rows' entries follow each other in one list.
bool MallaAgua::PonFilas(LectorBytes f, LectorBytes t) {
  while (t.Restan() >= kBytesTramo) {
    const uint16_t cara = t.U16();
    const int16_t desde = t.Lee<int16_t>(), fin = t.Lee<int16_t>();
    if (cara >= caras.size()) return false;
    plano.tramos.push_back({cara, desde, fin});
  }
  plano.filas.assign(1, 0);
  uint64_t suma = 0;
  while (f.Restan() >= kBytesFila) {
    f.U32();
    suma += f.U32();
    if (suma > plano.tramos.size()) return false;
    plano.filas.push_back(static_cast<uint32_t>(suma));
  }
  return true;
}

void MallaAgua::Mueve(uint32_t momento) {
  if (movida == momento) return;
  movida = momento;

  // The texture is 256 texels wide and high.
  const float du = static_cast<float>(std::fmod(momento * double{velocidad.x}, 256));
  const float dv = static_cast<float>(std::fmod(momento * double{velocidad.y}, 256));
  const auto en = [&](uint32_t i) {
    const Vertice& p = vertices[i];
    return PlanoFondo::Vertice{p.y, p.u + du + 7 * Onda(p.faseU + p.mueveU * momento),
                               p.v + dv + 5 * Onda(p.faseV + p.mueveV * momento)};
  };
  for (size_t i = 0; i < caras.size(); ++i) {
    const Cara& cara = caras[i];
    PlanoFondo::Cara& p = plano.caras[i];
    const PlanoFondo::Vertice a = en(cara.a), b = en(cara.b), c = en(cara.c);
    const float area = cara.ab.y * cara.ac.x - cara.ab.x * cara.ac.y;
    const auto porColumna = [&](float haciaB, float haciaC) {
      return mates::AEntero(Entre(haciaC * cara.ab.y - haciaB * cara.ac.y, area) * 65536);
    };
    p.a = a;
    p.b = b;
    p.du = porColumna(b.u - a.u, c.u - a.u);
    p.dv = porColumna(b.v - a.v, c.v - a.v);
    p.duFila = Entre(b.u - a.u, cara.ab.y);
    p.dvFila = Entre(b.v - a.v, cara.ab.y);
    p.duFilaB = Entre(c.u - b.u, cara.altoBc);
    p.dvFilaB = Entre(c.v - b.v, cara.altoBc);
  }
}
