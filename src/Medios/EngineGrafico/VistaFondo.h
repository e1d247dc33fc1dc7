// One viewer's view of a scenario: from where it is seen, and the painting of all that is seen from there.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/BloqueProfundidad.h"
#include "Medios/EngineGrafico/GEObjeto3D.h"
#include "Medios/EngineGrafico/Lluvia.h"
#include "Medios/EngineGrafico/MascaraCompuesta.h"
#include "Medios/EngineGrafico/Nieve.h"

class AreaDibujo;
class CacheImagenDinamica;
class GEFondo3D;
class GEItemDibujo;
class Grafico;
struct CamaraFondo;
struct ObjetoProfundidad;
struct ZonaVistaAdicional;

struct OpcionesPintura {
  bool sinOrden = false;  // paint things in the order in which they were made
  bool sinImagen = false, sinObjetos = false, sinMascaras = false;
  int carga = 0;  // see CargaDibujo
};

// Made and ended by the background. Points of the picture are what the projection makes of points of the
// world.
class VistaFondo {
 public:
  explicit VistaFondo(GEFondo3D& f);
  ~VistaFondo();

  // --- Where it looks from ---
  void PonCamara(int i);  // one of the background's; none for a number out of range
  void PonAngulos(Angulo giro, Angulo inclinacion, Punto2 origen = {});  // no camera, but a look of its own
  const CamaraVista& GetVista() const { return vista; }
  const ProyeccionVista& GetProyeccion() const { return vista.proyeccion; }
  int GetCamara() const;  // -1 without one

  // --- What part of it ---
  void PonTamano(int anchoPixeles, int altoPixeles);
  // The picture point at the top left, and pixels a picture point.
  void PonPosicion(Punto2 esquina, float escala);
  // The size in which a mesh is drawn, before it is stretched to the view's.
  void PonZoom(float z) { zoom = z; }
  void CentraEnPunto(const Vector3& p);
  const DesplazamientoVista& GetEscala() const { return mapa; }

  Punto2 MundoAPantalla(const Vector3& p) const { return mapa.En(GetProyeccion().Proyecta(p)); }
  Vector3 PantallaAMundo(Punto2 pixel, float z) const {
    return GetProyeccion().DesproyectaAltura(mapa.DesdePantalla(pixel), z);
  }
  Vector3 PuntoCentral() const;  // of the ground at height 0
  Rect GetRectVisible() const;   // of the picture
  Rect GetRectImagen() const;    // the whole picture; empty without one
  // Whether there is a picture for this one of NivelesZoom; enlarged ones need none of their own.
  bool TieneNivel(int nivelZoom) const;

  // --- Painting ---
  // A held view keeps its state, but nothing is made ready for it.
  void PonRetenida(bool si) { retenida = si; }
  bool EsRetenida() const { return retenida; }
  void PonMezclada(bool si) { mezclada = si; }  // over what is there already, for a soft change

  bool EstaLista() const;  // false while a streamed picture that has just been turned to is being read
  bool PintadaEn(int selloFrame) const { return sello == selloFrame; }
  // Leaves the area as it is until it is ready.
  // The frame's number is another one each time; things remember in which one they were seen.
  // Answers how many milliseconds the things in it took, for CargaDibujo; none over a mesh, or without any.
  std::optional<double> Pinta(const AreaDibujo& area, int selloFrame, const OpcionesPintura& opciones = {});

  // Once a tick while it rains: asks whether there is ground at some points of the picture, where drops fall.
  void Salpica(const std::function<bool(Punto2)>& haySuelo);

  // --- For developers, over what Pinta has painted ---
  void TrazaOrden(const AreaDibujo& area);      // of the things: their room, and when they were painted
  void TrazaMascaras(const AreaDibujo& area);   // what the scenery can hide
  void TrazaElementos(const AreaDibujo& area);  // the room that the scenery takes up
  void TrazaElemento(const AreaDibujo& area, const ObjetoProfundidad& objeto);

  // --- For the background ---
  void ActualizaClima();  // once a tick
  // Once a frame: views of the same camera have the same number, below GEObjeto3D::kVistas.
  void Actualiza(size_t numero);

 private:
  friend class GEFondo3D;
  struct Pasada;

  void PintaImagen(const AreaDibujo& area, const CamaraFondo& camara);
  void PintaEntera(const AreaDibujo& area, Punto2 esquina, float escala, const Grafico& g) const;
  void PintaTeselas(const AreaDibujo& area, Punto2 esquina, bool conLuz, bool mezcla);  // with their water
  bool PreparaAgua(bool conLuz);                                                        // false without any
  void PintaMalla(const AreaDibujo& area);
  void PintaMallaDeDia(const AreaDibujo& area, Punto2 desde);
  void PreparaMalla();
  std::unique_ptr<MascaraGrafica> MascaraMalla(const GEItemDibujo& item) const;
  void PintaSprites(const AreaDibujo& area, const CamaraFondo& camara);
  void PintaClima(const AreaDibujo& area, const CamaraFondo& camara);
  std::vector<GEItemDibujo*> ItemsVisibles(int capa, bool ordenados) const;
  void PintaLuces(const AreaDibujo& area, bool conMascaras);
  void PintaLista(const AreaDibujo& area, const Pasada& pasada);
  bool SeVePor(const ZonaVistaAdicional& zona, const GEItemDibujo& item) const;
  void PreparaItem(GEItemDibujo& item);
  void AdelantaItems(std::span<GEItemDibujo* const> items);
  void PintaItem(const AreaDibujo& area, GEItemDibujo& item, bool conMascaras);
  void PonPiezasDelante(const ContornoVista& contorno, const Rect& r);

  GEFondo3D& fondo;
  const CamaraFondo* camara = nullptr;
  CamaraVista vista{0, 1u << 30};
  DesplazamientoVista mapa;
  float zoom = 1;
  int ancho = 0, alto = 0;
  std::unique_ptr<CacheImagenDinamica> teselas;  // of a streamed picture
  bool esperaImagen = false;
  bool retenida = false, mezclada = false;
  int carga = 0;
  size_t ranura = 0;
  int sello = 0;

  MascaraCompuesta mascara;  // the scenery in front of the thing being painted

  Nieve nieve;
  Lluvia lluvia;

  // A part of the mesh as it is seen from here, and what it was drawn from.
  BloqueProfundidad bloque;
  struct EstadoMalla {
    Angulo giro = 0, inclinacion = 0;
    Vector3 origen;
    float zoom = 0;
    uint64_t visibles = 0, alFondo = 0;
    bool operator==(const EstadoMalla&) const = default;
  };
  EstadoMalla dibujada;
  Rect dibujado;
  // The same part without the light of the night, once a lamp has asked for it.
  BloqueProfundidad bloqueDeDia;
  bool hayBloqueDeDia = false;
};
