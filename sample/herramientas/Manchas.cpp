// Soft round shapes for effects: smoke, flames, flashes and rings. Their pixels are strengths, which a
// palette turns into colours.
#include <cmath>
#include <fstream>
#include <map>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/Matematica.h"
#include "EscritorGRL.h"
#include "Generadores.h"

namespace {

// How strong a shape is, up to 1, so far from its middle (1 is its rim) and at this angle.
using Forma = double (*)(double lejos, double angulo, double semilla);

double Bultos(double a, double semilla) {
  return 0.5 * mates::Seno(3 * a + semilla) + 0.3 * mates::Seno(5 * a + 2.3 * semilla) +
         0.2 * mates::Seno(8 * a - 1.7 * semilla);
}

const std::map<std::string, Forma> kFormas{
    {"DISCO", [](double r, double, double) { return r < 1 ? (1 - r) * (1 - r) : 0; }},
    {"NUBE",
     [](double r, double a, double s) { return 1 - std::pow(r / (0.85 + 0.15 * r * Bultos(a, s)), 1.5); }},
    {"ANILLO",
     [](double r, double a, double s) { return (1 - std::abs(r - 0.8) / 0.2) * (0.8 + 0.2 * Bultos(a, s)); }},
    {"RAYOS", [](double r, double a, double s) { return 1 - r / (0.65 + 0.35 * Bultos(3 * a, s)); }},
    {"LEJANIA",
     [](double r, double, double) { return r < 1 ? r : 0; }},  // for a palette that lights one ring
};

// parte: how far its series has come, 0 to 1.
GraficoRLE Dibuja(const ElementoNotacion& e, double parte, double semilla) {
  const auto forma = kFormas.find(e.GetCadena("FORMA"));
  const Punto2 tamano = e.GetPunto2("TAMANO"), crece = e.GetPunto2("CRECE", {1, 1}),
               fuerza = e.GetPunto2("FUERZA", {1, 1});
  if (forma == kFormas.end() || tamano.x < 1 || tamano.y < 1)
    throw std::runtime_error("a picture needs FORMA and TAMANO");
  const double escala = std::lerp(crece.x, crece.y, std::sqrt(parte));
  const int ancho = mates::Techo(tamano.x * escala), alto = mates::Techo(tamano.y * escala);
  GraficoRLE g;
  g.Empieza(ancho);
  g.puntoX = ancho / 2;
  g.puntoY = mates::AEntero(alto * e.GetReal("PIE", 0.5f));
  for (int y = 0; y < alto; ++y) {
    std::vector<uint8_t> fuerzas;
    std::vector<ClaseTramo> clases;
    for (int x = 0; x < ancho; ++x) {
      const double u = (2.0 * x + 1) / ancho - 1, v = (2.0 * y + 1) / alto - 1;
      const double f = forma->second(std::hypot(u, v), mates::ArcoTangente2(v, u), semilla);
      fuerzas.push_back(
          static_cast<uint8_t>(std::clamp(f, 0.0, 1.0) * std::lerp(fuerza.x, fuerza.y, parte) * 255));
      clases.push_back(fuerzas.back() > 48  ? ClaseTramo::Lleno
                       : fuerzas.back() > 8 ? ClaseTramo::Borde
                                            : ClaseTramo::Transparente);
    }
    g.AnadeFila(fuerzas.data(), clases.data());
  }
  return g;
}

// Evenly from the first of the colours to the last.
std::vector<Rgb> Degradado(const std::vector<Vector3>& pasos) {
  if (pasos.size() < 2) throw std::runtime_error("a palette needs two COLORES or more");
  std::vector<Rgb> colores;
  for (size_t i = 0; i < 256; ++i) {
    const size_t n = i * (pasos.size() - 1);
    const float t = static_cast<float>(n % 256) / 256;
    const Vector3 c = pasos[n / 256] * (1 - t) + pasos[n / 256 + 1] * t;
    colores.push_back({static_cast<uint8_t>(c.x), static_cast<uint8_t>(c.y), static_cast<uint8_t>(c.z)});
  }
  return colores;
}

}  // namespace

void GeneraManchas(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  EscritorGRL libreria;
  double semilla = 0;
  for (int p = 0; p < fuente.NumHijos(); ++p) {
    const ElementoNotacion& paleta = *fuente.GetHijoPorIndice(p);
    const ElementoNotacion *const colores = paleta.GetHijo("COLORES"), *const graficos =
                                                                           paleta.GetHijo("GRAFICOS");
    if (!colores || !graficos) throw std::runtime_error("a palette needs COLORES and GRAFICOS");
    libreria.AnadePaleta(paleta.GetCadena("PALETA"), Degradado(colores->ComoPuntos3()));
    for (int i = 0; i < graficos->NumHijos(); ++i) {
      const ElementoNotacion& e = *graficos->GetHijoPorIndice(i);
      const auto [primero, ultimo] = e.GetPuntoEntero2("SERIE");
      for (int n = primero; n <= ultimo; ++n, semilla += 0.4) {
        const std::string numero = !e.Tiene("SERIE") ? "" : (n < 10 ? "0" : "") + std::to_string(n);
        const double parte = static_cast<double>(n - primero) / std::max(ultimo - primero, 1);
        libreria.AnadeGrafico(e.GetCadena("NOMBRE") + numero, Dibuja(e, parte, semilla),
                              static_cast<size_t>(p));
      }
    }
  }
  std::ofstream(carpeta / (nombre + ".GRL"), std::ios::binary) << libreria.Bytes();
}
