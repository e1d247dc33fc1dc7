#include "Medios/EngineGrafico/LienzoModelo.h"

#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/BufferRaster.h"

namespace {

constexpr int kLadoMaximo = 4096;

bool Vacio(uint32_t entrada) { return (entrada & 0xFFFF) == kProfundidadVacia; }

}  // namespace

bool LienzoModelo::AjustaACaja(const Caja3d& caja) {
  const auto& [minimo, maximo] = caja;
  const int x = mates::Suelo(minimo.x), y = mates::Suelo(minimo.y);
  const int64_t ancho = int64_t{mates::Techo(maximo.x)} - x, alto = int64_t{mates::Techo(maximo.y)} - y;
  hoja = {};
  if (ancho <= 0 || alto <= 0 || ancho > kLadoMaximo || alto > kLadoMaximo) return false;
  const size_t pixeles = static_cast<size_t>((ancho + 2) * (alto + 2));
  if (profundidad.size() < pixeles) {
    color.resize(pixeles);
    profundidad.resize(pixeles, kProfundidadVacia);
  }
  hoja = {color.data(),
          nullptr,
          profundidad.data(),
          {x - 1, y - 1, static_cast<int>(ancho) + 2, static_cast<int>(alto) + 2}};
  fondo = static_cast<float>(mates::Suelo(minimo.z));
  escalaFondo = 65499 / std::max(static_cast<float>(mates::Techo(maximo.z)) - fondo, 1.0f);
  return true;
}

void LienzoModelo::Codifica(BufferRaster& grafico, int umbral) {
  const Rect& r = hoja.sitio;
  grafico.Empieza(std::max(r.ancho - 2, 0));
  if (r.ancho == 0) return;
  grafico.puntoX = -r.x - 1;
  grafico.puntoY = -r.y - 1;
  clases.resize(static_cast<size_t>(r.ancho));
  for (int y = 1; y < r.alto - 1; ++y) {
    const uint32_t* fila = hoja.z32 + static_cast<ptrdiff_t>(y) * r.ancho;
    for (int x = 1; x < r.ancho - 1; ++x) {
      int vecinos = 0;
      for (const uint32_t* f : {fila - r.ancho, fila, fila + r.ancho})
        for (int i = -1; i <= 1; ++i) vecinos += !Vacio(f[x + i]);
      ClaseTramo clase = vecinos > 5   ? ClaseTramo::Lleno
                         : vecinos > 1 ? ClaseTramo::Borde
                                       : ClaseTramo::Transparente;
      if (Vacio(fila[x]))
        clase = ClaseTramo::Transparente;
      else if (NivelDe(fila[x]) <= umbral)
        clase = ClaseTramo::Borde;
      clases[static_cast<size_t>(x)] = clase;
    }
    grafico.AnadeFila(hoja.color + static_cast<ptrdiff_t>(y) * r.ancho + 1, clases.data() + 1);
  }
  std::fill_n(hoja.z32, static_cast<ptrdiff_t>(r.ancho) * r.alto, kProfundidadVacia);
  hoja = {};
}
