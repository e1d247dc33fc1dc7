#include "Programa/Trazas/PincelTraza.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "Base/utils/Poligono.h"
#include "Jugador/Visores/VentanaVisor.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Suelo/Escenario.h"

PincelTraza::PincelTraza(const AreaDibujo& a, VentanaVisor& v, Escenario& e, MemoriaTrazas& m,
                         RecolectorTraza& s)
    : TrazaContorno{a, v.camara.GetVista()->GetVista(), v.camara.GetVista()->GetEscala()},
      visor(v),
      escenario(e),
      memoria(m),
      solidos(s) {}

bool PincelTraza::TomaOpcion(int bit) const {
  const bool puesta = Opcion(bit);
  memoria.opcionesVista[static_cast<size_t>(vista)] &= ~(1u << bit);
  return puesta;
}

bool PincelTraza::Muestra(const Bicho& bicho) const {
  return bicho.GetEscenario() == escenario.indice && !bicho.GetPortador();
}

bool PincelTraza::Cabe(const Vector3& p, float radio) const {
  const Punto2 pixel = En(p);
  const float r = radio * d.escala;
  return pixel.x >= -r && pixel.y >= -r && pixel.x < static_cast<float>(area.Ancho()) + r &&
         pixel.y < static_cast<float>(area.Alto()) + r;
}

bool PincelTraza::Cabe(const Sector& sector) const {
  const Limites& l = sector.limites;
  const float largo = std::hypot(l.maxX - l.minX, l.maxY - l.minY);
  return Cabe(sector.centro, largo + 50);
}

void PincelTraza::Lazo(std::span<const Vector3> puntos, uint16_t color) const {
  for (size_t i = 0; i < puntos.size(); ++i) Segmento(puntos[i], puntos[(i + 1) % puntos.size()], color);
}

void PincelTraza::Relleno(std::span<const Vector3> puntos, uint16_t color) const {
  std::vector<Punto2> pixels;
  for (const Vector3& p : puntos) pixels.push_back(En(p));
  RellenaPorLosDosLados(area, pixels, color, kMitad);
}

void PincelTraza::Texto(const Vector3& p, uint16_t color, std::string_view texto, PuntoEntero2 mas) const {
  const Punto2 pixel = En(p);
  area.EscribeDepuracion(mates::Suelo(pixel.x) + mas.x, mates::Suelo(pixel.y) + mas.y, color, 0, texto);
}

void PincelTraza::Cruz(const Vector3& p, uint16_t color, float brazo) const {
  const Punto2 pixel = En(p);
  for (const Punto2 b : {Punto2{brazo, brazo}, Punto2{brazo, -brazo}}) Linea(pixel - b, pixel + b, color);
}

void PincelTraza::Mas(const Vector3& p, uint16_t color) const {
  const Punto2 pixel = En(p);
  for (const Punto2 b : {Punto2{5, 0}, Punto2{0, 5}}) Linea(pixel - b, pixel + b, color);
}

void PincelTraza::Marca(const Vector3& p, uint16_t color, std::optional<uint16_t> colorLinea) const {
  Cruz(p, color, 10);
  if (colorLinea) Segmento(p, p + Vector3{0, 0, 100}, *colorLinea);
}

void PincelTraza::Flecha(const Vector3& desde, const Vector3& hasta, uint16_t color) const {
  Segmento(desde, hasta, color);
  const Vector3 atras = mates::VectorUnitario(desde - hasta) * 5;
  if (atras == Vector3{}) return;
  constexpr float kDiagonal = 0.70710678f;
  for (const float lado : {kDiagonal, -kDiagonal})
    Segmento(
        hasta,
        hasta + Vector3{atras.x * kDiagonal - atras.y * lado, atras.x * lado + atras.y * kDiagonal, atras.z},
        color);
}

Vector3 PincelTraza::Hacia(const Vector3& p, Angulo angulo, float largo) {
  return p +
         Vector3{static_cast<float>(mates::CosenoDe(angulo)), static_cast<float>(mates::SenoDe(angulo)), 0} *
             largo;
}

void PincelTraza::Circulo(const Vector3& centro, float radio, uint16_t color) const {
  std::vector<Vector3> puntos;
  for (int i = 0; i < 20; ++i) puntos.push_back(Hacia(centro, mates::DeGrados(18 * i), radio));
  Lazo(puntos, color);
}

void PincelTraza::LazoEnImagen(std::span<const Punto2> puntos, uint16_t color) const {
  for (size_t i = 0; i < puntos.size(); ++i)
    Linea(d.En(puntos[i]), d.En(puntos[(i + 1) % puntos.size()]), color);
}

void PincelTraza::CirculoEnImagen(Punto2 centro, float radio, uint16_t color, int lados) const {
  std::vector<Punto2> puntos;
  for (int i = 0; i < lados; ++i) {
    const Vector3 p = Hacia({centro.x, centro.y, 0}, mates::DeGrados(360.0 * i / lados), radio);
    puntos.push_back(EnPlanta(p));
  }
  LazoEnImagen(puntos, color);
}

void PincelTraza::CilindroConRumbo(const Vector3& centro, Angulo angulo, float radio, float altura,
                                   uint16_t color) const {
  Cilindro(centro, radio, altura, color);
  Rumbo(centro, angulo, 3 * radio, color);
}

void PincelTraza::Forma(const FormaSimple* forma, const Colocacion& donde, uint16_t color,
                        std::optional<uint16_t> colorTope) const {
  if (!forma) return;
  if (forma->Tipo() == TipoForma::Cilindro || forma->Tipo() == TipoForma::Punto) {
    const float radio = forma->Tipo() == TipoForma::Punto ? 1 : forma->RadioEnvolvente();
    return CilindroConRumbo(donde.posicion, donde.angulo, radio, forma->altura, color);
  }
  if (forma->Tipo() != TipoForma::Poligono) return;
  std::vector<Vector3> base, tope;
  for (const Punto2 p : static_cast<const FormaPoligono*>(forma)->EnMundo(donde)) {
    base.push_back({p.x, p.y, donde.posicion.z});
    tope.push_back({p.x, p.y, donde.posicion.z + forma->altura});
    Segmento(base.back(), tope.back(), color);
  }
  Lazo(base, color);
  Lazo(tope, colorTope.value_or(color));
}

void RellenaPorLosDosLados(const AreaDibujo& area, std::span<Punto2> esquinas, uint16_t color,
                           ModoMezcla modo) {
  if (poligono::Area(esquinas) > 0) std::ranges::reverse(esquinas);  // clockwise on the screen
  area.RellenaPoligono(esquinas, color, modo);
}
