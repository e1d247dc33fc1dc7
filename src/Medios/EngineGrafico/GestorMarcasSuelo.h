// Footprints and scorch marks on the ground of a scenario, which fade as time goes by.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class AreaDibujo;
class FlujoMemoria;
class Grafico;
struct CamaraFondo;
struct DesplazamientoVista;

class GestorMarcasSuelo {
 public:
  static constexpr size_t kMaxPisadas = 300, kMaxExplosiones = 50;

  // Lives are counted in ticks; a mark with a negative one stays. When there are too many, the one that would
  // end first makes room.
  void AnadePisada(const Vector3& donde, Angulo rumbo, uint8_t tono, int vida);
  // The picture, of palette indexes, isn't owned; null leaves no mark.
  void AnadeExplosion(const Vector3& donde, const Grafico* grafico, int vida);
  void Actualiza();  // once a tick

  void Pinta(const AreaDibujo& area, const CamaraFondo& camara, const DesplazamientoVista& mapa);
  void OlvidaImagenes();  // the scenery in front of them has changed

  void Serializa(FlujoMemoria& flujo);  // footprints only

 private:
  // A mark as a camera sees it, without what scenery hides.
  struct Imagen {
    GraficoPixels grafico;
    PuntoEntero2 esquina;
  };
  struct Marca {
    Vector3 posicion;
    Angulo rumbo = 0;
    uint8_t tono = 0;
    int vida = 0;
    const Grafico* explosion = nullptr;                    // null for a footprint
    std::array<std::unique_ptr<Imagen>, 8> imagenes = {};  // by camera
  };

  static void Anade(std::vector<Marca>& marcas, size_t maximo, Marca marca);
  static std::unique_ptr<Imagen> HazImagen(const Marca& m, const CamaraFondo& camara);

  std::vector<Marca> pisadas, explosiones;
};
