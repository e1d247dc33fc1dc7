#include "Medios/EngineGrafico/MallaFondo.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <string>

#include "Base/utils/Informe.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/BloqueProfundidad.h"
#include "Medios/EngineGrafico/Rasterizador.h"

namespace {

// Fewer than so many bytes can't hold that many records.
bool Caben(const LectorBytes& l, uint64_t cuantos, size_t bytes) { return cuantos <= l.Restan() / bytes; }

// So that it still is somewhere after any projection.
bool EstaCerca(float v) { return std::abs(v) < 1e7f; }

Rect Alrededor(const std::vector<Vector3>& puntos) {
  const auto [x0, x1] = std::ranges::minmax(puntos, {}, &Vector3::x);
  const auto [y0, y1] = std::ranges::minmax(puntos, {}, &Vector3::y);
  const int x = mates::Suelo(x0.x), y = mates::Suelo(y0.y);
  return {x, y, mates::Techo(x1.x) - x, mates::Techo(y1.y) - y};
}

Rect Comun(const Rect& a, const Rect& b) {
  const int x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(std::min(a.x + a.ancho, b.x + b.ancho) - x, 0),
          std::max(std::min(a.y + a.alto, b.y + b.alto) - y, 0)};
}

}  // namespace

std::unique_ptr<MallaFondo> MallaFondo::Carga(std::string_view fichero, const TransformacionColor* luz) {
  if (const auto bytes = sistemaFicheros->LeeFicheroEntero(fichero)) return LeeBytes(*bytes, fichero, luz);
  Informa(Gravedad::Error, "%s: cannot be read", std::string(fichero).c_str());
  return nullptr;
}

std::unique_ptr<MallaFondo> MallaFondo::LeeBytes(std::span<const uint8_t> bytes, std::string_view fichero,
                                                 const TransformacionColor* luz) {
  auto malla = std::make_unique<MallaFondo>();
  if (malla->LeeTodo(LectorBytes(bytes), luz)) return malla;
  Informa(Gravedad::Error, "%s: not the mesh of a scenario, or damaged", std::string(fichero).c_str());
  return nullptr;
}

bool MallaFondo::LeeTodo(LectorBytes l, const TransformacionColor* luz) {
  const std::string_view letras = l.Texto(4);
  const bool compacta = letras == "1IBM";
  if (!compacta && letras != "NIBM") return false;
  const uint32_t numVertices = l.U32(), numCaras = l.U32();
  if (!Caben(l, numVertices, sizeof(Vector3))) return false;
  vertices.resize(numVertices);
  for (Vector3& v : vertices) {
    v = {l.F32(), l.F32(), l.F32()};
    if (!EstaCerca(v.x) || !EstaCerca(v.y) || !EstaCerca(v.z)) return false;
  }
  if (!LeeCaras(l, numCaras, compacta)) return false;
  if (!compacta)
    grupos = {{"Base", 0, numCaras}};
  else if (!LeeGrupos(l))
    return false;
  return LeeMateriales(l, luz) && !vertices.empty();
}

bool MallaFondo::LeeCaras(LectorBytes& l, uint32_t cuantas, bool compacta) {
  constexpr float kUno = 4096;  // the short form counts in these
  for (uint32_t i = 0; i < cuantas && !l.Fallo(); ++i) {
    const uint32_t n = compacta ? l.U8() : l.U32();
    const int material = compacta ? l.U8() : l.I32();
    const auto primera = static_cast<uint32_t>(esquinas.size());
    if (!Caben(l, n, compacta ? 6 : 12)) return false;
    for (uint32_t k = 0; k < n; ++k) {
      Esquina& e = esquinas.emplace_back();
      e.vertice = compacta ? l.U16() : l.U32();
      e.u = compacta ? l.Lee<int16_t>() / kUno : l.F32();
      e.v = compacta ? l.Lee<int16_t>() / kUno : l.F32();
      if (e.vertice >= vertices.size()) return false;
    }
    std::reverse(esquinas.begin() + primera, esquinas.end());
    caras.push_back({primera, n, material});
  }
  return !l.Fallo();
}

bool MallaFondo::LeeGrupos(LectorBytes& l) {
  const uint32_t cuantos = l.U32();
  if (cuantos >= kMaxGrupos) return false;
  for (uint32_t i = 0; i < cuantos; ++i) {
    Grupo& g = grupos.emplace_back();
    g.nombre = l.Texto(32);
    l.Toma(12);
    g.primera = l.U32();
    g.cuantas = l.U32();
    if (g.primera > caras.size() || g.cuantas > caras.size() - g.primera) return false;
  }
  return !l.Fallo();
}

bool MallaFondo::LeeMateriales(LectorBytes& l, const TransformacionColor* luz) {
  conLuz = luz != nullptr;
  materiales.PonEnBandas(true);  // a mesh that turns is drawn down its textures as often as across them
  std::vector<int> indices;      // equal textures become one
  for (uint32_t quedan = l.U32(); quedan > 0; --quedan) {
    const uint64_t largoNombre = l.U32();
    l.Toma(4 * largoNombre);
    const int ancho = l.I32(), alto = l.I32();
    std::array<Rgb, 256> colores;
    for (Rgb& c : colores) c = {l.U8(), l.U8(), l.U8()};
    if (!GestorMateriales::TamanoValido(ancho, alto)) return false;
    const auto texeles = l.Toma(static_cast<size_t>(ancho * alto));
    if (l.Fallo()) return false;
    indices.push_back(materiales.Anade("", ancho, alto, texeles, colores));
    if (indices.back() < 0) return false;
    PaletaGrafica& paleta = materiales[indices.back()].paleta;
    if (!luz) continue;
    paleta.PonNumFilas(2);
    paleta.CalculaFilaRGB(0, 1, 1, 1);
    paleta.CalculaFilaTransformada(1, 1, *luz);
  }
  for (Cara& c : caras) {
    c.material = c.material >= 0 && c.material < static_cast<int>(indices.size())
                     ? indices[static_cast<size_t>(c.material)]
                     : kSinMaterial;
    if (c.material == kSinMaterial) continue;
    const MaterialGE& m = materiales[c.material];
    for (Esquina& e : std::span(esquinas).subspan(c.primera, c.cuantas)) {
      e.u = e.u * static_cast<float>(m.ancho - 1) + 0.5f;
      e.v = e.v * static_cast<float>(m.alto - 1) + 0.5f;
    }
  }
  return !l.Fallo();
}

int MallaFondo::BuscaGrupo(std::string_view nombre) const {
  const auto it =
      std::ranges::find_if(grupos, [=](const Grupo& g) { return IgualSinCaja(g.nombre, nombre); });
  return it == grupos.end() ? -1 : static_cast<int>(it - grupos.begin());
}

void MallaFondo::Pinta(const ProyeccionVista& vista, float zoom, const Rect& pedida, uint16_t colorFondo,
                       bool iluminada, BloqueProfundidad& bloque) const {
  bloque.PonVista(vista, zoom);
  std::vector<Vector3> puntos(vertices.size());
  std::ranges::transform(vertices, puntos.begin(), [&](const Vector3& v) { return bloque.EnPantalla(v); });
  const Rect parte = Comun(pedida, Alrededor(puntos));
  bloque.Vacia(parte, colorFondo);

  // Which faces are in the picture, and how far away their farthest corners.
  struct Visible {
    const Cara* cara;
    float lejos;
  };
  std::vector<Visible> fondo, escena;
  const float x0 = static_cast<float>(parte.x), y0 = static_cast<float>(parte.y),
              x1 = x0 + static_cast<float>(parte.ancho), y1 = y0 + static_cast<float>(parte.alto);
  float cerca = std::numeric_limits<float>::max(), lejos = -cerca;
  for (size_t g = 0; g < grupos.size(); ++g) {
    if (!(visibles >> g & 1)) continue;
    for (const Cara& cara : std::span(caras).subspan(grupos[g].primera, grupos[g].cuantas)) {
      if (cara.material == kSinMaterial || cara.cuantas < 3) continue;
      Vector3 minimo = puntos[esquinas[cara.primera].vertice], maximo = minimo;
      for (const Esquina& e : Esquinas(cara)) {
        const Vector3& p = puntos[e.vertice];
        minimo = {std::min(minimo.x, p.x), std::min(minimo.y, p.y), std::min(minimo.z, p.z)};
        maximo = {std::max(maximo.x, p.x), std::max(maximo.y, p.y), std::max(maximo.z, p.z)};
      }
      if (maximo.x < x0 || minimo.x >= x1 || maximo.y < y0 || minimo.y >= y1) continue;
      cerca = std::min(cerca, minimo.z);
      lejos = std::max(lejos, maximo.z);
      (alFondo >> g & 1 ? fondo : escena).push_back({&cara, maximo.z});
    }
  }
  if (cerca > lejos) return;
  bloque.PonDistancias(cerca, lejos);

  std::vector<Esquina3d> cara;
  const auto pinta = [&](const Cara& c, const Hoja3d& hoja, PruebaTramo prueba) {
    cara.clear();
    for (const Esquina& e : Esquinas(c)) {
      const Vector3& p = puntos[e.vertice];
      cara.push_back({.x = p.x, .y = p.y, .z = bloque.Fondo(p.z), .u = e.u, .v = e.v});
    }
    RasterizaTextura(hoja, cara, materiales[c.material].GetTextura(conLuz && iluminada), 0, prueba);
  };
  std::ranges::sort(fondo, std::ranges::greater(), &Visible::lejos);
  for (const Visible& v : fondo) pinta(*v.cara, bloque.Hoja(false), PruebaTramo::Todos);
  std::ranges::sort(escena, {}, &Visible::lejos);  // what is in front spares the rest
  for (const Visible& v : escena) pinta(*v.cara, bloque.Hoja(true), PruebaTramo::ZEscribe);
}
