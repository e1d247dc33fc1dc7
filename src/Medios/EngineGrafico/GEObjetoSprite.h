// A picture that stands in the scene; or several, of which each view shows the one for the side it looks
// from.
#pragma once

#include <memory>
#include <vector>

#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class Grafico;

class GEObjetoSprite final : public GEObjeto3D {
 public:
  enum class Tapado {
    Siempre,           // by the scenery in front of it
    SiElCentroLoEsta,  // else not at all
    Nunca
  };

  GEObjetoSprite();
  ~GEObjetoSprite() override;

  // Not owned. Of n pictures, picture i shows it from i times 360 / n degrees.
  void PonGrafico(const Grafico* g) { graficos.assign(g ? 1 : 0, g); }
  void PonDirecciones(std::vector<const Grafico*> g) { graficos = std::move(g); }

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;
  FiguraVista GetFigura(size_t vista) override;

  Angulo anguloBase = 0;
  Vector3 sitio;  // from where the item stands; turns with it
  float escala = 1;
  unsigned modoDibujo = kSolido;
  bool soloFigura = false;  // it isn't painted, but may be outlined
  Tapado tapado = Tapado::Siempre;
  unsigned filaPaleta = 0, filaResaltado = 0;  // the second is added while it is highlighted

 private:
  const Grafico* EnSuEscala(const Grafico& g);

  std::vector<const Grafico*> graficos;
  std::array<const Grafico*, kVistas> enVista{};
  float zoom = 1;

  // The picture in its scale, as long as neither changes.
  std::unique_ptr<Grafico> copia;
  const Grafico* copiaDe = nullptr;
  float escalaCopia = 0;
};
