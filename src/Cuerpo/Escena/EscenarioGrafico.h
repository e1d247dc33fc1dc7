// How one scenario of the mission looks: its background, and all that mission data say about its cameras, its
// light and its water.
#pragma once

#include <array>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "Cuerpo/Escena/ControladorLimites3D.h"
#include "Medios/EngineGrafico/ControlClima.h"
#include "Medios/EngineGrafico/CorrespondenciaEscenario.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/ZonaVistaAdicional.h"
#include "Medios/LibreriaGrafica/Pixel565.h"
#include "Mundo/Suelo/PosicionMundo.h"

class ElementoNotacion;
class FlujoMemoria;
class GestorEscenarios;

// What a whole mission looks like.
enum class ModoLuz { Normal, Noche, Sepia, Tinte };

class EscenarioGrafico {
 public:
  struct Angulos {
    float giro, inclinacion;  // in degrees
  };
  struct ZonaBuceo {
    int zona, destino;  // its own zone, and the scenario below it
  };
  // How the camera behaves while it follows somebody through a zone.
  struct ZonaCamara {
    int zona;
    bool travelling;  // it looks at whoever it follows, not at a point
    Angulos angulos;
    float zoom;
    Vector3 punto;
  };
  struct ZonaAdicional {
    int escenario;
    ZonaVistaAdicional zona;
  };

  EscenarioGrafico(std::string n, int i) : nombre(std::move(n)), indice(i) {}
  EscenarioGrafico(const EscenarioGrafico&) = delete;
  EscenarioGrafico& operator=(const EscenarioGrafico&) = delete;

  // From its entry in the mission. A few keys come from another one, in which a mission changes a scenario
  // that it shares with others. After a key that can't be used most of what follows is left out; that is
  // reported.
  void Lee(GestorEscenarios& gestor, const ElementoNotacion& entrada, const ElementoNotacion& especial,
           const std::string& carpeta);

  void Serializa(FlujoMemoria& flujo);  // what changes in play

  // --- Cameras ---
  bool Es3D() const { return es3D; }
  // The camera that looks in the direction nearest to this one; -1 without cameras.
  int VistaMasCercana(float grados) const;
  // Inside of this outline the view stays; empty without one.
  const std::vector<Punto2>& ContornoDeVista(int camara) const;
  const ZonaCamara* BuscaZonaCamaraAutomatica(const Sector& sector) const;  // null when none is set there

  // --- Places ---
  // 1e8 where there is none.
  float AlturaSuelo(const Sector* sector, Punto2 p) const;
  struct PuntoDeRio {
    float distancia = std::numeric_limits<float>::max();
    Vector3 punto;
  };
  PuntoDeRio DistanciaARio(const Vector3& p) const;

  // --- Changes ---
  int IndiceElemento(std::string_view elemento) const { return fondo ? fondo->IndiceElemento(elemento) : -1; }
  void PonDestrozo(int elemento, bool si) {
    if (fondo) fondo->PonElemento(elemento, si);
  }
  // Changes a streamed picture, by the number that its file gives the change. The water changes with it,
  // unless mission data say otherwise.
  void CambiaImagen(int cambio);

  // Groups of faces in a 3D scenario's mesh; names that it doesn't have change nothing.
  void PonBloque(std::string_view bloque, bool si);
  void PonBloqueAlFondo(std::string_view bloque);  // behind everything else

  const std::string nombre;
  const int indice;
  std::unique_ptr<GEFondo3D> fondo;  // null when it can't be shown
  Nombre32 musica;
  int escenarioPadre = -1;
  CorrespondenciaEscenario correspondencia;
  std::vector<ZonaAdicional> zonasAdicionales;  // other scenarios that are seen in this one
  std::vector<int> resonantes;                  // scenarios in which noises from here are heard

  // Cameras.
  float zoomBase = 1;
  int camaraDefecto = 1;
  std::vector<Angulos> camaras;  // to which a view of a 3D scenario turns
  Vector3 xyzDefecto;
  std::optional<Vector3> posGiro;  // the point around which a view turns
  std::vector<std::pair<int, std::vector<Punto2>>> contornos;
  ControladorLimites3D limites3D;
  std::vector<ZonaCamara> zonasCamara;
  bool sePuedeMirarConPrismaticos = false, sePuedeMirarConCamara = false;

  // Light and colours.
  ModoLuz modoLuz = ModoLuz::Normal;
  std::array<std::optional<uint16_t>, 6> coloresVista;  // of vision cones, in the order of Mundo::ColorVista
  std::array<Rgb, 2> coloresBurbujas{{{0, 128, 128}, {}}};
  Rgb colorSombra, colorSombraAlternativo;
  float anguloSombra = 160, elongacionSombra = 0.5f;
  std::vector<int> zonasSombraAlternativa;

  // Weather, water and sound.
  std::optional<ControlClima> clima;  // where it rains or snows
  bool frio = false, meteorologiaEnBriefing = false;
  int destinoBuceo = -1, destinoSalidaBuceo = -1;
  std::vector<ZonaBuceo> zonasBuceo;
  bool sonidoPasosAmplio = false;

  std::array<float, 4> alturaVisionDummys{5000, 6000, 7000, 8000};
  std::vector<PosicionMundo> puntosInteresantes;

 private:
  bool LeeFondo(GestorEscenarios& gestor, const ElementoNotacion& e, const ElementoNotacion& especial,
                const std::string& carpeta);
  bool LeeAjustes(const GestorEscenarios& gestor, const ElementoNotacion& e,
                  const ElementoNotacion& especial);
  void LeeColoresVista(const ElementoNotacion& especial);
  void LeeColores(const ElementoNotacion& e, const ElementoNotacion& especial);
  bool LeeZonas(const GestorEscenarios& gestor, const ElementoNotacion& e);
  void LeeCamaras(const ElementoNotacion& e);
  bool CompruebaAgua(const ElementoNotacion& e) const;
  bool LeeContornos(const ElementoNotacion& e);
  void LeeLugares(const GestorEscenarios& gestor, const ElementoNotacion& e);
  bool Falla(const char* clave, const char* motivo) const;

  bool es3D = false;
  float alturaBase = 0;
  bool sobreSector = false;  // it counts from the ground, not from 0
  std::vector<std::vector<Vector3>> rios;
  std::vector<int> cambiosImagen, cambiosSinAgua;
};
