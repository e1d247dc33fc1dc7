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
  // The place is seen first where that point of the present scenario was, and glides to the middle from
  // there.
  void MuestraDeslizando(const Vector3& desde, const Lugar& lugar);
  // As the last one does, and then turns there.
  void MuestraDeslizandoYGira(const Vector3& desde, const Lugar& lugar, float giroFinal);

  Lugar LugarActual() const;
  Lugar LugarEn(int escenario) const;  // where it was when it left that scenario, else where that one begins
  void Recuerda(const Lugar& lugar);
  void OlvidaLugares() { lugares.clear(); }
  void PasaEscenario(int cuantos);  // so many further in the mission's list, around its end

  // Exactly how it looks, to come back to.
  struct Estado {
    int32_t escenario = -1, camara = -1;
    AngulosCamara angulos;
    Encuadre encuadre;
  };
  Estado GetEstado() const;
  bool PonEstado(const Estado& estado);

  // A frozen one shows nothing, until it is shown a scenario in which the player has somebody.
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
  const std::optional<Vector3>& GetPivote() const { return pivote; }  // around which it turns; none yet
  // The scenario at a point of the picture: parts of it may belong to another one.
  int EscenarioEn(Punto2 p) const;
  Vector3 SueloEn(Punto2 p) const;

  // --- Keys, once for each tick in which they are held ---
  void Scroll(Punto2 sentido, RitmoCamara ritmo);
  void CambiaZoom(bool acerca, RitmoCamara ritmo);  // to the next level where there are levels
  void Gira(int sentido, RitmoCamara ritmo);        // 1 or -1
  void Inclina(int sentido);
  void ZoomNormal();
  bool DesplazandoRapido() const;

  // --- Scripts and tools ---
  void PonZoom(float zoom);  // around the middle
  void AnimaZoom(float desde, float hasta);
  void PonAngulos(AngulosCamara angulos);
  void AnimaAngulos(AngulosCamara hasta, float aceleracion = 0.5f, float velocidad = 5);  // degrees a tick
  std::vector<AngulosCamara> AngulosPredefinidos() const;  // the scenario's, else from four sides
  void PasaAngulo(int sentido);  // to the next of them (1) or the last (-1), at once
  void AnimaAlSiguienteAngulo(float aceleracion, float velocidad);
  void PonCamara(int i);  // one of the background's; a mesh is turned as that one looks
  // The next or the last one, around the end. The extra one is only reached by its own operation.
  void PasaCamara(int sentido);
  void PonCamaraExtra();
  void CentraEn(const Vector3& punto);
  void CentraEn(const Vector3& punto, int escenario);  // which it shows first, if it doesn't yet
  void CentraEn(Punto2 enImagen, float zoom);
  void CentraEn(Punto2 enImagen);                  // as far as the programmed limits let it
  static Vector3 PuntoDeMira(const Bicho& bicho);  // where a camera looks at somebody

  // --- Programmed limits, of 2D scenarios. They end when it is shown another place. ---
  void PonLimites(const Rect& r);       // around its middle; a side of 10 or less is no room at all
  void PonMascaraCamaras(int vedadas);  // a bit for each; below 0 all but the one that it has
  void QuitaLimites() { programados.lados.reset(); }
  void QuitaRangoZoom() { programados.zoom.reset(); }
  void ProgramaZoom(float desde, float hasta, const LimitesProgramados::Pendientes& alAcabar);

  // --- Travels; each takes the place of the one before ---
  static constexpr float kVelocidadViaje = 40;
  void VeA(Punto2 p, float velocidad = kVelocidadViaje);  // a point of the picture
  void VeA(const Vector3& punto, float velocidad = kVelocidadViaje);
  void Sigue(Bicho& bicho, bool siempre, float velocidad = kVelocidadViaje);  // else until it gets there
  void Para();
  bool Viaja() const { return travelling.has_value(); }
  bool SigueA(const Bicho& bicho) const;
  bool SigueSiempre() const { return travelling && travelling->SigueSiempre(); }

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

  ControlCamara control;
  void AcabaMezcla();   // a soft change is done at once: the view may stand still from now on
  bool movida = false;  // by the player or a script, since somebody cleared it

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
  void AvanzaGuia(const Bicho& bicho);
  void AvanzaZoom();

  EscenarioGrafico* escenario = nullptr;
  std::unique_ptr<VistaFondo, SueltaVista> vista;
  std::vector<Lugar> lugares;  // one for each scenario that it left

  Punto2 velocidad, impulso;  // of scrolling, in picture points a tick
  float velocidadMaxima = 16;
  bool desviada = false;  // it slides along something slanted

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
