// The bodies of the world: an upright cylinder, an upright prism over a convex polygon, or a point, each with
// a height.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

enum class TipoForma : int32_t { Ninguna, Cilindro, Poligono, Punto };

// Where a shape stands: the point under it and its turn, which matters to polygons only.
struct Colocacion {
  Vector3 posicion;
  Angulo angulo = 0;
  bool operator==(const Colocacion&) const = default;
};

class FormaSimple {
 public:
  explicit FormaSimple(TipoForma t) : tipo(t) {}
  virtual ~FormaSimple() = default;

  // False, and not valid, when a key is missing or the outline isn't convex.
  virtual bool Lee(const ElementoNotacion& definicion);
  virtual void Serializa(FlujoMemoria& flujo);
  virtual float RadioEnvolvente() const { return 0; }

  TipoForma Tipo() const { return valida ? tipo : TipoForma::Ninguna; }
  bool Valida() const { return valida; }

  float altura = 0;

 protected:
  const TipoForma tipo;
  bool valida = false;
};

class FormaCilindro final : public FormaSimple {
 public:
  FormaCilindro() : FormaSimple(TipoForma::Cilindro) {}
  void Inicia(float altura, float radio);

  bool Lee(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  float RadioEnvolvente() const override { return radio; }

  float radio = 0;
};

// Touches another point within 4 units.
class FormaPunto final : public FormaSimple {
 public:
  FormaPunto() : FormaSimple(TipoForma::Punto) {}
  void Inicia(float altura);
};

class FormaPoligono final : public FormaSimple {
 public:
  FormaPoligono() : FormaSimple(TipoForma::Poligono) {}
  // The vertices, around the shape's own origin, turn right (y up).
  void Inicia(float altura, std::span<const Punto2> vertices);
  void PonVertice(size_t i, Punto2 p);

  bool Lee(const ElementoNotacion& definicion) override;
  void Serializa(FlujoMemoria& flujo) override;
  float RadioEnvolvente() const override { return radio; }

  std::span<const Punto2> Vertices() const { return vertices; }
  // The outline in the world, kept until the shape is asked for another place.
  std::span<const Punto2> EnMundo(const Colocacion& donde) const;

  // Whether a mover that slides along the outline may pass this vertex.
  bool PermiteArrascarHorario(size_t i) const { return Permite(i, kTopeHorario); }
  bool PermiteArrascarAntihorario(size_t i) const { return Permite(i, kTopeAntihorario); }

 private:
  static constexpr uint8_t kTopeHorario = 1, kTopeAntihorario = 2;
  bool Permite(size_t i, uint8_t tope) const;
  void CambiaContorno();

  std::vector<Punto2> vertices;
  std::vector<uint8_t> topes;  // one per vertex, or none at all
  float radio = 0;
  mutable std::vector<Punto2> mundo;
  mutable Colocacion lugarMundo;
  mutable bool mundoValido = false;
};

// Two placed shapes overlap; those that only touch do too.
bool ChocanFormas(const FormaSimple& a, const Colocacion& dondeA, const FormaSimple& b,
                  const Colocacion& dondeB);

// On the ground, whatever the heights.
bool PuntoDentroDeForma(Punto2 p, const FormaSimple& forma, const Colocacion& donde);
bool CirculoTocaForma(Punto2 centro, float radio, const FormaSimple& forma, const Colocacion& donde);

// Something of the straight line between two points lies inside the shape.
bool LineaCortaForma(const Vector3& p, const Vector3& q, const FormaSimple& forma, const Colocacion& donde);

// Where the segment inicio + t * direccion, t from 0 to 1, crosses the outline.
struct CrucesForma {
  int cuantos = 0;  // 3 for a segment that lies wholly inside a cylinder
  std::array<float, 2> t{};
  std::array<int, 2> borde{};  // of a polygon: the vertex at which the crossed edge starts
  std::array<float, 2> u{};    // how far along that edge the line crosses it, from 0 to 1
};
CrucesForma SegmentoCruzaForma(Punto2 inicio, Punto2 direccion, const FormaSimple& forma,
                               const Colocacion& donde);

// From a cylinder to any other shape, heights included; 0 when they touch.
float DistanciaCuadradaDesdeCilindro(const FormaCilindro& cilindro, const Vector3& posicion,
                                     const FormaSimple& otra, const Colocacion& dondeOtra);

// What moves a circle whose centre lies inside the shape out of it, and margen further; zero for one outside.
Punto2 VectorEmpujeForma(Punto2 punto, float radio, const FormaSimple& forma, const Colocacion& donde,
                         float margen);

// Where a creature stands against a shape, and which way it faces then. Places are relative to the shape,
// which isn't turned; margen keeps it off the outline.
struct Contacto {
  Punto2 punto;
  Angulo angulo = 0;
};
Contacto PuntoContactoForma(const FormaSimple& forma, Punto2 cercaDe, float margen);
Contacto PuntoContactoFormaEnDireccion(const FormaSimple& forma, Punto2 direccion, float margen);
