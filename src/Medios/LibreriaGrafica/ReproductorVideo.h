// Plays a film, with its sound, into a surface that the game draws frame by frame.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "Base/utils/Tipos.h"

class DispositivoGrafico;
class Superficie;

namespace plataforma {
class Video;
}

class ReproductorVideo {
 public:
  struct Opciones {
    bool bucle = false;
    bool enFrontal = false;          // at once onto the screen, in place of the back surface
    Superficie* destino = nullptr;   // or into this one
    std::optional<Rect> sitio = {};  // stretched to it; none: to all of the surface
    bool recorta = false;            // no larger than the film, nor beyond the surface's edges
  };

  ReproductorVideo();
  ~ReproductorVideo();

  static bool Existe(std::string_view nombre);  // in the installation or on the medium

  // From the installation, else from the medium. False when it can't be played, which is reported; then
  // nothing is open. The display must outlive the film.
  bool Abre(DispositivoGrafico& dispositivo, std::string_view nombre, const Opciones& opciones);
  void Cierra();
  bool Abierto() const { return video != nullptr; }

  void Actualiza();  // goes on after Para, and draws
  void Pinta();      // the picture due now, which after Para stays the same
  void Para();
  void Rebobina();

  int64_t Duracion() const;                     // in microseconds; 0 when it isn't known
  bool Terminado() const { return terminado; }  // nothing more is drawn

 private:
  Rect Sitio(const Superficie& destino) const;

  std::unique_ptr<plataforma::Video> video;
  DispositivoGrafico* dispositivo = nullptr;
  Opciones opciones;
  bool terminado = false, parado = false;
};
