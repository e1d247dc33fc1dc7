// A posed model on the screen: its vertices, its shadow's, and their faces drawn into the canvas.
#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEModelo3d.h"
#include "Medios/EngineGrafico/LienzoModelo.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

namespace {

// The view's directions: right, down, and away from the viewer.
struct Ejes {
  Matriz3 ejes;
  Vector3 origen;
};
Ejes EjesDe(const ProyeccionVista& v) {
  const auto& c = v.c;
  return {{{c[0], c[1], c[2]}, {c[6], c[7], c[8]}, {-c[3], -c[4], c[5]}}, v.origen};
}

// Columns of m by the tilt that brings its third direction back upright.
Matriz3 Endereza(const Matriz3& m) {
  const float c = m.filas[2].y, s = std::sqrt(std::max(1 - c * c, 0.0f));
  return m * Matriz3({1, 0, 0}, {0, c, s}, {0, -s, c});
}

Matriz3 EnPantalla(const Matriz3& m, uint32_t marcas) {
  if (marcas & ParteMalla::kDeCara) return {{1, 0, 0}, {0, 0, -1}, {0, 1, 0}};
  return marcas & ParteMalla::kSinInclinar ? Endereza(m) : m;
}

void Acerca(VerticeVista& v, const PerspectivaModelo& p) {
  const Vector3 d = p.desplazamiento - p.centro;
  const float z = v.z + d.z;
  if (!(z > 0)) return;
  v.x = (v.x + d.x) * p.focal / z - d.x;
  v.y = (v.y + d.y) * p.focal / z - d.y;
}

// sitioDe gives a part's place on the screen; ejes turns its directions there.
template <class SitioDe>
bool Proyecta(const GEMalla3d& malla, const PosePartes3d& pose, VerticesVista3d& salida, int fila,
              const Matriz3& ejes, const PerspectivaModelo& perspectiva, SitioDe sitioDe) {
  if (fila < 0 || fila >= static_cast<int>(malla.filas.size()) || pose.partes.size() != malla.partes.size())
    return false;
  const FilaMalla& f = malla.filas[static_cast<size_t>(fila)];
  salida.vertices.assign(f.vertices.size(), {});
  salida.caja = {};
  for (size_t i = 0; i < malla.partes.size(); ++i) {
    const FilaMalla::Rango& rango = f.deParte[i];
    if (!pose.Visible(i) || rango.Vacio()) continue;
    const PoseParte& parte = pose.partes[i];
    const Vector3 pivote = malla.partes[i].pivote, sitio = sitioDe(parte.posicion);
    const Matriz3 giro = EnPantalla(ejes * parte.matriz, malla.partes[i].marcas);
    for (size_t k = rango.primero; k < rango.fin; ++k) {
      const Vector3 local = f.vertices[k] - pivote, p = giro * local * pose.escala + sitio;
      VerticeVista& v = salida.vertices[k];
      v = {p.x, p.y, p.z};
      v.visible = true;
      if (perspectiva.activa) Acerca(v, perspectiva);
      v.nivel = parte.posicion.z + pose.escala * (parte.matriz * local).z;
      if (!f.normales.empty()) {
        const Vector3 n = giro * f.normales[k];
        v.u = (n.x + 1) * 32;
        v.v = (n.y + 1) * 32;
      }
      salida.caja.Incluye(Vector3{v.x, v.y, v.z});
    }
  }
  return !salida.caja.Vacia();
}

bool DeFrente(const VerticeVista& a, const VerticeVista& b, const VerticeVista& ultima) {
  return (b.y - a.y) * (ultima.x - a.x) > (ultima.y - a.y) * (b.x - a.x);
}

bool DeFrente(std::span<const EsquinaMalla> cara, const VerticesVista3d& v) {
  return cara.size() >= 3 &&
         DeFrente(v.vertices[cara[0].vertice], v.vertices[cara[1].vertice], v.vertices[cara.back().vertice]);
}

// Without a clipping height the level only has to lie above every threshold.
constexpr uint32_t kNivelLibre = 10;

struct CaraEnOrden {
  uint16_t profundidad;  // of its nearest corner
  uint32_t indice;
};

// The faces that are turned to the viewer; of two as far away, the later one first.
std::vector<CaraEnOrden> LejanasPrimero(const FilaMalla& fila, const VerticesVista3d& v,
                                        const LienzoModelo& lienzo) {
  std::vector<CaraEnOrden> caras;
  caras.reserve(fila.caras.size());
  for (size_t i = fila.caras.size(); i-- > 0;) {
    const auto esquinas = fila.EsquinasDe(fila.caras[i]);
    if (!DeFrente(esquinas, v)) continue;
    float cerca = 65535;
    for (const EsquinaMalla& e : esquinas)
      cerca = std::min(cerca, lienzo.Profundidad(v.vertices[e.vertice].z));
    caras.push_back({static_cast<uint16_t>(std::max(cerca, 0.0f)), static_cast<uint32_t>(i)});
  }
  // By one byte of the depth and then the other, which keeps the order of equals.
  std::vector<CaraEnOrden> otras(caras.size());
  for (const int bits : {0, 8}) {
    const auto cubo = [bits](const CaraEnOrden& c) { return 255u - (c.profundidad >> bits & 255u); };
    std::array<uint32_t, 257> sitio{};
    for (const CaraEnOrden& c : caras) ++sitio[cubo(c) + 1];
    std::partial_sum(sitio.begin(), sitio.end(), sitio.begin());
    for (const CaraEnOrden& c : caras) otras[sitio[cubo(c)]++] = c;
    caras.swap(otras);
  }
  return caras;
}

}  // namespace

bool GEModelo3d::Transforma(const PosePartes3d& pose, VerticesVista3d& salida, int fila,
                            const ProyeccionVista& vista, const PerspectivaModelo& perspectiva) const {
  const Ejes v = EjesDe(vista);
  return Proyecta(malla, pose, salida, fila, v.ejes, perspectiva,
                  [&](const Vector3& p) { return v.ejes * p + v.origen; });
}

bool GEModelo3d::TransformaSombra(const ParametrosDibujo3d& p, const PosePartes3d& pose,
                                  VerticesVista3d& salida, Angulo rumbo, const ProyeccionVista& vista,
                                  const PerspectivaModelo& perspectiva) const {
  const Angulo luz = p.anguloSombra - rumbo;
  const float kx = p.elongacionSombra * static_cast<float>(mates::CosenoDe(luz)),
              ky = p.elongacionSombra * static_cast<float>(mates::SenoDe(luz));
  Ejes v = EjesDe(vista);
  const Vector3 suelo = v.origen + Vector3{0, p.sueloSombra * pose.escala * vista.c[8], 0};
  // Heights move a point along the light in place of up.
  for (Vector3& f : v.ejes.filas) f.z = f.x * kx + f.y * ky;
  return Proyecta(malla, pose, salida, p.filaSombra, v.ejes, perspectiva, [&](const Vector3& q) {
    return v.ejes * Vector3{q.x, q.y, q.z + p.alturaSombra * pose.escala} + suelo;
  });
}

void GEModelo3d::Dibuja(const ParametrosDibujo3d& p, const VerticesVista3d& vertices,
                        const VerticesVista3d* sombra, LienzoModelo& lienzo,
                        const OpcionesDibujo3d& o) const {
  std::vector<Esquina3d> cara;
  // Collects a face's corners; false when it is turned away, like half of them, or when a corner is hidden.
  const auto reune = [&](const FilaMalla& fila, const CaraMalla& c, const VerticesVista3d& v,
                         auto hazEsquina) {
    const auto esquinas = fila.EsquinasDe(c);
    if (!DeFrente(esquinas, v)) return false;
    cara.clear();
    for (const EsquinaMalla& e : esquinas) {
      const VerticeVista& w = v.vertices[e.vertice];
      if (!w.visible) return false;
      cara.push_back(hazEsquina(e, w));
    }
    return true;
  };

  // The row that the vertices were made from.
  const auto filaDe = [this](int i, const VerticesVista3d* v) -> const FilaMalla* {
    if (!v || i < 0 || i >= static_cast<int>(malla.filas.size())) return nullptr;
    const FilaMalla& fila = malla.filas[static_cast<size_t>(i)];
    return fila.vertices.size() == v->vertices.size() ? &fila : nullptr;
  };

  if (const FilaMalla* fila = filaDe(p.filaSombra, sombra)) {
    const uint16_t color = Color565(p.colorSombra);
    const auto esquina = [](const EsquinaMalla&, const VerticeVista& w) { return Esquina3d{w.x, w.y}; };
    for (const CaraMalla& c : fila->caras)
      if (reune(*fila, c, *sombra, esquina))
        RasterizaFondo(lienzo.Hoja(), cara, color, LienzoModelo::kFondoSombra);
  }
  const FilaMalla* fila = filaDe(p.fila, &vertices);
  if (!fila) return;
  const bool reflejos = !fila->normales.empty();
  int antes = -1;
  Textura textura;
  Punto2 corre;
  const auto dibuja = [&](const CaraMalla& c) {
    int material = c.material;
    if (p.otrosMateriales && material >= 0 && material < static_cast<int>(p.otrosMateriales->size()))
      material = (*p.otrosMateriales)[static_cast<size_t>(material)];
    if (material < 0 || material >= materiales->NumMateriales()) return;
    if (material != antes) {
      antes = material;
      textura = (*materiales)[material].GetTextura(o.filaPaleta);
      const auto d = o.modificador && !o.porOrden ? o.modificador->GetDesplazamiento(material) : std::nullopt;
      // Tracks never stop counting how far they ran.
      const auto texeles = [](float recorrido, int lado) {
        return std::fmod(recorrido / 4096 * static_cast<float>(lado - 1), static_cast<float>(lado));
      };
      corre = d ? Punto2{texeles(d->x, textura.ancho), texeles(d->y, textura.alto)} : Punto2{};
    }
    const auto esquina = [&](const EsquinaMalla& e, const VerticeVista& w) {
      const float nivel = p.alturaRecorte > 0 ? std::clamp(std::trunc(w.nivel), 1.0f, 127.0f) : kNivelLibre;
      return Esquina3d{w.x,
                       w.y,
                       lienzo.Profundidad(w.z),
                       nivel,
                       (reflejos ? w.u : e.u) + corre.x,
                       (reflejos ? w.v : e.v) + corre.y};
    };
    if (!reune(*fila, c, vertices, esquina)) return;
    if (o.porOrden)
      RasterizaEncima(lienzo.Hoja(), cara, textura, o.suave ? 2 : 0, kNivelLibre << 24);
    else
      RasterizaTextura(lienzo.Hoja(), cara, textura, o.suave ? 2 : 0, PruebaTramo::EtiquetaEscribe);
  };
  if (o.porOrden)
    for (const CaraEnOrden& c : LejanasPrimero(*fila, vertices, lienzo)) dibuja(fila->caras[c.indice]);
  else
    for (const CaraMalla& c : fila->caras) dibuja(c);
}
