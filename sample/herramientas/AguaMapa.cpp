#include "AguaMapa.h"

#include <numbers>

#include "Base/utils/Matematica.h"
#include "EscritorH2O.h"

namespace {

constexpr int kLado = 256;

// Waves that fit the texture a whole number of times, so that it repeats without a seam. About -1 to 1.
float Olas(float u, float v, int masCorta, uint32_t semilla) {
  constexpr int kOlas = 14;
  const auto veces = [&](int i, int eje, int maximo) {
    return std::round((2 * Azar(i, eje, semilla) - 1) * static_cast<float>(maximo));
  };
  double suma = 0;
  for (int i = 0; i < kOlas; ++i)
    suma += mates::Seno(
        2 * std::numbers::pi *
        ((veces(i, 0, masCorta * 2 / 3) * u + veces(i, 1, masCorta) * v) / kLado + Azar(i, 2, semilla)));
  return static_cast<float>(suma / std::sqrt(2.0 * kOlas));
}

// From the dark between the ripples over the sky that they mirror to the sun's glints.
EscritorH2O::Paleta Rizos() {
  EscritorH2O::Paleta p;
  for (int i = 0; i < kLado * kLado; ++i) {
    const auto u = static_cast<float>(i % kLado), v = static_cast<float>(i / kLado);
    const float rizo = Olas(u + 5 * Olas(u, v, 6, 1), v + 4 * Olas(u, v, 7, 2), 17, 3);
    const float luz = 0.42f + 0.27f * rizo + 0.12f * Olas(u, v, 4, 4);
    p.texeles.push_back(static_cast<uint8_t>(std::clamp(luz, 0.0f, 1.0f) * 255));
  }
  constexpr std::array<Tono, 5> kTonos{
      {{30, 56, 54}, {50, 84, 88}, {86, 124, 134}, {156, 186, 198}, {244, 250, 250}}};
  for (size_t i = 0; i < p.colores.size(); ++i) {
    const auto canal = [&](size_t k) {
      return static_cast<int>(
          std::lerp(kTonos[i / 64][k], kTonos[i / 64 + 1][k], static_cast<float>(i % 64) / 64));
    };
    p.colores[i] = Color565(canal(0), canal(1), canal(2));
  }
  return p;
}

}  // namespace

std::string AguaDeMapa(const Mapa& mapa, const std::vector<ImagenMapa>& imagenes) {
  std::vector<EscritorH2O::Malla> mallas;
  for (const PiezaMapa& p : mapa.piezas)
    if (p.clase->tapa == Material::Arroyo && p.altura == 0)
      mallas.push_back({"ARROYO", 0, {p.caja.minX, p.caja.minY}, {p.caja.maxX, p.caja.maxY}});
  EscritorH2O escritor;
  escritor.paletas = {Rizos()};
  for (size_t i = 0; i <= imagenes.size(); ++i) {
    const CamaraMapa& c = mapa.camaras[i % imagenes.size()];
    const Punto2 origen = imagenes[i % imagenes.size()].origen;
    escritor.AnadeCamara({mates::DeGrados(c.giro), mates::DeGrados(c.inclinacion), {origen.x, origen.y, 0}},
                         {0, 0, c.ancho, c.alto}, mallas);
  }
  return escritor.Bytes();
}
