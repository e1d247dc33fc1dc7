// Short effects that put pictures of their own into a background: a gun's blast, an explosion, a splash. The
// world ticks them until they have ended.
#pragma once

#include <memory>
#include <string_view>

#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/ModoMezcla.h"

class GEFondo3D;
class LibreriaGrafica;

// The background and the library, usually that of paletasEfectos, have to live longer. Making one gives null,
// and a report, when a picture is missing.
class EfectoFondo {
 public:
  virtual ~EfectoFondo() = default;

  bool Actualiza();  // once a tick; false when it has ended, and is to be deleted

  static std::unique_ptr<EfectoFondo> CreaFogonazo(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                   const Vector3& boca, Angulo rumbo, Angulo inclinacion);

  struct Estallido {
    std::string_view prefijo;  // its pictures are called so, with 01, 02, ... at the end
    int fotogramas = 0;
    bool aditivo = false;               // light, in front of what stands there; else dirt, behind it
    int estelas = 0;                    // pieces that fly off and trail smoke
    std::string_view prefijoEstelas{};  // with _1_1, _2_1, ... for each kind of piece
  };
  static std::unique_ptr<EfectoFondo> CreaEstallido(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                    const Vector3& donde, const Estallido& como);

  // All pictures that are called so, with 01, 02, ... at the end.
  static std::unique_ptr<EfectoFondo> CreaAnimacion(GEFondo3D& fondo, const LibreriaGrafica& libreria,
                                                    const Vector3& donde, std::string_view prefijo,
                                                    float radio, ModoMezcla modo, int ticksCadaUno = 2);

 protected:
  explicit EfectoFondo(int ticks) : duracion(ticks) {}
  virtual void Avanza(int tick) = 0;  // from 0; not called in its last tick

 private:
  int duracion, pasados = 0;
};
