// The kit's part for this game: subtitles with its speeches, and GB2312 characters in its fonts.
//
// Each byte of such a character takes the room of a "c". The first one draws the whole glyph in that
// letter's place, and the second next to nothing.
#include <algorithm>
#include <string>
#include <vector>

#include "Base/utils/Enganches.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/GraficoRLE.h"
#include "Medios/LibreriaGrafica/PaletaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "kit/Kit.h"

namespace kit {

namespace {

const GlobalTools* herramientas = nullptr;

template <auto rutina>
decltype(rutina) original = nullptr;

template <auto rutina>
TargetHookEntry Engancha(decltype(rutina) sustituta) {
  return {reinterpret_cast<void*>(rutina), reinterpret_cast<void*>(sustituta),
          reinterpret_cast<void**>(&original<rutina>)};
}

// --- Subtitles: those of one speech at a time, for as long as its file is open ---

const Fichero* ficheroHablando = nullptr;

Fichero* AbreWav(std::string_view nombre) {
  constexpr std::string_view kFinal = ".wav";
  Fichero* const fichero = original<enganche::AbreWav>(nombre);
  if (!fichero || ficheroHablando) return fichero;
  std::string pelicula(nombre);
  if (nombre.size() < kFinal.size() || !IgualSinCaja(nombre.substr(nombre.size() - kFinal.size()), kFinal))
    pelicula += kFinal;
  if (herramientas->StartFilmSubtitles(pelicula.c_str(), nullptr)) ficheroHablando = fichero;
  return fichero;
}

void CierraWav(Fichero* fichero) {
  if (fichero == ficheroHablando) {
    ficheroHablando = nullptr;
    herramientas->StopFilmSubtitles();
  }
  original<enganche::CierraWav>(fichero);
}

bool PasaFrame(Superficie& trasera, Superficie& frontal) {
  herramientas->DrawFilmSubtitles(trasera.Fila(0), trasera.Paso(), trasera.Alto());
  return original<enganche::PasaFrame>(trasera, frontal);
}

// --- Which character is being drawn ---

constexpr char kSustituto = 'c';
enum class Mitad { Ninguna, Primera, Segunda };

Mitad mitadLeida = Mitad::Ninguna;  // of the last one read, to be measured or drawn
Mitad estadoPar = Mitad::Ninguna;   // while it is drawn
uint16_t codigoPar = 0;

// Pairs follow each other from the first byte that can be of one, so the start of the text isn't needed.
Mitad PosicionEnPar(std::string_view texto, size_t i) {
  if (!EsMitad(texto[i])) return Mitad::Ninguna;
  size_t antes = 0;
  while (antes < i && EsMitad(texto[i - antes - 1])) ++antes;
  if (antes % 2 == 1) return Mitad::Segunda;
  return i + 1 < texto.size() && EsMitad(texto[i + 1]) ? Mitad::Primera : Mitad::Ninguna;
}

char LeeCaracter(std::string_view texto, size_t i) {
  mitadLeida = PosicionEnPar(texto, i);
  if (mitadLeida == Mitad::Primera) codigoPar = CodigoPar(texto[i], texto[i + 1]);
  return mitadLeida == Mitad::Ninguna ? original<enganche::LeeCaracter>(texto, i) : kSustituto;
}

void PintaCaracter(const AreaDibujo& area, const Fuente& fuente, int x, int y, unsigned codigo,
                   uint16_t color, unsigned modo) {
  estadoPar = mitadLeida;
  original<enganche::PintaCaracter>(area, fuente, x, y - (estadoPar == Mitad::Primera), codigo, color, modo);
  estadoPar = mitadLeida = Mitad::Ninguna;
}

// --- In a font of one colour: three levels ---

void PintaGlifo(const AreaDibujo& area, const Rect& sitio, const uint8_t* niveles, uint16_t color,
                unsigned modo) {
  constexpr int kAltoLibreta = 12, kFilasEncima = 3;
  if (estadoPar == Mitad::Ninguna) return original<enganche::PintaGlifo>(area, sitio, niveles, color, modo);
  if (estadoPar == Mitad::Segunda) return;
  const bool deLibreta = sitio.alto == kAltoLibreta;
  Rect suyo = {sitio.x, sitio.y + (deLibreta ? 0 : kFilasEncima), 0, 0};
  const uint8_t* const cobertura = herramientas->ReadFntGlyph(deLibreta ? "BRV2BOOK.fnt" : "BRV2SUBM.fnt",
                                                              codigoPar, &suyo.ancho, &suyo.alto, nullptr);
  if (!cobertura) return;
  std::vector<uint8_t> glifo3(cobertura, cobertura + suyo.ancho * suyo.alto);
  for (uint8_t& pixel : glifo3) pixel = pixel < 104 ? 0 : pixel < 208 ? 1 : 2;
  original<enganche::PintaGlifo>(area, suyo, glifo3.data(), color, modo);
}

// --- In a font of pictures: four shades of its palette ---

// Row by row; the function fills in the pixels that aren't transparent.
GraficoRLE Hace(const GraficoRLE& modelo, int ancho, int alto, const auto& rellena) {
  GraficoRLE g;
  g.Empieza(ancho);
  for (int y = 0; y < alto; ++y) {
    std::vector<uint8_t> colores(static_cast<size_t>(ancho));
    std::vector<ClaseTramo> clases(colores.size(), ClaseTramo::Transparente);
    rellena(y, colores.data(), clases.data());
    g.AnadeFila(colores.data(), clases.data());
  }
  g.paleta = modelo.paleta;
  g.puntoX = modelo.puntoX;
  g.puntoY = modelo.puntoY;
  return g;
}

GraficoRLE PrimerasFilas(const GraficoRLE& letra, int filas) {
  return Hace(
      letra, letra.Ancho(), std::min(filas, letra.Alto()), [&](int y, uint8_t* colores, ClaseTramo* clases) {
        for (const TramoFila& t : letra.Fila(y)) {
          std::copy_n(letra.Pixeles(t), t.fin - t.desde, colores + t.desde);
          std::fill(clases + t.desde, clases + t.fin, t.esBorde ? ClaseTramo::Borde : ClaseTramo::Lleno);
        }
      });
}

GraficoRLE GraficoKit(const GraficoRLE& letra, const char* fichero) {
  int ancho = 0, alto = 0;
  const uint8_t* const cobertura = herramientas->ReadFntGlyph(fichero, codigoPar, &ancho, &alto, nullptr);
  if (!cobertura) return PrimerasFilas(letra, letra.Alto() / 2);
  GraficoRLE g = Hace(letra, ancho, alto, [&](int y, uint8_t* colores, ClaseTramo* clases) {
    for (int x = 0; x < ancho; ++x) {
      const uint8_t c = cobertura[y * ancho + x];
      const unsigned tono = c >= 160 ? 56 : c >= 144 ? 52 : c >= 112 ? 48 : 32;
      colores[x] = static_cast<uint8_t>(std::min(tono, letra.paleta->NumColores() - 1));
      if (c > 0) clases[x] = ClaseTramo::Lleno;
    }
  });
  g.puntoY -= (letra.Alto() - alto + 1) >> 1;
  return g;
}

void PintaLetra(const AreaDibujo& area, int x, int y, const GraficoRLE& letra, unsigned modo) {
  const auto pinta = [&](const GraficoRLE& g) { original<enganche::PintaLetra>(area, x, y, g, modo); };
  const char* const fichero = letra.Alto() == 22   ? "BRV2SUBM.fnt"
                              : letra.Alto() == 34 ? "BRV2MAIN.fnt"
                                                   : nullptr;
  if (estadoPar == Mitad::Segunda) return pinta(PrimerasFilas(letra, 1));
  if (estadoPar == Mitad::Primera && fichero && letra.paleta) return pinta(GraficoKit(letra, fichero));
  pinta(letra);
}

// --- Lines may also break before a pair, and never within one ---

size_t FinDePalabra(std::string_view texto) {
  size_t fin = original<enganche::FinDePalabra>(texto);
  for (size_t i = 1; i < fin; ++i)
    if (PosicionEnPar(texto, i) == Mitad::Primera) fin = i;
  return fin;
}

}  // namespace

}  // namespace kit

const kit::TargetHookEntry* _Vrel_GetTargetHookTable() {
  using namespace kit;
  static const TargetHookEntry kTabla[] = {Engancha<enganche::AbreWav>(AbreWav),
                                           Engancha<enganche::CierraWav>(CierraWav),
                                           Engancha<enganche::PasaFrame>(PasaFrame),
                                           Engancha<enganche::PintaCaracter>(PintaCaracter),
                                           Engancha<enganche::PintaGlifo>(PintaGlifo),
                                           Engancha<enganche::PintaLetra>(PintaLetra),
                                           Engancha<enganche::LeeCaracter>(LeeCaracter),
                                           Engancha<enganche::FinDePalabra>(FinDePalabra),
                                           {}};
  return kTabla;
}

const kit::MemModifyEntry* _Vrel_GetTargetMemModifyList() {
  static constexpr kit::MemModifyEntry kNinguna;
  return &kNinguna;
}

const kit::GlobalTools** _Vrel_GetTargetGlobalTools() { return &kit::herramientas; }
