// A rope or a wire between two points of the world, wherever its item stands.
#pragma once

#include <optional>

#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"

class GEObjetoLinea final : public GEObjeto3D {
 public:
  // Without a colour it is twisted of browns. The light is null by day; a shadow is translucent.
  GEObjetoLinea(const Vector3& a, const Vector3& b, std::optional<Rgb> color, const TransformacionColor* luz,
                bool translucida);

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

 private:
  struct EnVista {
    BufferRaster grafico;
    PuntoEntero2 tramo;  // from end to end, as the picture has it
    float zoom = 1;
  };

  void Dibuja(BufferRaster& grafico, PuntoEntero2 tramo);

  Vector3 desde, hasta;
  PaletaGrafica paleta;
  bool translucida;
  std::array<EnVista, kVistas> vistas;
};
