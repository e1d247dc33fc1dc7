// The ring in which a noise spreads over the ground.
#pragma once

#include "Medios/EngineGrafico/ConjuntoOndas.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

class GEObjetoOndaSonido final : public GEObjeto3D {
 public:
  // The waves are the mission's.
  GEObjetoOndaSonido(const ConjuntoOndas& o, float r) : ondas(o), radio(r) {}

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

  int fase = 0;  // of the wave, 0 to 10: its owner moves it on

 private:
  const ConjuntoOndas& ondas;
  float radio;
  std::array<Punto2, kVistas> centros;
  std::array<float, kVistas> escalas{};  // in which each view last saw it
  float zoom = 1;                        // of the last PreparaVista
  BufferRaster grafico;
};
