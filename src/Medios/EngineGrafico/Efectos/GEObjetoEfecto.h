// Shows a particle effect in the scene. The particles are where they are in the world, wherever the item
// stands.
#pragma once

#include <memory>

#include "Medios/EngineGrafico/GEObjeto3D.h"

class GEEfecto;

class GEObjetoEfecto final : public GEObjeto3D {
 public:
  explicit GEObjetoEfecto(std::shared_ptr<const GEEfecto> e) : efecto(std::move(e)) {}

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

 private:
  std::shared_ptr<const GEEfecto> efecto;
  std::array<float, kVistas> zooms{};
};
