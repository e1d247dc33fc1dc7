#include "Medios/EngineGrafico/Lluvia.h"

#include <algorithm>
#include <array>
#include <span>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

constexpr int kPixelesPorGota = 256;
constexpr int kVertical = 48;

constexpr int kCaida[] = {9, 11, 13, 15};  // rows a tick, by a drop's first pixel

// By how much a drop leans, from left to right: columns a tick, and where each of its pixels lies.
constexpr size_t kInclinaciones = 7, kLargo = 8;
constexpr std::array<int, kInclinaciones> kAvance{-5, -4, -3, 0, 3, 4, 5};
constexpr std::array<std::array<int, kLargo>, kInclinaciones> kTrazo{{{0, 0, -1, -1, -2, -2, -3, -3},
                                                                      {0, 0, -1, -1, -1, -2, -2, -2},
                                                                      {0, 0, 0, 0, -1, -1, -1, -1},
                                                                      {},
                                                                      {0, 0, 0, 0, 1, 1, 1, 1},
                                                                      {0, 0, 1, 1, 1, 2, 2, 2},
                                                                      {0, 0, 1, 1, 2, 2, 3, 3}}};

constexpr uint16_t kColores[][kLargo] = {{0x638F, 0x638F, 0x6C75, 0x638F, 0x6C75, 0xAE3C, 0xF7BE, 0x6C75},
                                         {0x3A49, 0x3A49, 0x5BF3, 0x4A8B, 0x5BD2, 0x9599, 0xAE3B, 0x5BD2},
                                         {0x638F, 0x638F, 0x6C75, 0x638F, 0x6C75, 0xAE3C, 0xF7BE, 0x6C75},
                                         {0x3A49, 0x3A49, 0x5BF3, 0x4A8B, 0x5BD1, 0x9599, 0xAE3B, 0x5BD2},
                                         {0x638F, 0x638F, 0x6C73, 0x638F, 0x6C73, 0xAE39, 0xE73C, 0x6C73},
                                         {0x3A49, 0x3A49, 0x5BF1, 0x4A8B, 0x5BD1, 0x9597, 0xAE37, 0x5BD1},
                                         {0x638F, 0x638F, 0x6C73, 0x638F, 0x6C73, 0xAE3A, 0xEF5D, 0x6C73},
                                         {0x3A49, 0x3A49, 0x5BF1, 0x4A8B, 0x5BD1, 0x9597, 0xAE39, 0x5BD1},
                                         {0x7BCF, 0x8430, 0x94B2, 0xAD55, 0xBDF7, 0xEF5D, 0xB5B6, 0xA514},
                                         {0x6B4D, 0x7BCF, 0x8430, 0x9CD3, 0xAD75, 0xDEFB, 0xA534, 0x9492},
                                         {0x5ACB, 0x6B4D, 0x7BCF, 0x8C71, 0xA514, 0xCE79, 0x94B2, 0x8410},
                                         {0x4228, 0x528A, 0x5AEB, 0x738E, 0x8430, 0xB5B6, 0x7BEF, 0x0000}};

// Cameras with an even number look from the other side.
size_t Inclinacion(int inclinacion, int camara) {
  const auto i = static_cast<size_t>(inclinacion >> 4);
  return camara % 2 ? i : kInclinaciones - 1 - i;
}

}  // namespace

std::span<Lluvia::Gota> Lluvia::Caen() {
  return std::span(gotas).first(static_cast<size_t>(static_cast<float>(gotas.size()) * intensidad));
}

void Lluvia::Actualiza(int camara, float cuanto, float viento) {
  intensidad = std::clamp(cuanto, 0.0f, 1.0f);
  const int meta = static_cast<int>((std::clamp(viento, -1.0f, 1.0f) + 1) * kVertical);
  for (Gota& g : Caen()) {
    g.inclinacion = static_cast<int8_t>(std::clamp(meta, g.inclinacion - 6, g.inclinacion + 6));
    g.x += kAvance[Inclinacion(g.inclinacion, camara)] + azar.Hasta(6) - 3;
    g.y += kCaida[g.primera] + azar.Hasta(5);
  }
}

// From one to five a tick, the more it rains.
void Lluvia::Salpica(const std::function<bool(PuntoEntero2)>& hayDonde) {
  const std::span<Gota> caen = Caen();
  if (caen.size() <= 5) return;
  for (hastaSalpicar -= intensidad * 0.8f + 0.2f; hastaSalpicar <= 0; hastaSalpicar += 0.2f) {
    Gota& g = caen[azar.Hasta(caen.size())];
    if (hayDonde(cielo.Dentro(g.x, g.y))) g.y = 0;
  }
}

void Lluvia::Pinta(const AreaDibujo& area, int camara, const DesplazamientoVista& vista) {
  cielo.PonVista(vista);
  if (cielo.PonTamano(area.Ancho(), area.Alto())) {
    gotas.resize(static_cast<size_t>(cielo.Area() / kPixelesPorGota));
    for (Gota& g : gotas) {
      g.color = static_cast<uint8_t>(azar.Hasta(std::size(kColores)));
      g.primera = azar.Siguiente() & 3;
      g.inclinacion = kVertical;
      g.x = azar.Hasta(cielo.Ancho() + 1);
      g.y = azar.Hasta(cielo.Alto() + 1);
    }
  }
  for (Gota& g : Caen()) {
    cielo.Arrastra(g.x, g.y);
    const auto& trazo = kTrazo[Inclinacion(g.inclinacion, camara)];
    for (size_t i = g.primera; i < kLargo; ++i)
      area.PonPixel(g.x + trazo[i], g.y + static_cast<int>(i), kColores[g.color][i], kMitad);
  }
}
