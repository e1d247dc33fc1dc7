// A glowing line around somebody or something, made anew from its picture each time that is painted.
#pragma once

#include <functional>
#include <vector>

#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

class GEItemDibujo;

// How an outline shows what the scenery hides. Light alone is lost on a sunlit wall.
enum class LineaTapada {
  Luz,     // as it shows the rest
  Solida,  // by a solid line, too
  Sola     // by a solid line, and the rest not at all
};

class GEObjetoSilueta final : public GEObjeto3D {
 public:
  enum class Luz {
    Nivel,    // all of it as bright as the level says
    Barrido,  // a bright row that climbs up from its foot, and fades behind it
    Apagada
  };
  // The points of a polygon as a view sees it.
  using Contorno = std::function<std::vector<Punto2>(const ProyeccionVista&)>;

  // Around a part of the item that it is itself a later part of.
  GEObjetoSilueta(const GEItemDibujo& item, size_t parte);
  // Around something that has no picture of its own.
  explicit GEObjetoSilueta(Contorno contorno);

  void PonColor(Rgb c) { color = Color565(c); }
  int LimiteBarrido() const { return masAlta > 0 ? masAlta + 32 : 128; }  // past it nothing is left to see

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  bool PintaSinMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, int detalle) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;

  Luz luz = Luz::Nivel;
  int nivel = 0;            // 0 to 31
  int barrido = 0;          // the bright row, from below
  bool conMascara = false;  // else it is seen through the scenery
  LineaTapada tapada = LineaTapada::Luz;
  bool conAlias;  // softer at its sides; as the game's parameters say

 private:
  class Mancha;
  struct EnVista {
    BufferRaster grafico;
    FiguraVista figura;  // with that picture
    float zoom = 1;
  };

  uint16_t ColorDeFila(int desdeAbajo) const;
  void Construye(const Mancha& mancha, BufferRaster& grafico);

  const GEItemDibujo* item = nullptr;
  size_t parte = 0;
  Contorno contorno;
  uint16_t color = 0;
  int masAlta = 0;
  std::array<EnVista, kVistas> vistas;
};
