// A skeletal model in the scene: a person, an animal, a vehicle. It is drawn into a picture, which the views
// then show. Others can ride on it, and are drawn into its picture.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Medios/EngineGrafico/GEAnimCache.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class GEItemDibujo;

class GEObjetoEsqueleto final : public GEObjeto3D {
 public:
  static constexpr size_t kMaxHijos = 8;

  GEObjetoEsqueleto() = default;
  ~GEObjetoEsqueleto() override;
  GEObjetoEsqueleto(const GEObjetoEsqueleto&) = delete;
  GEObjetoEsqueleto& operator=(const GEObjetoEsqueleto&) = delete;

  // What it shows from now on, which has to live as long; null for nothing. Its owner says so every tick.
  void PonModelo(const GEModelo3d* m, const ParametrosDibujo3d& p = {}, const ModificadorPose* mod = nullptr);

  // The other one, which the item holds, moves with its own item but is drawn with this one. False when there
  // are too many already, or when this one rides on it.
  bool AnadeHijo(GEItemDibujo& item, GEObjetoEsqueleto& objeto);
  bool QuitaHijo(GEObjetoEsqueleto& objeto);

  bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                    const EscalaVista& escala, int sello) override;
  bool Adelanta(size_t vista, const CamaraVista& camara, int detalle) override;
  bool PintaSinMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, int detalle) override;
  void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                       const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) override;
  FiguraVista GetFigura(size_t vista) override;

  void AvisaCambio() override { cache.Vacia(); }
  void PonCacheModo0(int entradas) override { cache.PonEntradas(entradas); }
  void PonCacheDefecto() override { cache.PonEntradas(0); }
  void ReservaCapturas() override;
  void LiberaCapturas() override { estela.reset(); }

  Vector3 desplazamientoRaiz;          // taken away from where the animation puts the model
  PerspectivaModelo perspectiva;       // usually none
  float escala = 1;                    // of the finished picture
  bool siempreConProfundidad = false;  // however slow the machine is

 private:
  struct Hijo {
    GEItemDibujo* item;
    GEObjetoEsqueleto* objeto;
  };
  struct EnVista {
    bool cambia = true;  // its owner doesn't vouch that it looks as before
    bool suave = true, sinProfundidad = false;
    float zoom = 1;
    int sello = 0;
    Punto2 esquina;  // where the picture's hot spot belongs
    const GEAnimCache::Cuadro* cuadro = nullptr;
    std::optional<bool> adelantado;  // the picture is ready for the next paint, and whether it served again
  };
  // What a view showed where this object was, in the frame before.
  struct Captura {
    GraficoPixels grafico;
    Rect sitio;
    DesplazamientoVista desplazamiento;
    int sello = 0;
  };
  struct Posado;
  class Taller;

  bool PreparaCuadro(size_t vista, const CamaraVista& camara, int detalle);
  void Posa(Taller& taller, const CamaraVista& camara, const Vector3& origen, float zoom) const;
  void Dibuja(BufferRaster& grafico, const CamaraVista& camara, const Vector3& origen, float zoom,
              const OpcionesDibujo3d& opciones) const;
  const ModificadorPose* Modificador() const { return cache.Compartida() ? nullptr : modificador; }

  const GEModelo3d* modelo = nullptr;
  ParametrosDibujo3d parametros;
  const ModificadorPose* modificador = nullptr;

  GEObjetoEsqueleto* padre = nullptr;
  std::vector<Hijo> hijos;

  Vector3 posicion;
  Angulo rumbo = 0;
  std::array<EnVista, kVistas> vistas;
  GEAnimCache cache;
  std::unique_ptr<std::array<Captura, kVistas>> estela;
};
