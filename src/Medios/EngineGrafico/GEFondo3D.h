// The background of a scenario, and the place of everything that is drawn over it.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/CamaraFondo.h"
#include "Medios/EngineGrafico/CapaEscena.h"
#include "Medios/EngineGrafico/ElementosFondo.h"
#include "Medios/EngineGrafico/GestorMarcasSuelo.h"
#include "Medios/EngineGrafico/MallaFondo.h"
#include "Medios/EngineGrafico/TablaAgua.h"

class CargaDinamica;
class ControlClima;
class Cuadrilla;
class GEItemDibujo;
class ImagenDinamica;
class LectorCamaras;
class TransformacionColor;
class VistaFondo;
struct ZonaVistaAdicional;

// The files of a scenario that was drawn beforehand; only the first one must be there.
struct FicherosFondo {
  std::string camaras, agua, elementos;
  std::string paletaNocheAgua;  // the name of a palette, not of a file
  std::function<void(size_t hechos, size_t total)> alAvanzar = [](size_t, size_t) {};  // as it loads
};

class GEFondo3D {
 public:
  using Items = std::vector<std::unique_ptr<GEItemDibujo>>;

  GEFondo3D();
  ~GEFondo3D();
  GEFondo3D(const GEFondo3D&) = delete;
  GEFondo3D& operator=(const GEFondo3D&) = delete;

  // False, and reported, when there is no camera file to be read.
  bool Carga(const FicherosFondo& ficheros);
  // Streams its picture from then on, in place of those in the camera file. The loader outlives the
  // background.
  void PonImagenDinamica(std::shared_ptr<ImagenDinamica> imagen, CargaDinamica& carga);
  // The same for a scenario that isn't drawn beforehand: each view draws its mesh. The light is null by day.
  bool CargaMalla(std::string_view ficheroMalla, const TransformacionColor* luzMalla);

  // --- Cameras: fixed points of view. The last one may be special: changes don't show in it. ---
  int NumCamaras() const { return static_cast<int>(camaras.size()); }
  bool UltimaEspecial() const { return !camaras.empty() && camaras.back().especial; }
  // Null out of range. Its picture is loaded on the first call, if it wasn't before.
  const CamaraFondo* GetCamara(int i);
  // From where it looks; null out of range. A mesh has no cameras of its own, but may be seen from straight
  // above and from four sides.
  const CamaraVista* GetVista(int i) const;

  // --- Views, one for each viewer that shows the scenario ---
  VistaFondo& CreaVista();
  void DestruyeVista(VistaFondo& vista);
  bool HayVistasActivas() const;   // that aren't held
  Cuadrilla* cuadrilla = nullptr;  // helps them to draw figures; without one they do it alone

  // --- Things to draw, each in a layer (CapaEscena) ---
  GEItemDibujo& CreaItem(int capa);
  void DestruyeItem(GEItemDibujo& item);
  void CambiaCapaItem(GEItemDibujo& item, int capa);
  void TrasladaItem(GEItemDibujo& item, GEFondo3D& otro);  // to the same layer there
  std::unique_ptr<GEItemDibujo> SacaItem(GEItemDibujo& item);
  void MeteItem(std::unique_ptr<GEItemDibujo> item);                         // into the layer that it names
  const std::vector<ObjetoProfundidad>& Objetos() const { return objetos; }  // bodies of the scenery
  const Items& GetItems(int capa) const { return items[static_cast<size_t>(capa)]; }

  // --- Changes of the scenery, by the number of its element ---
  int IndiceElemento(std::string_view nombre) const { return elementos.BuscaPorNombre(nombre); }
  void PonElemento(int elemento, bool si);
  void CambiaImagen(uint32_t cambio);  // in a streamed picture, by the number that its file gives it
  const std::vector<int>& ElementosActivos() const { return elementos.Activos(); }

  GestorMarcasSuelo marcas;
  MallaFondo* GetMalla() { return malla.get(); }  // null without one

  // --- Its mood ---
  void PonLuz(const TransformacionColor* luz, bool tambienAgua);  // null by day
  const TransformacionColor* GetLuz() const { return luz; }
  void PonModoLuz(int modo);  // for the things in it; 0 by day, 1 at night
  int GetModoLuz() const { return modoLuz; }
  ControlClima* clima = nullptr;  // the scenario's, when it has any
  uint16_t colorFondo = 0;        // around the picture
  bool ondulado = false;          // the picture sways, as if seen through water

  // --- Water ---
  void PonVelocidadAgua(int camara, std::string_view malla, Punto2 velocidad);
  void PonAguaSustituta();  // from the file of the same name with _SUST at its end

  // --- Other backgrounds that are seen in this one ---
  void EnlazaFondo(GEFondo3D& otro, const ZonaVistaAdicional& zona);

  void Actualiza();      // once a tick
  void QuitaEfimeros();  // as a tick does: views and lines of sight
  // Once a frame, before painting. The cameras that views of other backgrounds use come first.
  void PreparaVistas(std::vector<const CamaraFondo*>& enUso);
  void MarcaItemsRepintar();
  void AvanzaEstadosItems(int selloFrame);  // once a frame, after painting

 private:
  friend class VistaFondo;
  struct Enlace {
    GEFondo3D* fondo;
    std::vector<const ZonaVistaAdicional*> zonas;  // it is seen through any of them
  };
  struct VelocidadAgua {
    int camara;
    std::string malla;
    Punto2 velocidad;
  };

  bool CargaCamara(const LectorCamaras& lector, CamaraFondo& camara);
  void CargaPaletaNocheAgua(std::string_view nombre);
  void EnlazaAgua(CamaraFondo& camara);

  std::string fichero;
  std::vector<CamaraFondo> camaras;
  std::shared_ptr<ImagenDinamica> imagenDinamica;  // or null
  CargaDinamica* cargaDinamica = nullptr;
  std::vector<ObjetoProfundidad> objetos;
  std::unique_ptr<MallaFondo> malla;
  ElementosFondo elementos;

  std::string ficheroAgua;
  std::optional<TablaAgua> agua;
  std::vector<uint16_t> coloresNocheAgua;
  std::vector<VelocidadAgua> velocidadesAgua;
  bool aguaSustituta = false;
  uint32_t relojAgua = 0x1234;
  float faseOnda = 0;

  const TransformacionColor* luz = nullptr;
  bool aguaConLuz = false;
  int modoLuz = 0;

  std::vector<std::unique_ptr<VistaFondo>> vistas;
  std::array<Items, kCapasEnTotal> items;
  std::vector<Enlace> enlaces;
};
