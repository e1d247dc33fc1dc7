// The sample's yard with people who walk in it.
#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "Base/utils/Configuracion.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SistemaFicheros.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Persona.h"
#include "comun/Carpetas.h"

// Loads the sample's yard as scenario 0 and keeps one view of it, in which a test places people,
// moves them tick by tick and paints what is seen. Anade makes a drawable item and its animator,
// Avanza moves everybody and then the scenarios, and Pinta runs a whole frame around the painting.
// The globals for files, settings and colours point into this object while it lives, so there can
// be only one at a time.
class PatioVivo {
 public:
  static constexpr const char *kEnTeselas = ".TIPO 2D .FICHERO PATIO.CA2 .CARGADINAMICA PATIO.TES ",
                              *kEntero = ".TIPO 2D .FICHERO PATIO.CAM ",
                              *kMalla = ".TIPO 3D .FICHERO PATIO.IBM .COLOR_FONDO ( 68 84 44 ) ";

  // With more keys of its scenario, for example ".NEVANDO 1". Streamed, unless they begin with another kind.
  explicit PatioVivo(const std::string& claves = "", ModoLuz modo = ModoLuz::Normal) {
    // A kind given by the caller replaces the streamed one only if ".TIPO" comes first in the
    // keys.
    const auto arbol = notacion.LeeTexto(std::string("( [ .NOMBRE EXTERIOR ") +
                                         (claves.starts_with(".TIPO") ? "" : kEnTeselas) + claves + " ] )");
    gestor.Carga({.listas = {&arbol->Raiz()}, .carpeta = "DATA\\MISIONES\\IS\\", .modo = modo});
    if (!gestor.GetEscenarioGrafico(0)->fondo) throw std::runtime_error("the sample's yard doesn't load");
    coloresMision = &gestor.Colores();
    vista = &Fondo().CreaVista();
  }
  ~PatioVivo() {
    // The globals point to members, so they are cleared before those members go.
    coloresMision = nullptr;
    configuracion = nullptr;
    sistemaFicheros = nullptr;
  }

  struct Caminante {
    Caminante(GEItemDibujo& i, const std::string& quien) : item(i), animador(Persona(quien)) {}
    GEItemDibujo& item;
    GEObjetoEsqueleto* esqueleto = nullptr;
    GEAnimador3d animador;
    float velocidad = 0, paso = 1;  // units a tick, and in one round of the animation
    Angulo giro = 0;                // a tick
    float andado = 0;               // since the last footprint
  };

  // He walks in circles if there is a radius.
  Caminante& Anade(const std::string& quien, const char* animacion, Punto2 donde, float grados,
                   float radio = 0) {
    GEItemDibujo& item = Fondo().CreaItem(0);
    Caminante& c = *gente.emplace_back(std::make_unique<Caminante>(item, quien));
    auto esqueleto = std::make_unique<GEObjetoEsqueleto>();
    // Taken before the move, because the item owns the skeleton from then on.
    c.esqueleto = esqueleto.get();
    item.PonParte(1, std::move(esqueleto));
    item.plano.PonCilindro(8, 40);
    item.Coloca({donde.x, donde.y, 0});
    item.angulo = mates::DeGrados(grados);
    const std::string como = animacion;
    // Any other animation leaves him at speed 0: he stays where he is and Avanza asks for no
    // frames.
    c.velocidad = como == "ANDAR" ? 1.6f : como == "CORRER" ? 4 : 0;
    c.paso = como == "ANDAR" ? 26 : 47.5f;
    // Arc over radius gives the turn: at 1.6 a tick and a radius of 80 it is 0.02 radians, a full
    // circle in about 314 ticks.
    if (radio > 0) c.giro = mates::DeRadianes(c.velocidad / radio);
    TablaAnimaciones3d& tabla = c.animador.Datos().animaciones;
    tabla.PonBucle(tabla.BuscaIndice(animacion), true);
    c.animador.PonAnimacionPorNombre(animacion);
    // This gives the skeleton its first model, and leaves a moving person one step beyond the
    // place asked for.
    Avanza(c);
    return c;
  }

  void Avanza() {
    for (const auto& c : gente) Avanza(*c);
    gestor.ActualizaTick();
  }

  // With this place in the middle; answers as VistaFondo::Pinta.
  std::optional<double> Pinta(Superficie& s, Punto2 centro, float zoom, int camara = 0,
                              const OpcionesPintura& o = {}) {
    if (vista->GetCamara() != camara) vista->PonCamara(camara);
    vista->PonTamano(s.Ancho(), s.Alto());
    vista->PonPosicion({}, zoom);
    vista->CentraEnPunto({centro.x, centro.y, 0});
    gestor.PreparaFrame();
    // Another part of the picture is asked for, read and handed over.
    const bool otra = !(std::exchange(antes, vista->GetEscala()) == antes);
    // One round will do while the view's scale is that of the last call; a change gets three, one
    // for each of those steps.
    for (int i = 0; i < (otra ? 3 : 1); ++i) gestor.ActualizaFrame();
    // Each painting has a new stamp, and the same one closes its frame below.
    const auto tarda = vista->Pinta(AreaDibujo(s), ++sello, o);
    gestor.TerminaFrame(sello);
    return tarda;
  }
  VistaFondo& Vista() { return *vista; }
  GEFondo3D& Fondo() { return *gestor.GetEscenarioGrafico(0)->fondo; }

  // Held by pointer, so that the references Anade returns stay good as the list grows.
  std::vector<std::unique_ptr<Caminante>> gente;

 private:
  void Avanza(Caminante& c) {
    const float x = static_cast<float>(mates::CosenoDe(c.item.angulo)),
                y = static_cast<float>(mates::SenoDe(c.item.angulo));
    // The step follows the angle he had before this tick's turn.
    c.item.Coloca(c.item.posicion + Vector3{x, y, 0} * c.velocidad);
    c.item.angulo += c.giro;
    c.andado += c.velocidad;
    if (c.andado >= 20) {
      // The rest is carried over, so that prints stay 20 units apart on average: at 1.6 a tick the
      // first comes on tick 13 and leaves 0.8.
      c.andado -= 20;
      Fondo().marcas.AnadePisada(c.item.posicion, c.item.angulo, 4, 200);
    }
    // Frames follow the ground covered, so that the feet don't slide: a walker does 1.6 / 26 of a
    // round each tick.
    c.animador.Avanza(c.velocidad / c.paso * c.animador.Frames());
    c.esqueleto->PonModelo(&c.animador.Datos().modelo, c.animador.parametros);
  }

  // What the yard's loading looks for, before it.
  struct Servicios {
    Servicios() {
      ficheros.Inicia(CarpetaMuestra());
      sistemaFicheros = &ficheros;
      ajustes.cargaDinamica = false;
      configuracion = &ajustes;
    }
    SistemaFicheros ficheros;
    Configuracion ajustes;
  } servicios;
  // Members are built in order, so the globals are set before these two exist; at the end these go
  // before the files and settings.
  GestorNotacion notacion;
  GestorEscenarios gestor;

  VistaFondo* vista = nullptr;
  DesplazamientoVista antes;
  int sello = 0;
};
