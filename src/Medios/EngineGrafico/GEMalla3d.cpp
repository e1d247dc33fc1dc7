#include "Medios/EngineGrafico/GEMalla3d.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/VersionModelo.h"

namespace {

void LeeCara(LectorBytes& lector, const VersionModelo& version, bool soloTriangulos,
             std::span<const GEMalla3d::MaterialFichero> materiales, FilaMalla& fila) {
  const size_t cuenta = version.compacta ? lector.U8() : LeeCuenta(lector, 12, "corners");
  const uint32_t numero = version.compacta ? lector.U8() : lector.U32();
  if (cuenta == 0) throw std::runtime_error("it has a face without corners");
  const auto material = numero < materiales.size() ? materiales[numero] : GEMalla3d::MaterialFichero{};

  std::vector<EsquinaMalla> leidas(cuenta);
  for (EsquinaMalla& e : leidas) {
    e.vertice = version.compacta ? lector.U16() : lector.U32();
    if (e.vertice >= fila.vertices.size()) throw std::runtime_error("a face names a vertex that isn't there");
    // The file has 4096ths; 0 is the middle of the first texel and 4096 that of the last one.
    const auto texel = [&](int lado) {
      const int t = version.compacta ? lector.Lee<int16_t>()
                                     : static_cast<int16_t>(mates::AEntero(lector.F32() * 4096.0));
      return static_cast<float>(t * (lado - 1)) / 4096 + 0.5f;
    };
    e.u = texel(material.ancho);
    e.v = texel(material.alto);
  }
  std::ranges::reverse(leidas);  // the file has them clockwise
  if (soloTriangulos && leidas.size() > 3) leidas.resize(3);
  fila.caras.push_back(
      {static_cast<uint32_t>(fila.esquinas.size()), static_cast<int>(leidas.size()), material.indice});
  fila.esquinas.insert(fila.esquinas.end(), leidas.begin(), leidas.end());
}

FilaMalla LeeFila(LectorBytes& lector, const VersionModelo& version, bool soloTriangulos, size_t partes,
                  std::span<const GEMalla3d::MaterialFichero> materiales) {
  FilaMalla fila;
  const size_t vertices = LeeCuenta(lector, 12, "vertices"),
               caras = LeeCuenta(lector, version.compacta ? 8 : 20, "faces");
  if (version.nombresFilas) fila.nombre = lector.Texto(32);
  fila.vertices.resize(vertices);
  for (Vector3& v : fila.vertices) v = LeeVector(lector);
  fila.caras.reserve(caras);
  for (size_t i = 0; i < caras; ++i) LeeCara(lector, version, soloTriangulos, materiales, fila);
  fila.deParte.resize(partes);
  for (FilaMalla::Rango& r : fila.deParte) {
    r.primero = lector.U32();
    r.fin = lector.U32();
    if (r.primero == r.fin)
      r = {};  // it moves none, whatever the two numbers are
    else if (r.primero > r.fin || r.fin > vertices)
      throw std::runtime_error("a part has vertices that aren't there");
  }
  return fila;
}

int Busca(const auto& elementos, std::string_view nombre) {
  const auto e =
      std::ranges::find_if(elementos, [&](const auto& x) { return IgualSinCaja(x.nombre, nombre); });
  return e == elementos.end() ? -1 : static_cast<int>(e - elementos.begin());
}

}  // namespace

void GEMalla3d::Lee(LectorBytes& lector, const VersionModelo& version,
                    std::span<const MaterialFichero> materiales) {
  const bool soloTriangulos = version.marcaTriangulos && lector.U8() != 0;
  const size_t numFilas = LeeCuenta(lector, 8, "meshes"), numPartes = LeeCuenta(lector, 16, "parts");
  if (numPartes > kMaxPartes) throw std::runtime_error("it has more than 64 parts");
  for (size_t i = 0; i < numFilas; ++i)
    filas.push_back(LeeFila(lector, version, soloTriangulos, numPartes, materiales));
  for (size_t i = 0; i < numPartes; ++i) {
    ParteMalla p;
    p.padre = lector.I32();
    p.pivote = LeeVector(lector);
    if (version.nombresPartes) p.nombre = lector.Texto(32);
    if (version.reservaPartes) lector.U32();
    if (p.padre >= static_cast<int>(i)) throw std::runtime_error("a part stands before its parent");
    partes.push_back(p);
  }
}

void GEMalla3d::CalculaNormales() {
  for (FilaMalla& fila : filas) {
    fila.normales.assign(fila.vertices.size(), {});
    for (const CaraMalla& cara : fila.caras) {
      const auto esquinas = fila.EsquinasDe(cara);
      if (esquinas.size() < 3) continue;
      const Vector3 a = fila.vertices[esquinas[0].vertice], b = fila.vertices[esquinas[1].vertice] - a,
                    c = fila.vertices[esquinas[2].vertice] - a;
      const Vector3 n =
          mates::VectorUnitario({b.y * c.z - b.z * c.y, b.z * c.x - b.x * c.z, b.x * c.y - b.y * c.x});
      for (size_t i = 0; i < esquinas.size(); ++i) {
        // Once for each vertex, even if the face has it twice.
        const auto antes = esquinas.first(i);
        const uint32_t v = esquinas[i].vertice;
        if (std::ranges::none_of(antes, [v](const EsquinaMalla& e) { return e.vertice == v; }))
          fila.normales[v] = fila.normales[v] + n;
      }
    }
    for (Vector3& n : fila.normales) n = mates::VectorUnitario(n);
  }
}

int GEMalla3d::BuscaParte(std::string_view nombre) const {
  return filas.empty() ? -1 : Busca(partes, nombre);
}
int GEMalla3d::BuscaFila(std::string_view nombre) const { return Busca(filas, nombre); }
