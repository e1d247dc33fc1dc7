// A skeletal model, from its pose at a moment to its picture in a view.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Medios/EngineGrafico/Caja3d.h"
#include "Medios/EngineGrafico/Cuaternion.h"
#include "Medios/EngineGrafico/GEMalla3d.h"
#include "Medios/EngineGrafico/GestorMateriales.h"
#include "Medios/EngineGrafico/ParametrosDibujo3d.h"

class LienzoModelo;
struct ProyeccionVista;

struct PoseParte {
  Cuaternion rotacionLocal, rotacion;  // against the parent, and in the model
  Vector3 traslacion;                  // away from the place at rest
  Matriz3 matriz;                      // of rotacion, without the scale
  Vector3 posicion;                    // of the pivot in the model, scaled
};

struct PosePartes3d {
  bool Visible(size_t parte) const { return visibles >> parte & 1; }

  std::vector<PoseParte> partes;
  uint64_t visibles = 0;
  float escala = 1;
};

struct VerticeVista {
  float x = 0, y = 0, z = 0;  // on the screen, z growing away from the viewer
  float nivel = 0;            // height above the model's origin
  float u = 0, v = 0;         // texels of a reflected surrounding
  bool visible = false;
};

// A model's or a shadow's vertices on the screen, and the box around the visible ones.
struct VerticesVista3d {
  std::vector<VerticeVista> vertices;
  Caja3d caja;
};

// A model seen from so near that what is farther away looks smaller.
struct PerspectivaModelo {
  bool activa = false;
  float focal = 170;
  Vector3 desplazamiento, centro;
  bool operator==(const PerspectivaModelo&) const = default;
};

struct OpcionesDibujo3d {
  unsigned filaPaleta = 0;
  bool suave = true;  // smooths the textures
  const ModificadorPose* modificador = nullptr;
  // The far faces first and no depth for each pixel: wrong where faces cross, and textures don't shift.
  bool porOrden = false;
};

class GEModelo3d {
 public:
  GEMalla3d malla;
  std::shared_ptr<GestorMateriales> materiales;
  struct NombreMaterial {
    Nombre32 nombre;
    int indice;
  };
  std::vector<NombreMaterial> nombresMateriales;  // as its own file has them

  // In the materials manager; a name of this model's goes before the same name in another. -1 when there is
  // none.
  int BuscaMaterial(std::string_view nombre) const;

  // The steps of a picture, in this order. Each answers whether there is anything for the next one.

  // Parts without vertices in the row are left out, unless they carry a visible one. desplazamientoRaiz is
  // taken away from where the animation puts the roots.
  bool Posa(const ParametrosDibujo3d& p, PosePartes3d& pose, const ModificadorPose* modificador = nullptr,
            int fila = -1, const Vector3& desplazamientoRaiz = {}) const;

  bool Transforma(const PosePartes3d& pose, VerticesVista3d& salida, int fila, const ProyeccionVista& vista,
                  const PerspectivaModelo& perspectiva = {}) const;
  // Laid flat on the ground, away from the light. rumbo is where the model heads.
  bool TransformaSombra(const ParametrosDibujo3d& p, const PosePartes3d& pose, VerticesVista3d& salida,
                        Angulo rumbo, const ProyeccionVista& vista,
                        const PerspectivaModelo& perspectiva = {}) const;

  // Into a canvas that has been fitted around both.
  void Dibuja(const ParametrosDibujo3d& p, const VerticesVista3d& vertices, const VerticesVista3d* sombra,
              LienzoModelo& lienzo, const OpcionesDibujo3d& o = {}) const;
};
