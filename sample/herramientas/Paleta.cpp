#include "Paleta.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr size_t kColores = 256;

struct Muestra {
  Tono tono;
  float peso;
};

// Splits the group that spreads most, where its pixels are halved, until there are enough.
std::vector<Rgb> EligeColores(std::vector<Muestra> muestras) {
  struct Grupo {
    std::span<Muestra> muestras;
    size_t canal;
    float extension;
  };
  const auto grupo = [](std::span<Muestra> m) {
    Grupo g{m, 0, -1};
    for (size_t k = 0; k < 3; ++k) {
      float suma = 0, cuadrados = 0, peso = 0;
      for (const Muestra& s : m) {
        suma += s.tono[k] * s.peso;
        cuadrados += s.tono[k] * s.tono[k] * s.peso;
        peso += s.peso;
      }
      const float extension = cuadrados - suma * suma / peso;
      if (extension > g.extension) g.canal = k, g.extension = extension;
    }
    return g;
  };
  std::vector<Grupo> grupos{grupo(muestras)};
  while (grupos.size() < kColores) {
    const auto mayor = std::ranges::max_element(
        grupos, {}, [](const Grupo& g) { return g.muestras.size() > 1 ? g.extension : -1; });
    if (mayor->muestras.size() < 2) break;
    const std::span<Muestra> m = mayor->muestras;
    std::ranges::sort(m, {}, [k = mayor->canal](const Muestra& s) { return s.tono[k]; });
    float total = 0, suma = 0;
    for (const Muestra& s : m) total += s.peso;
    size_t medio = 0;
    while (medio + 1 < m.size() && (suma += m[medio].peso) < total / 2) ++medio;
    medio = std::clamp<size_t>(medio, 1, m.size() - 1);
    *mayor = grupo(m.first(medio));
    grupos.push_back(grupo(m.subspan(medio)));
  }
  std::vector<Rgb> colores;
  for (const Grupo& g : grupos) {
    Tono suma{};
    float peso = 0;
    for (const Muestra& s : g.muestras) {
      for (size_t k = 0; k < 3; ++k) suma[k] += s.tono[k] * s.peso;
      peso += s.peso;
    }
    const auto canal = [&](size_t k) {
      return static_cast<uint8_t>(std::clamp(suma[k] / peso + 0.5f, 0.0f, 255.0f));
    };
    colores.push_back({canal(0), canal(1), canal(2)});
  }
  return colores;
}

// The nearest colour, looked up once for each of 32 x 32 x 32 boxes.
class Buscador {
 public:
  explicit Buscador(const std::vector<Rgb>& c) : colores(c) { tabla.fill(-1); }
  uint8_t operator()(const Tono& t) {
    const auto caja = [&](size_t k) { return static_cast<size_t>(std::clamp(t[k], 0.0f, 255.0f)) >> 3; };
    int16_t& cual = tabla[caja(0) << 10 | caja(1) << 5 | caja(2)];
    if (cual < 0) {
      float menor = 1e9f;
      for (size_t i = 0; i < colores.size(); ++i) {
        const float r = static_cast<float>(caja(0) * 8 + 4) - colores[i].r,
                    g = static_cast<float>(caja(1) * 8 + 4) - colores[i].g,
                    b = static_cast<float>(caja(2) * 8 + 4) - colores[i].b;
        const float d = 2 * r * r + 4 * g * g + 3 * b * b;  // as the eye weighs them
        if (d < menor) menor = d, cual = static_cast<int16_t>(i);
      }
    }
    return static_cast<uint8_t>(cual);
  }

 private:
  const std::vector<Rgb>& colores;
  std::array<int16_t, 32768> tabla;
};

}  // namespace

ImagenConPaleta ReduceColores(std::span<const Tono> tonos, int ancho) {
  std::vector<Muestra> cajas(32768);
  for (const Tono& t : tonos) {
    const auto caja = [&](size_t k) { return static_cast<size_t>(std::clamp(t[k], 0.0f, 255.0f)) >> 3; };
    Muestra& m = cajas[caja(0) << 10 | caja(1) << 5 | caja(2)];
    for (size_t k = 0; k < 3; ++k) m.tono[k] += std::clamp(t[k], 0.0f, 255.0f);
    ++m.peso;
  }
  std::erase_if(cajas, [](const Muestra& m) { return m.peso == 0; });
  for (Muestra& m : cajas) {
    for (float& canal : m.tono) canal /= m.peso;
    m.peso = std::sqrt(m.peso);  // small things keep their colours too
  }

  ImagenConPaleta imagen{EligeColores(std::move(cajas)), {}};
  Buscador busca(imagen.colores);
  const auto columnas = static_cast<size_t>(ancho);
  std::vector<Tono> resto(columnas + 2), siguiente(columnas + 2);  // what the pixels above left over
  for (size_t i = 0; i < tonos.size(); ++i) {
    const size_t x = i % columnas + 1;
    if (x == 1) {
      resto.swap(siguiente);
      std::ranges::fill(siguiente, Tono{});
    }
    Tono quiere = tonos[i];
    for (size_t k = 0; k < 3; ++k) quiere[k] = std::clamp(quiere[k] + resto[x][k], 0.0f, 255.0f);
    imagen.indices.push_back(busca(quiere));
    const Rgb c = imagen.colores[imagen.indices.back()];
    const Tono error{quiere[0] - c.r, quiere[1] - c.g, quiere[2] - c.b};
    for (size_t k = 0; k < 3; ++k) {
      resto[x + 1][k] += error[k] * (7 / 16.0f);
      siguiente[x - 1][k] += error[k] * (3 / 16.0f);
      siguiente[x][k] += error[k] * (5 / 16.0f);
      siguiente[x + 1][k] += error[k] * (1 / 16.0f);
    }
  }
  return imagen;
}
