// What a view shows of a 3D scenario's mesh: a part of the picture, and how far away each of its pixels is.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"
#include "Medios/EngineGrafico/Rasterizador.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

class MascaraGrafica;

// Places and distances are those of the projection, zoom times as large.
class BloqueProfundidad {
 public:
  void PonVista(const ProyeccionVista& vista, float z) {
    proyeccion = vista;
    zoom = z;
  }
  // Has the memory for so much at hand, so that the frame in which it is needed doesn't pay for it.
  void Reserva(int ancho, int alto);
  // In one colour, and empty as far as one can see.
  void Vacia(const Rect& parte, uint16_t color);
  // What lies between these distances is told apart.
  void PonDistancias(float cerca, float lejos);

  Vector3 EnPantalla(const Vector3& p) const { return proyeccion.ProyectaConFondo(p) * zoom; }
  float Fondo(float distancia) const { return (distancia - cerca) * porUnidad; }  // as the pixels have it
  Hoja3d Hoja(bool conProfundidad);

  const Rect& Sitio() const { return sitio; }
  const GraficoPixels& Imagen() const { return imagen; }
  std::span<const uint16_t> Profundidad(int y) const;  // of a row; none outside

  // Hides what the mesh has nearer than a thing that stands upright there; so much farther away counts. A
  // flat one goes on as far as canto.
  std::unique_ptr<MascaraGrafica> Mascara(const Vector3& donde, const Vector3& canto, float masLejos) const;

 private:
  ProyeccionVista proyeccion;
  float zoom = 1, cerca = 0, lejos = 1, porUnidad = 1;
  Rect sitio;
  GraficoPixels imagen;
  std::vector<uint16_t> profundidad;
};
