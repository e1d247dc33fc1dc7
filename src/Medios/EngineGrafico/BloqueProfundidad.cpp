#include "Medios/EngineGrafico/BloqueProfundidad.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/MascaraProfundidad.h"

namespace {

// Nearer than the emptiness behind the mesh, but behind all of the mesh.
constexpr float kUltimo = 65499, kDetras = 65500;
constexpr uint16_t kVacio = 0xFFFF;

}  // namespace

void BloqueProfundidad::Reserva(int ancho, int alto) {
  const size_t pixeles = static_cast<size_t>(ancho) * static_cast<size_t>(alto);
  if (profundidad.capacity() >= pixeles) return;
  imagen.Crea(ancho, alto, 16);
  profundidad.assign(pixeles, kVacio);
}

void BloqueProfundidad::Vacia(const Rect& parte, uint16_t color) {
  if (imagen.Ancho() != parte.ancho || imagen.Alto() != parte.alto) imagen.Crea(parte.ancho, parte.alto, 16);
  sitio = {parte.x, parte.y, imagen.Ancho(), imagen.Alto()};
  const size_t pixeles = static_cast<size_t>(sitio.ancho) * static_cast<size_t>(sitio.alto);
  std::fill_n(imagen.Fila<uint16_t>(0), pixeles, color);
  profundidad.assign(pixeles, kVacio);
}

void BloqueProfundidad::PonDistancias(float c, float l) {
  cerca = std::floor(c);
  lejos = std::max(std::ceil(l), cerca + 1);
  porUnidad = kUltimo / (lejos - cerca);
}

Hoja3d BloqueProfundidad::Hoja(bool conProfundidad) {
  return {imagen.Fila<uint16_t>(0), conProfundidad ? profundidad.data() : nullptr, nullptr, sitio};
}

std::span<const uint16_t> BloqueProfundidad::Profundidad(int y) const {
  if (y < sitio.y || y >= sitio.y + sitio.alto) return {};
  const auto ancho = static_cast<size_t>(sitio.ancho);
  return std::span(profundidad).subspan(static_cast<size_t>(y - sitio.y) * ancho, ancho);
}

std::unique_ptr<MascaraGrafica> BloqueProfundidad::Mascara(const Vector3& donde, const Vector3& canto,
                                                           float masLejos) const {
  Vector3 p = EnPantalla(donde);
  const Vector3 q = EnPantalla(canto);
  const bool tieneColumnas = std::abs(q.x - p.x) * 4 > std::abs(q.z - p.z);
  if (!tieneColumnas && q.z < p.z) p = q;  // from its edge, a flat one is seen as near as its nearer end
  const float distancia = p.z + masLejos;
  // How much nearer a row higher up a wall is, and a row lower on the ground.
  const auto pendiente = [&](float a, float b) {
    const float k = std::abs(a) * porUnidad;
    return k < std::abs(b) * kUltimo ? k / std::abs(b) : 0;
  };
  const auto& c = proyeccion.c;
  MascaraProfundidad::Pie pie{mates::AEntero(p.y), distancia >= lejos ? kDetras : Fondo(distancia),
                              pendiente(c[5], c[8]), pendiente(c[8], c[5])};
  if (tieneColumnas) {
    pie.bajando = -pie.subiendo;
    pie.columna = mates::AEntero(p.x);
    pie.alLado = ((q.z - p.z) * porUnidad - pie.subiendo * (q.y - p.y)) / (q.x - p.x);
  }
  return std::make_unique<MascaraProfundidad>(*this, pie);
}
