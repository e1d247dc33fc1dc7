/*
 * Loads the effects' library and remakes certain of its palettes as ramps of strength or as rings
 * of a wave. Both ways of loading end in HazRampas, which runs only after success. It gives every
 * palette a plain first row, then replaces the rows of those it knows by name; a name the library
 * lacks is passed over.
 */
#include "Medios/LibreriaGrafica/PaletasEfectos.h"

#include <algorithm>

PaletasEfectos* paletasEfectos = nullptr;

namespace {

struct Factores {
  float r, g, b;
};
constexpr Factores Gris(float t) { return {t, t, t}; }
// Red rises ahead of the others: at t = 0.5 it is 0.75 while they are 0.5. At t = 1 the colours
// are plain.
constexpr Factores Rojizo(float t) { return {1 - (1 - t) * (1 - t), t, t}; }

// Each row has the palette's colours at growing strength; t goes up to 1.
struct Rampa {
  const char* paleta;
  unsigned filas;
  Factores (*factores)(float t);
};
constexpr Rampa kRampas[] = {
    {"Gray32", 32, [](float t) { return Gris(t / 2); }},
    {"GrndDark72", 16, [](float t) { return Gris(t / 2); }},
    {"Reddish32", 32, Rojizo},
    {"Flare16", 16, Rojizo},
    {"LanzallamasPal", 16, [](float t) { return Gris(t / 2); }},
};

// A wave that runs outwards: the index is the distance from the centre, and each row lights the next ring,
// dimmer.
void HazAnillos(PaletaGrafica& paleta) {
  constexpr unsigned kFilas = 16;
  paleta.PonNumFilas(kFilas);
  // Where a ring begins. With 256 colours row 0 lights entries 0 to 30 and row 15 only entry 255;
  // each ring starts where the one before ended, and they get narrower.
  const auto borde = [n = static_cast<float>(paleta.NumColores())](float resto) {
    return static_cast<unsigned>(n * (1 - resto * resto));
  };
  for (unsigned fila = 0; fila < kFilas; ++fila) {
    // Blackens the whole row, since only the ring's entries are set below.
    paleta.CalculaFilaRGB(fila, 0, 0, 0, FormatoPixel::k555);
    const float resto = 1 - static_cast<float>(fila) / kFilas, fuerza = 0.3f * resto;
    const unsigned dentro = borde(resto), fuera = borde(resto - 1.0f / kFilas);
    for (unsigned i = dentro; i < fuera; ++i) {
      // Brightens toward the outer edge, where the last entry drops to half.
      const float parte =
          i + 1 == fuera ? 0.5f : static_cast<float>(i - dentro + 1) / static_cast<float>(fuera - dentro);
      // Five bits of grey, with green's lowest bit left clear. In row 0, entry 29 has 0.3 * 30 /
      // 31 * 255 = 74, which becomes 9.
      const unsigned gris = static_cast<unsigned>(std::min(fuerza * parte * 255, 255.0f)) >> 3;
      paleta.PonEntrada(fila, i, static_cast<uint16_t>(gris << 11 | gris << 6 | gris));
    }
  }
}

}  // namespace

bool PaletasEfectos::Carga(std::string_view fichero) {
  if (!libreria.Carga(fichero)) return false;
  HazRampas();
  return true;
}

bool PaletasEfectos::CargaBytes(std::span<const uint8_t> bytes, std::string_view fichero) {
  if (!libreria.CargaBytes(bytes, fichero)) return false;
  HazRampas();
  return true;
}

void PaletasEfectos::HazRampas() {
  libreria.CalculaPaletas();
  for (const Rampa& rampa : kRampas) {
    PaletaGrafica* const paleta = libreria.BuscaPaleta(rampa.paleta);
    if (!paleta) continue;
    // Without a filter Fila never remakes the rows set below.
    paleta->PonFiltro(nullptr);
    paleta->PonNumFilas(rampa.filas);
    for (unsigned i = 0; i < rampa.filas; ++i) {
      // Counts from i + 1, so the first row isn't black and the last reaches t = 1.
      const Factores f = rampa.factores(static_cast<float>(i + 1) / static_cast<float>(rampa.filas));
      paleta->CalculaFilaRGB(i, f.r, f.g, f.b, FormatoPixel::k555);
    }
  }
  if (PaletaGrafica* const choque = libreria.BuscaPaleta("Shock16")) {
    choque->PonFiltro(nullptr);
    HazAnillos(*choque);
  }
}
