// The pictures that a skeletal object keeps of itself, each with all that it depends on.
#pragma once

#include <cstddef>
#include <deque>

#include "Medios/EngineGrafico/GEModelo3d.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

struct ClaveCuadro {
  const GEModelo3d* modelo = nullptr;
  ParametrosDibujo3d parametros;
  PerspectivaModelo perspectiva;
  Vector3 desplazamientoRaiz;
  Angulo rumbo = 0, giro = 0, inclinacion = 0;  // of the object and of the view
  Punto2 fraccion;                              // where it stands between the picture's pixels
  float zoom = 1;
  int detalle = 0, modo = 0;
  bool suave = true, porOrden = false;
  bool operator==(const ClaveCuadro&) const = default;

  // The same for all that look so much alike that one picture will do: to a degree and a frame. A mix of two
  // animations never comes back, and stays as it is.
  ClaveCuadro Redondeada() const;
};

class GEAnimCache {
 public:
  struct Cuadro {
    ClaveCuadro clave;
    BufferRaster grafico;
    bool valido = false;  // it shows what the key says
    size_t vista = 0;
    int uso = 0;  // the frame in which it was last asked for
  };

  // So many pictures for all views together, for a motion that repeats; 0 keeps one for each view.
  void PonEntradas(int n);
  bool Compartida() const { return entradas > 0; }

  // The picture for this key, which has to be drawn unless it is valid. It stays until the next search.
  Cuadro& Busca(const ClaveCuadro& clave, size_t vista, int sello);
  void Vacia() { cuadros.clear(); }

 private:
  Cuadro& Elige(size_t vista);

  size_t entradas = 0;
  std::deque<Cuadro> cuadros;
};
