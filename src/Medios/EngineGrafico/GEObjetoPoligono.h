// A flat polygon in one colour in the scene: a mark on the ground, a stretch of a route.
#pragma once

#include <vector>

#include "Medios/EngineGrafico/GEObjeto3D.h"

class GEObjetoPoligono final : public GEObjeto3D {
 public:
  // Convex. Points are relative to where the item stands, but for elevacion above it. Draw modes are those of
  // AreaDibujo::RellenaRect.
  GEObjetoPoligono(std::vector<Vector3> p, uint16_t c, unsigned m, float elevacion = 0)
      : puntos(std::move(p)), color(c), modoDibujo(m), altura(elevacion) {}

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

 private:
  std::vector<Vector3> puntos;
  std::array<std::vector<Punto2>, kVistas> proyectados;
  uint16_t color;
  unsigned modoDibujo;
  float altura;
  float zoom = 1;
};
