#include "Medios/EngineGrafico/TrazaContorno.h"

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr uint16_t kBlanco = AreaDibujo::ColorRGB(255, 255, 255), kGris = AreaDibujo::ColorRGB(127, 127, 127);

}  // namespace

void TrazaContorno::Linea(Punto2 a, Punto2 b, uint16_t color) const {
  area.Linea(mates::Suelo(a.x), mates::Suelo(a.y), mates::Suelo(b.x), mates::Suelo(b.y), color);
}

void TrazaContorno::Cilindro(const Vector3& donde, float radio, float altura, uint16_t color) const {
  const auto& c = camara.proyeccion.c;
  const Punto2 p = En(donde);
  const auto mide = [&](float lado) { return mates::AEntero(lado * d.escala); };
  area.Elipse(mates::Suelo(p.x), mates::Suelo(p.y), mide(radio), mide(-radio * c[5]), mide(-altura * c[8]),
              color);
}

void TrazaContorno::Plomada(const Vector3& donde, uint16_t filtro) const {
  Linea(En(donde), En({donde.x, donde.y, 0}), kGris & filtro);
}

void TrazaContorno::Pinta(const PlanoProfundidad& plano, const ContornoVista& contorno, const Vector3& donde,
                          Angulo rumbo, uint16_t filtro) const {
  if (const auto* cilindro = plano.GetCilindro())
    Cilindro(donde, cilindro->radio, cilindro->altura, kBlanco & filtro);
  const auto* puntos = plano.GetPuntos();
  if (!puntos || contorno.lados.size() != puntos->size()) return;
  const auto coseno = static_cast<float>(mates::CosenoDe(rumbo)),
             seno = static_cast<float>(mates::SenoDe(rumbo));
  const auto esquina = [&](size_t i, bool arriba) {
    const Punto2 p = (*puntos)[i % puntos->size()];
    return En(donde + Vector3{p.x * coseno - p.y * seno, p.x * seno + p.y * coseno,
                              arriba ? plano.GetTecho().Altura(p) : 0});
  };
  for (size_t i = 0; i < puntos->size(); ++i) {
    const uint16_t color = (contorno.lados[i].b >= 0 ? kGris : kBlanco) & filtro;
    const Punto2 a = esquina(i, false), b = esquina(i + 1, false), c1 = esquina(i + 1, true),
                 d1 = esquina(i, true);
    Linea(a, b, color);
    Linea(b, c1, color);
    Linea(c1, d1, color);
    Linea(d1, a, color);
  }
}
