// A small synthesiser for the sample's sounds and music. A sound is layers added up: each a wave under an
// envelope, through a filter, played once, at several moments, or as the notes of a tune.
#include <algorithm>
#include <cmath>
#include <fstream>
#include <numbers>

#include "Base/utils/GeneradorAleatorio.h"
#include "Cuerpo/Animadores/Listas.h"
#include "EscritorWAV.h"
#include "Generadores.h"

namespace {

constexpr int kHz = 22050;
constexpr double kVuelta = 2 * std::numbers::pi;

using Elemento = const ElementoNotacion&;
using Senal = std::vector<double>;

size_t Muestras(double segundos) { return static_cast<size_t>(std::max(segundos, 0.0) * kHz); }

// -1 to 1.
double Azar(GeneradorAleatorio& azar) { return 2.0 * azar.Siguiente() / GeneradorAleatorio::kMaximo - 1; }

// How far a rise or a fall has come. One that takes no time is over at once.
double Llega(double t, double dura) { return dura > 0 ? std::min(t / dura, 1.0) : 1; }

// A number, or two between which it glides, by equal ratios.
struct Curso {
  Curso(Elemento e, std::string_view clave, double defecto)
      : desde(e.GetReal(clave, static_cast<float>(defecto))), hasta(desde) {
    if (const auto dos = ElementosDe(e, clave); dos.size() == 2)
      desde = dos[0]->ComoReal(), hasta = dos[1]->ComoReal();
  }
  double En(double parte) const { return desde == hasta ? desde : desde * std::pow(hasta / desde, parte); }

  double desde, hasta;
};

// "A4" is 440 Hz; "C#5" and "Bb3" are notes, too.
double HzDeNota(std::string_view nota) {
  const size_t grado = std::string_view("C D EF G A B").find(nota[0]);
  if (grado == std::string_view::npos || nota.size() < 2 || nota.back() < '0' || nota.back() > '8')
    throw std::runtime_error(std::string(nota) + " is no note");
  const int semitono =
      static_cast<int>(grado) + (nota[1] == '#') - (nota[1] == 'b') + 12 * (nota.back() - '0');
  return 440 * std::exp2((semitono - 57) / 12.0);
}

// Two poles, whose frequency may move while it works.
class Filtro {
 public:
  explicit Filtro(Elemento capa)
      : banda(capa.Tiene("BANDA")),
        hz(capa, banda ? "BANDA" : "HASTA", 0),
        amortigua(1.0 / capa.GetReal("Q", 0.7f)) {}

  double Pasa(double x, double parte, double factor) {
    if (hz.desde <= 0) return x;
    const double g = std::tan(std::numbers::pi * std::min(hz.En(parte) * factor / kHz, 0.45));
    const double medio = (g * (x - s2) + s1) / (1 + g * (g + amortigua)), bajo = s2 + g * medio;
    s1 = 2 * medio - s1;
    s2 = 2 * bajo - s2;
    return banda ? medio * amortigua : bajo;
  }

 private:
  bool banda;
  Curso hz;
  double amortigua, s1 = 0, s2 = 0;
};

struct Toque {
  double inicio, duracion;
  double tono = 1;  // of everything that has a frequency
  double volumen = 1;
};

// Without HZ it is noise. ARMONICOS are the strengths of the fundamental and its overtones, which die sooner.
void Toca(Senal& senal, Elemento capa, const Toque& toque, GeneradorAleatorio& azar) {
  const Curso hz(capa, "HZ", capa.Tiene("NOTAS"));
  const double ataque = capa.GetReal("ATAQUE", 0.002f), caida = capa.GetReal("CAIDA", 1e6f),
               suelta = capa.GetReal("SUELTA", 0.01f), volumen = capa.GetReal("VOL", 1) * toque.volumen;
  const Punto2 vibrato = capa.GetPunto2("VIBRATO"), tremolo = capa.GetPunto2("TREMOLO");  // Hz and depth
  std::vector<double> armonicos;
  for (const ElementoNotacion* a : ElementosDe(capa, "ARMONICOS")) armonicos.push_back(a->ComoReal());
  if (armonicos.empty()) armonicos = {1};
  Filtro filtro(capa);

  const size_t primera = Muestras(toque.inicio), cuantas = Muestras(toque.duracion);
  senal.resize(std::max(senal.size(), primera + cuantas));
  double fase = 0;
  for (size_t i = 0; i < cuantas; ++i) {
    const double t = static_cast<double>(i) / kHz, parte = t / toque.duracion;
    const double ahora = hz.En(parte) * toque.tono * (1 + vibrato.y * std::sin(kVuelta * vibrato.x * t));
    fase += kVuelta * ahora / kHz;
    double x = ahora > 0 ? 0 : Azar(azar);
    for (double n = 1; const double fuerza : armonicos) {
      if (ahora > 0 && n * ahora < kHz / 2)
        x += fuerza * std::sin(n * fase) * std::exp(-(n - 1) * t / (2 * caida));
      ++n;
    }
    const double envolvente = std::min(Llega(t, ataque), Llega(toque.duracion - t, suelta)) *
                              std::exp(-t / caida) *
                              (1 - tremolo.y * (0.5 - 0.5 * std::cos(kVuelta * tremolo.x * t)));
    senal[primera + i] += filtro.Pasa(x, parte, capa.Tiene("HZ") || capa.Tiene("NOTAS") ? 1 : toque.tono) *
                          envolvente * volumen;
  }
}

// NOTAS, one each PASO, with "_" for a rest; or SUELTOS, so many at chance moments and pitches; or at the
// moments of EN; or once.
std::vector<Toque> Toques(Elemento capa, double total, GeneradorAleatorio& azar) {
  std::vector<Toque> toques;
  const double duracion = capa.GetReal("DURA", static_cast<float>(total));
  for (double cuando = 0; const ElementoNotacion* nota : ElementosDe(capa, "NOTAS")) {
    if (nota->ComoTexto() != "_")
      toques.push_back({cuando, duracion, HzDeNota(nota->ComoTexto()), 0.9 + 0.1 * Azar(azar)});
    cuando += capa.GetReal("PASO");
  }
  for (int i = capa.GetEntero("SUELTOS"); i > 0; --i)
    toques.push_back(
        {total * (1 + Azar(azar)) / 2, duracion, std::exp2(0.7 * Azar(azar)), 0.6 + 0.4 * Azar(azar)});
  for (const ElementoNotacion* cuando : ElementosDe(capa, "EN"))
    toques.push_back({cuando->ComoReal(), duracion});
  if (toques.empty()) toques.push_back({0, duracion});
  return toques;
}

// Each repeat is duller than the last.
void AnadeEco(Senal& senal, Punto2 eco) {
  const size_t retardo = Muestras(eco.x);
  if (retardo == 0) return;
  senal.resize(senal.size() + 8 * retardo);
  double suave = 0;
  for (size_t i = retardo; i < senal.size(); ++i)
    senal[i] += eco.y * (suave += 0.3 * (senal[i - retardo] - suave));
}

// What rings on past a loop's end is heard at its beginning; anything else dies away.
void Remata(Senal& senal, size_t largo, bool bucle) {
  senal.resize(std::max(senal.size(), largo));
  for (size_t i = largo; bucle && i < senal.size(); ++i) senal[i % largo] += senal[i];
  senal.resize(largo);
  for (size_t i = 0, n = largo / 10; !bucle && i < n; ++i)
    senal[largo - 1 - i] *= static_cast<double>(i) / static_cast<double>(n);
}

std::vector<int16_t> Sintetiza(Elemento sonido, const std::string& nombre, double tono) {
  const double total = sonido.GetReal("DURA");
  if (Muestras(total) == 0) throw std::runtime_error(nombre + " needs DURA");
  GeneradorAleatorio azar(nombre + "."), azarToques(nombre);
  Senal senal;
  for (const ElementoNotacion* capa : ElementosDe(sonido, "CAPAS"))
    for (Toque toque : Toques(*capa, total, azarToques)) {
      toque.tono *= tono;
      Toca(senal, *capa, toque, azar);
    }
  AnadeEco(senal, sonido.GetPunto2("ECO"));
  Remata(senal, Muestras(total), sonido.GetBool("BUCLE"));

  const double pico = std::abs(*std::ranges::max_element(senal, {}, [](double x) { return std::abs(x); }));
  if (!(pico > 0)) throw std::runtime_error(nombre + " is silent");
  const double escala = INT16_MAX * std::min(sonido.GetReal("PICO", 0.25f), 1.0f) / pico;
  std::vector<int16_t> muestras;
  for (const double x : senal) muestras.push_back(static_cast<int16_t>(x * escala));
  return muestras;
}

}  // namespace

// With TONOS a sound gives a numbered file for each.
void GeneraTimbres(Elemento fuente, const std::filesystem::path& carpeta, const std::string&) {
  for (const ElementoNotacion* sonido : ElementosDe(&fuente)) {
    const auto escribe = [&](const std::string& nombre, double tono) {
      std::ofstream fichero(carpeta / (nombre + ".WAV"), std::ios::binary);
      if (!(fichero << EscritorWAV{kHz}.Bytes(Sintetiza(*sonido, nombre, tono)) << std::flush))
        throw std::runtime_error(nombre + ".WAV can't be written");
    };
    const std::string nombre = sonido->GetCadena("NOMBRE");
    if (!sonido->Tiene("TONOS")) escribe(nombre, 1);
    for (int n = 0; const ElementoNotacion* tono : ElementosDe(*sonido, "TONOS"))
      escribe(nombre + std::to_string(++n), tono->ComoReal());
  }
}
