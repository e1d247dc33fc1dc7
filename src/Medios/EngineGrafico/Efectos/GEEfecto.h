// A particle effect: a few channels that emit small coloured squares. Its owner ticks it, and a
// GEObjetoEfecto shows it.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Medios/EngineGrafico/Efectos/CanalEfecto.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"

// Where an effect is painted.
struct VistaEfecto {
  const AreaDibujo& area;
  const ProyeccionVista& proyeccion;
  const DesplazamientoVista& desplazamiento;
  MascaraGrafica* mascara;  // null when nothing hides it
  Rect enMascara;           // where that is positioned
  float zoom;               // pixels of the mask for one point of the picture
};

class GEEfecto {
 public:
  virtual ~GEEfecto() = default;

  // It begins as one that has ended.
  void Arranca() { emite = true, terminado = false; }
  void Para() { emite = false; }  // its particles live on
  void Reinicia();                // they don't
  bool EnMarcha() const { return emite; }
  bool HaTerminado() const { return terminado; }

  // Of all channels.
  void PonPosicion(const Vector3& p);
  void PonVelocidad(const Vector3& v);
  void PonPlanoChoque(const std::optional<PlanoChoque>& plano);

  virtual void Actualiza();  // once a tick
  std::span<const CanalEfecto> Canales() const { return canales; }

  Rect GetRect(const ProyeccionVista& proyeccion) const;  // empty without particles
  void Pinta(const VistaEfecto& vista) const;

 protected:
  // One that ends by itself does so with its last particle, although nobody stopped it.
  explicit GEEfecto(const std::vector<ParametrosCanal>& parametros, bool acabaSolo = false);

  // Of a particle that is seen at a point of the picture.
  virtual Rect RectParticula(const PlantillaParticula& plantilla, const Particula& p, Punto2 en) const;
  virtual void PintaParticula(const VistaEfecto& vista, const PlantillaParticula& plantilla,
                              const Particula& p, Punto2 en) const;

  std::vector<CanalEfecto> canales;
  GeneradorAleatorio azar;

 private:
  bool acabaSolo, emite = false, terminado = true;
};
