#include "Cuerpo/Peaton/Plomada.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "Medios/EngineGrafico/GEObjetoSprite.h"

Plomada::Plomada(int32_t escenario)
    : conMarca(marca.CreaRectangulo(escenario, 20, 0, "LPBASE.AN2", kSolido)) {
  constexpr float kRadio = 2.5f;
  if (conMarca) marca.PonCapa(kCapaSuelo);
  linea.PonEscenario(escenario);
  auto figura = std::make_unique<GEObjetoSprite>();
  figura->PonGrafico(&raster);
  linea->PonParte(0, std::move(figura));
  linea->plano.PonPuntos({{kRadio, -kRadio}, {kRadio, kRadio}, {-kRadio, kRadio}, {-kRadio, -kRadio}});
}

void Plomada::Actualiza(const Vector3& suelo, float altura) {
  linea->Coloca(suelo);
  linea->plano.PonAltura(altura);
  RellenaLinea(altura);
  fase -= 2;
  if (!conMarca) return;
  marca.PonPosicion(suelo);
  marca.Avanza();
}

void Plomada::RellenaLinea(float altura) {
  using Fila = std::array<uint16_t, 4>;  // 0 is transparent
  constexpr Fila kTope{0, 0x0460, 0x0460, 0}, kCuerpo{0, 0x0460, 0x0600, 0x0200}, kCola{0, 0, 0x0200, 0x0200};
  constexpr std::array<Fila, 8> kTrazo{kTope, kCuerpo, kCuerpo, kCola};
  constexpr float kEscorzo = 0.76604f, kMaxFilas = 400;  // the cameras look down by 40 degrees
  const auto filas = static_cast<uint32_t>(std::clamp(std::round(kEscorzo * altura), 1.f, kMaxFilas));
  raster.Empieza(4);
  for (uint32_t u = 0; u < filas; ++u) {
    const Fila& fila = u == 0 || u + 1 == filas ? kTope : kTrazo[(fase + u) % kTrazo.size()];
    std::array<ClaseTramo, 4> clases;
    std::ranges::transform(fila, clases.begin(),
                           [](uint16_t c) { return c ? ClaseTramo::Lleno : ClaseTramo::Transparente; });
    raster.AnadeFila(fila.data(), clases.data());
  }
  raster.puntoX = 2;
  raster.puntoY = static_cast<int>(filas) - 1;
}
