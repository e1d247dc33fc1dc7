// What can be drawn into a scene: the parts of a draw item, which says where they stand and in which order
// they are painted. Each viewer's view asks every object first to prepare itself, then to paint without a
// mask into whatever it keeps for itself, and at last to paint on the screen through the mask of the scenery
// in front of it.
#pragma once

#include <array>
#include <cmath>
#include <optional>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/PlanoProfundidad.h"
#include "Medios/LibreriaGrafica/CopiaEscena.h"

class AreaDibujo;
class Grafico;
class MascaraGrafica;

// How large a view shows its scene, and how large its mask is.
struct EscalaVista {
  bool invalida = false;  // what was kept of the view is out of date
  float zoom = 1, zoomMascara = 1;
  int carga = 0;  // see CargaDibujo: the higher, the coarser may be drawn what moves
};

// The smallest rectangle of whole pixels around one that is so many times as large.
Rect Escalado(const Rect& r, float escala);

// The picture that an object shows in a view.
struct FiguraVista {
  const Grafico* grafico = nullptr;
  Punto2 punto{};    // where its hot spot is projected
  float escala = 1;  // projected points for one of its pixels
  int nivelMascara = 0;
  float escalaMascara = 1;
};

// Where a projected point lies on the drawing area.
struct DesplazamientoVista {
  Punto2 desde;
  float escala = 1;
  const CopiaEscena* escenaDeDia = nullptr;  // what lamps bring out at night, where the scene has it
  bool operator==(const DesplazamientoVista&) const = default;
  Punto2 En(Punto2 p) const { return (p - desde) * escala; }
  Punto2 DesdePantalla(Punto2 pixel) const { return pixel * (1 / escala) + desde; }
};

class GEObjeto3D {
 public:
  static constexpr size_t kVistas = 8;

  virtual ~GEObjeto3D() = default;

  // The stamp is another one in each frame.
  virtual bool PreparaVista(size_t vista, const CamaraVista& camara, const Vector3& posicion, Angulo angulo,
                            const EscalaVista& escala, int sello) = 0;

  // What it covers, on the screen and on the mask; nothing while there is nothing to paint.
  virtual std::optional<Rect> GetRectVista(size_t vista) const { return Lleno(enPantalla[vista]); }
  virtual std::optional<Rect> GetRectPintado(size_t vista) const { return Lleno(enMascara[vista]); }

  // Does the work of the next paint without a mask, and answers as that will. Several threads do this at
  // once, each for another item: it changes only the object itself, and reads of others only what no Adelanta
  // changes.
  virtual bool Adelanta(size_t /*vista*/, const CamaraVista&, int /*detalle*/) { return true; }

  // False when it had to be drawn anew. detalle: 0 draws all of it, 1 and 2 half and a quarter of its size.
  virtual bool PintaSinMascara(const AreaDibujo&, size_t /*vista*/, const CamaraVista&,
                               const DesplazamientoVista&, int /*detalle*/) {
    return true;
  }
  virtual void PintaConMascara(const AreaDibujo& area, size_t vista, const CamaraVista& camara,
                               const DesplazamientoVista& desplazamiento, MascaraGrafica* mascara) = 0;
  virtual FiguraVista GetFigura(size_t /*vista*/) { return {}; }  // after it was painted without a mask

  // For those that keep pictures of themselves.
  virtual void AvisaCambio() {}                    // the pictures are out of date
  virtual void PonCacheModo0(int /*entradas*/) {}  // keep so many, for a motion that repeats
  virtual void PonCacheDefecto() {}                // keep one for each view
  virtual void ReservaCapturas() {}                // leave a blurred trail from now on
  virtual void LiberaCapturas() {}                 // or no longer

  int modo = 0;  // its palette's row: 0 plain, 2 in the mission's mood; nothing asks for the others
  std::optional<int> marca;  // so many parts of 32 of it are seen, when it fades

 protected:
  static std::optional<Rect> Lleno(const Rect& r) { return r.ancho > 0 ? std::optional(r) : std::nullopt; }

  std::array<Rect, kVistas> enPantalla{}, enMascara{};
};
