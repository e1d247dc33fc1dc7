// The camera of one viewer: which scenario it shows, from where, and how it gets from one place to another.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "Cuerpo/Escena/InicioVisor.h"
#include "Jugador/Visores/AnimacionesCamara.h"
#include "Jugador/Visores/ControlCamara.h"
#include "Jugador/Visores/GuiaCamara.h"
#include "Jugador/Visores/LimitesProgramados.h"

class EscenarioGrafico;
class FlujoMemoria;
class GEFondo3D;
class VistaFondo;

// A view belongs to the background that it shows.
struct SueltaVista {
  GEFondo3D* fondo = nullptr;
  void operator()(VistaFondo* v) const;
};

// How much one tick of a held key does.
enum class RitmoCamara { Normal, Lento, Rapido };

class CamaraVisor {
 public:
  CamaraVisor();
  ~CamaraVisor();

  void PonTamano(PuntoEntero2 pixels);  // the middle of the view stays where it is

  // --- Places. What one leaves open is the scenario's choice. ---
  struct Lugar {
    InicioVisor sitio;
    std::optional<float> zoom;

    // Seen from a side, in degrees: in a 2D scenario by the camera that comes nearest to it.
    static Lugar Desde(int escenario, const Vector3& punto, float giro,
                       std::optional<float> inclinacion = {});
    void Serializa(FlujoMemoria& flujo);
  };
  bool Muestra(const Lugar& lugar);  // false, and nothing changes, for a scenario that can't be shown
  // The new place is seen first where desde, a point of the present scenario, was on the screen, and glides
  // to the middle from there.
  void MuestraDeslizando(const Vector3& desde, const Lugar& lugar);
  // Shows a place as MuestraDeslizando does, and then turns there.
  void MuestraDeslizandoYGira(const Vector3& desde, const Lugar& lugar, float giroFinal);

  Lugar LugarActual() const;
  // Where the camera was when it left that scenario, else the scenario's own first place.
  Lugar LugarEn(int escenario) const;
  void Recuerda(const Lugar& lugar);
  void OlvidaLugares() { lugares.clear(); }
  void PasaEscenario(int cuantos);  // goes so many scenarios further in the mission's list, around its end

  // Exactly how the camera looks, to come back to.
  struct Estado {
    int32_t escenario = -1, camara = -1;
    AngulosCamara angulos;
    Encuadre encuadre;
    bool operator==(const Estado&) const = default;
  };
  Estado GetEstado() const;
  bool PonEstado(const Estado& estado);

  // A frozen camera shows nothing, until it is turned to a scenario in which the player has somebody.
  void PonCongelada(bool si) { congelada = si; }
  bool EstaCongelada() const { return congelada; }

  // --- What it shows ---
  int GetEscenario() const;
  EscenarioGrafico* GetEscenarioGrafico() const { return escenario; }
  VistaFondo* GetVista() const { return vista.get(); }  // null without a background
  bool Es3D() const;
  AngulosCamara GetAngulos() const;
  float GetZoom() const { return control.GetEncuadre().zoom; }
  Punto2 Centro() const { return control.Centro(); }
  // The ground around which the view turns; none before it has turned.
  const std::optional<Vector3>& GetPivote() const { return pivote; }
  // The scenario at a point of the picture: parts of it may belong to another one.
  int EscenarioEn(Punto2 p) const;
  Vector3 SueloEn(Punto2 p) const;

  // --- Keys, once for each tick in which they are held ---
  void Scroll(Punto2 sentido, RitmoCamara ritmo);
  // Goes to the next level where the scenario has levels of zoom.
  void CambiaZoom(bool acerca, RitmoCamara ritmo);
  void Gira(int sentido, RitmoCamara ritmo);  // 1 or -1
  void Inclina(int sentido);
  void ZoomNormal();
  bool DesplazandoRapido() const;

  // --- Scripts and tools ---
  void PonZoom(float zoom);  // zooms around the middle of the view
  void AnimaZoom(float desde, float hasta);
  void PonAngulos(AngulosCamara angulos);
  void AnimaAngulos(AngulosCamara hasta, float aceleracion = 0.5f, float velocidad = 5);  // degrees a tick
  // The scenario's own angles, else those from four sides.
  std::vector<AngulosCamara> AngulosPredefinidos() const;
  void PasaAngulo(int sentido);  // goes at once to the next (1) or the last (-1) of AngulosPredefinidos
  void AnimaAlSiguienteAngulo(float aceleracion, float velocidad);
  // One of the background's cameras; the view of a mesh is turned as that camera looks.
  void PonCamara(int i);
  // Goes to the next or the last camera, around the end. The extra one is only reached by its own operation.
  void PasaCamara(int sentido);
  void PonCamaraExtra();
  void CentraEn(const Vector3& punto);
  void CentraEn(const Vector3& punto, int escenario);  // escenario: is shown first, if another one is seen
  void CentraEn(Punto2 enImagen, float zoom);
  void CentraEn(Punto2 enImagen);                  // as far as the programmed limits let it
  static Vector3 PuntoDeMira(const Bicho& bicho);  // where a camera looks at somebody

  // --- Programmed limits, of 2D scenarios. They end when the camera is turned to another place. ---
  // Around the middle of the view; along a side of 10 or less it can't move at all.
  void PonLimites(const Rect& r);
  // A bit for each camera; below 0 all but the present one are forbidden.
  void PonMascaraCamaras(int vedadas);
  void QuitaRangoZoom() { programados.zoom.reset(); }
  void ProgramaZoom(float desde, float hasta, const LimitesProgramados::Pendientes& alAcabar);

  // --- Travels; each takes the place of the one before ---
  static constexpr float kVelocidadViaje = 40;
  void VeA(Punto2 p, float velocidad = kVelocidadViaje);  // a point of the picture
  void VeA(const Vector3& punto, float velocidad = kVelocidadViaje);
  // siempre: follows him for good; else until it has got to him.
  void Sigue(Bicho& bicho, bool siempre, float velocidad = kVelocidadViaje);
  void Para();
  bool Viaja() const { return travelling.has_value(); }
  bool SigueA(const Bicho& bicho) const;
  bool SigueSiempre() const { return travelling && travelling->SigueSiempre(); }

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

  ControlCamara control;
  void AcabaMezcla();   // a soft change is done at once: the view may stand still from now on
  bool movida = false;  // the player or a script has moved the view since this was last cleared

  bool Reposa() const { return !animZoom && !animAngulos; }

 private:
  bool CambiaEscenario(int cual);
  void ParaTodo();
  const Vector3& Pivote();
  void OlvidaPivote();
  void EligeCamara(int i);
  void CambiaCamara(int i);  // as the player does
  Vector3 PuntoEnMedio() const;
  Punto2 Desplaza(Punto2 d) { return control.Desplaza(programados.Recorta(Centro(), d)); }
  bool ConNiveles() const { return vista && control.conLimites && !control.libre; }
  void AplicaPendientes();
  bool PuedeAlejarseA(int nivel) const;
  AngulosCamara AngulosDefecto() const;  // of a 3D scenario

  void AplicaScroll();
  void AvanzaTravelling();
  bool AvanzaGuia(const Bicho& bicho);  // false where no view was chosen
  void AvanzaZoom();

  EscenarioGrafico* escenario = nullptr;
  std::unique_ptr<VistaFondo, SueltaVista> vista;
  std::vector<Lugar> lugares;  // where it last looked in each scenario that it has left

  Punto2 velocidad, impulso;  // of scrolling, in picture points a tick
  float velocidadMaxima = 16;
  bool desviada = false;  // the view slides along a slanted limit

  std::optional<Vector3> pivote;  // the ground around which the view turns, as long as nothing else moves it
  std::optional<Travelling> travelling;
  std::optional<AnimacionZoom> animZoom;
  RitmoCamara ritmoZoom = RitmoCamara::Normal;
  std::optional<AnimacionAngulo> animAngulos;
  std::optional<AngulosCamara> angulosAlLlegar;
  GuiaCamara guia;
  LimitesProgramados programados;
  bool congelada = false;
  int mezcla = 0;  // ticks in which the new picture still shows through the old one
};
