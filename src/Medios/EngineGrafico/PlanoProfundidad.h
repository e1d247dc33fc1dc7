// The room that a drawn thing takes up in the world, from which every view works out what stands in front of
// what.
#pragma once

#include <optional>
#include <variant>
#include <vector>

#include "Medios/EngineGrafico/ContornoVista.h"
#include "Medios/EngineGrafico/ProyeccionVista.h"

struct CamaraVista {
  CamaraVista() = default;
  CamaraVista(Angulo g, Angulo i, Vector3 origen = {}) : giro(g), inclinacion(i), proyeccion(g, i, origen) {}

  Angulo giro = 0, inclinacion = 0;
  ProyeccionVista proyeccion;
};

// Points are relative to where the thing stands and turn with it.
class PlanoProfundidad {
 public:
  struct Cilindro {
    float radio = 0, altura = 0;
  };
  using Puntos = std::vector<Punto2>;

  void Vacia() { *this = {}; }
  void PonCilindro(float radio, float altura) { forma = Cilindro{radio, altura}; }
  // Convex; in either order. It keeps its top.
  void PonPuntos(Puntos puntos);
  void PonAltura(float altura);
  // The top of a polygon; an upright plane changes nothing. In camera files a slope may be turned over: what
  // has such a top is never seen.
  void PonTecho(const Plano& plano);
  void PonTechoDeFichero(const Plano& plano);
  void PonPrioridad(int p) { prioridad = p; }  // 1: in front of every cylinder that it touches; -1: behind

  const Cilindro* GetCilindro() const { return std::get_if<Cilindro>(&forma); }
  const Puntos* GetPuntos() const { return std::get_if<Puntos>(&forma); }
  const Plano& GetTecho() const { return techo; }

  // How it stands in a view, at a place and turned by an angle. False when there is nothing to see of it in
  // the part of the screen. With a fixed rectangle, it covers that one, which is relative to the place.
  bool Proyecta(ContornoVista& salida, const Vector3& donde, Angulo rumbo, const CamaraVista& camara,
                const Rect* parte = nullptr, const Rect* fijo = nullptr) const;

 private:
  std::variant<std::monostate, Cilindro, Puntos> forma;
  Plano techo;
  int prioridad = 0;
};
