// Plays the animations of one model for one drawn object.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string_view>

#include "Medios/EngineGrafico/Animacion/GEDatosAnimacion3d.h"
#include "Medios/EngineGrafico/ParametrosDibujo3d.h"

class FlujoMemoria;

// One animation on its way. Its frame stays above -1 and below the animation's length, by what the animation
// says about its ends: it loops, goes back and forth, hands over to another or stands still there.
struct PistaAnimacion3d {
  void Pon(const TablaAnimaciones3d& tabla, int nueva, float inicio, bool adelante);
  void PonFrame(const TablaAnimaciones3d& tabla, float nuevo);
  void Avanza(const TablaAnimaciones3d& tabla, float frames) {
    PonFrame(tabla, atras ? frame - frames : frame + frames);
  }

  int indice = -1;  // of the animation; -1 for none
  float frame = 0;
  bool atras = false;
};

// What the animation that is left behind does while the new one fades in.
enum class Fundido {
  Sigue,   // goes on
  Quieta,  // stands still
  EnFase   // goes on, and the new one begins at the same phase
};

class GEAnimador3d {
 public:
  explicit GEAnimador3d(std::shared_ptr<GEDatosAnimacion3d> d) { AsignaDatos(std::move(d)); }

  void AsignaDatos(std::shared_ptr<GEDatosAnimacion3d> d);  // stands at the start of the first animation
  GEDatosAnimacion3d& Datos() const { return *datos; }

  // The start is a frame; -1 is the first one, or the last one when it plays backwards. False, and nothing
  // changed, for an index that isn't there; an unknown name takes the first animation.
  bool PonAnimacion(int indice, float inicio = -1, bool adelante = true);
  bool PonAnimacionPorNombre(std::string_view nombre, float inicio = -1, bool adelante = true);
  // Fades in over so many steps.
  bool PonTransicion(int indice, int pasos, Fundido modo, float inicio = -1, bool adelante = true);
  // Plays two at once, the first one with this weight.
  bool PonDosAnimaciones(int una, int otra, float peso, float inicio = -1, bool adelante = true) {
    return PonDosAnimacionesDesde(una, otra, peso, inicio, inicio, adelante);
  }
  bool PonDosAnimacionesDesde(int una, int otra, float peso, float inicioUna, float inicioOtra,
                              bool adelante = true);
  void PonPeso(float peso) { parametros.peso = peso; }
  void QuitaPista2();  // ends a fade or a mix

  void PonFrame(float frame);
  void PonPosicionRelativa(float x);  // 0 to 1, from the first frame to the last
  float GetPosicionRelativa() const;

  void Avanza(float frames);
  void AvanzaFundido();  // one step, after each Avanza

  const PistaAnimacion3d& Pista(size_t i) const { return pistas[i]; }
  const Animacion3d* Animacion() const { return datos->animaciones.Get(pistas[0].indice); }
  float Frames() const { return parametros.pistas[0].momento.largo; }

  // Poses the model at a frame of any animation and leaves the player as it is. frames is the length to loop
  // over, when it isn't the animation's.
  bool PosaAnimacion(int indice, float frame, bool bucle, PosePartes3d& pose, uint64_t mascara = ~uint64_t{0},
                     const ModificadorPose* modificador = nullptr, float frames = 0) const;

  void Serializa(FlujoMemoria& flujo);  // its tracks and their blend

  ParametrosDibujo3d parametros;  // the player keeps the tracks and their weight; the rest is its owner's

 private:
  enum class Modo { Una, Transicion, Mezcla };
  void Refresca();

  std::shared_ptr<GEDatosAnimacion3d> datos;
  std::array<PistaAnimacion3d, 2> pistas;
  Modo modo = Modo::Una;
  int pasos = 0, paso = 0;
  Fundido fundido = Fundido::Sigue;
};
