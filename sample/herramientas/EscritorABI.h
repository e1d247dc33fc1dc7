// Puts a skeletal model and its animations together to an ".ABI" file of any version.
#pragma once

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/GEModelo3d.h"
#include "Medios/EngineGrafico/VersionModelo.h"

class EscritorABI {
 public:
  EscritorABI(const GEModelo3d& m, const TablaAnimaciones3d& a, const VersionModelo& v)
      : modelo(m), tabla(a), version(v) {
    Texto("LDMB", 4);
    Texto(version.letras, 4);
    std::vector<const CanalAnimacion3d*> canales;
    for (int i = 0; i < tabla.Numero(); ++i)
      for (const CanalAnimacion3d* c : tabla.Get(i)->canales.dePartes)
        if (c) canales.push_back(c);
    Entero(canales.size());
    Entero(tabla.Numero());
    Materiales();
    Malla();
    for (const CanalAnimacion3d* c : canales) version.compacta ? Claves(*c) : Muestras(*c);
    int canal = 0;
    for (int i = 0; i < tabla.Numero(); ++i) Animacion(*tabla.Get(i), canal);
  }

  const std::string& Bytes() const { return bytes; }

 private:
  template <class T>
  void Numero(T v) {
    bytes.append(reinterpret_cast<const char*>(&v), sizeof v);
  }
  void Entero(auto v) { Numero(static_cast<int32_t>(v)); }
  void Corto(float v, float unidades) { Numero(static_cast<int16_t>(std::lround(v * unidades))); }
  void Vector(const Vector3& v) {
    for (const float f : {v.x, v.y, v.z}) Numero(f);
  }
  void Texto(std::string_view t, size_t n) {
    bytes.append(t.substr(0, n)).append(n - std::min(n, t.size()), '\0');
  }

  void Materiales() {
    Entero(modelo.materiales->NumMateriales());
    for (int i = 0; i < modelo.materiales->NumMateriales(); ++i) {
      const MaterialGE& m = (*modelo.materiales)[i];
      Entero(0);
      Entero(m.ancho);
      Entero(m.alto);
      if (version.nombresFilas) Texto(m.nombre, 32);
      for (const Rgb c : m.paleta.Colores())
        for (const uint8_t canal : {c.r, c.g, c.b}) Numero(canal);
      for (int y = 0; y < m.alto; ++y)
        bytes.append(reinterpret_cast<const char*>(&m.texeles[static_cast<size_t>(y * 256)]),
                     static_cast<size_t>(m.ancho));
    }
  }

  void Malla() {
    if (version.marcaTriangulos) Numero(uint8_t{0});
    Entero(modelo.malla.filas.size());
    Entero(modelo.malla.partes.size());
    for (const FilaMalla& f : modelo.malla.filas) {
      Entero(f.vertices.size());
      Entero(f.caras.size());
      if (version.nombresFilas) Texto(f.nombre, 32);
      for (const Vector3& v : f.vertices) Vector(v);
      for (const CaraMalla& c : f.caras) Cara(f, c);
      for (const FilaMalla::Rango& r : f.deParte) {
        Entero(r.primero);
        Entero(r.fin);
      }
    }
    for (const ParteMalla& p : modelo.malla.partes) {
      Entero(p.padre);
      Vector(p.pivote);
      if (version.nombresPartes) Texto(p.nombre, 32);
      if (version.reservaPartes) Entero(0);
    }
  }

  void Cara(const FilaMalla& f, const CaraMalla& c) {
    const auto esquinas = f.EsquinasDe(c);
    const MaterialGE& m = (*modelo.materiales)[c.material];
    if (version.compacta) {
      Numero(static_cast<uint8_t>(c.cuenta));
      Numero(static_cast<uint8_t>(c.material));
    } else {
      Entero(c.cuenta);
      Entero(c.material);
    }
    for (auto e = esquinas.rbegin(); e != esquinas.rend(); ++e) {
      const float u = (e->u - 0.5f) / static_cast<float>(std::max(m.ancho - 1, 1)),
                  v = (e->v - 0.5f) / static_cast<float>(std::max(m.alto - 1, 1));
      if (version.compacta) {
        Numero(static_cast<uint16_t>(e->vertice));
        Corto(u, 4096);
        Corto(v, 4096);
      } else {
        Entero(e->vertice);
        Numero(std::round(u * 4096) / 4096);
        Numero(std::round(v * 4096) / 4096);
      }
    }
  }

  void Claves(const CanalAnimacion3d& c) {
    Entero(c.posiciones.size());
    for (const auto& [frame, p] : c.posiciones) {
      Numero(static_cast<uint8_t>(frame));
      for (const float v : {p.x, p.y, p.z}) Corto(v, 256);
    }
    Entero(c.rotaciones.size());
    for (const auto& [frame, q] : c.rotaciones) {
      Numero(static_cast<uint8_t>(frame));
      for (const float v : {q.x, q.y, q.z, q.w}) Corto(v, 32767);
    }
  }

  // One for each frame from the first key to the last.
  void Muestras(const CanalAnimacion3d& c) {
    TablaCanales3d t;
    t.dePartes = {&c};
    const float fin = std::max(c.posiciones.empty() ? 0 : c.posiciones.back().frame,
                               c.rotaciones.empty() ? 0 : c.rotaciones.back().frame);
    Entero(fin + 1);
    for (float f = 0; f <= fin; ++f) {
      const Cuaternion q = t.GetRotacion(0, {f});
      Numero(f);
      Entero(0);
      Vector(t.GetPosicion(0, {f}));
      for (const float v : {q.x, q.y, q.z, q.w}) Numero(v);
    }
  }

  void Animacion(const Animacion3d& a, int& canal) {
    Texto(a.nombre, 32);
    Entero(a.frames - version.framesDeMenos);
    bytes.append(8, '\0');
    Entero(a.rebota ? 2 : 0);
    bytes.append(12, '\0');
    const auto& partes = a.canales.dePartes;
    Entero(std::ranges::count_if(partes, [](auto* c) { return c != nullptr; }));
    for (size_t i = 0; i < partes.size(); ++i) {
      if (!partes[i]) continue;
      Entero(i);
      Entero(canal++);
    }
  }

  const GEModelo3d& modelo;
  const TablaAnimaciones3d& tabla;
  const VersionModelo& version;
  std::string bytes;
};
