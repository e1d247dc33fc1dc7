// The light that a lamp throws on the ground at night.
#pragma once

#include "Medios/EngineGrafico/GEObjeto3D.h"

class GEObjetoConoLuz final : public GEObjeto3D {
 public:
  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

  bool encendido = true;
  float semiancho = 0;
  float largo = 0;  // beyond a square, in half widths

 private:
  std::array<std::array<Punto2, 4>, kVistas> esquinas;
  float zoom = 1;
};
