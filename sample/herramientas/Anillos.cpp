// Waves that run outwards, for the rings of noises: a library with a picture for each phase.
#include <cmath>
#include <fstream>

#include "Base/utils/ElementoNotacion.h"
#include "EscritorGRL.h"
#include "Generadores.h"
#include "Medios/EngineGrafico/ConjuntoOndas.h"

void GeneraAnillos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre) {
  const int ancho = fuente.GetEntero("ANCHO"), alto = fuente.GetEntero("ALTO");
  if (ancho <= 0 || alto <= 0) throw std::runtime_error("needs ANCHO and ALTO");
  EscritorGRL libreria;
  for (int fase = 0; fase < ConjuntoOndas::kFases; ++fase) {
    const double radio = (fase + 1.5) / (ConjuntoOndas::kFases + 1), grueso = 0.16;
    GraficoRLE g;
    g.Empieza(ancho);
    for (int y = 0; y < alto; ++y) {
      std::vector<uint8_t> fuerzas;
      std::vector<ClaseTramo> clases;
      for (int x = 0; x < ancho; ++x) {
        const double lejos = std::hypot(1 - (x + 0.5) / ancho, 1 - (y + 0.5) / alto);
        const double onda = 1 - std::abs(lejos - radio) / grueso;
        fuerzas.push_back(static_cast<uint8_t>(onda > 0 ? 1 + 254 * onda * (2 - onda) : 0));
        clases.push_back(fuerzas.back() ? ClaseTramo::Lleno : ClaseTramo::Transparente);
      }
      g.AnadeFila(fuerzas.data(), clases.data());
    }
    libreria.AnadeGrafico(ConjuntoOndas::Nombre(fase), g, 0, EscritorGRL::kSinPaleta);
  }
  std::ofstream(carpeta / (nombre + ".GRL"), std::ios::binary) << libreria.Bytes();
}
