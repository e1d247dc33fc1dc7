// Reads one mission's worth of entities, written in the notation and as JSON, with the same layout.
#include <benchmark/benchmark.h>

#define RAPIDJSON_SSE2
#include <rapidjson/document.h>

#include <random>
#include <string>

#include "Base/utils/GestorNotacion.h"

namespace {

// The same members in both forms; only the brackets, quotes and commas differ.
class Escritor {
 public:
  explicit Escritor(bool j) : json(j) {}
  // The same square bracket opens a list in JSON and a group of members in the notation. No
  // separator is written here: within a list the caller runs Separa first, and after a key none is
  // needed.
  void Abre(bool lista) {
    texto += json ? (lista ? "[" : "{") : (lista ? "(" : "[");
    sangria += 2;
    primero = true;
  }
  // The indent shrinks first, so the closing bracket lines up with the line that opened it. What
  // follows is no longer the first member and gets a comma in JSON.
  void Cierra(bool lista) {
    sangria -= 2;
    Linea();
    texto += json ? (lista ? "]" : "}") : (lista ? ")" : "]");
    primero = false;
  }
  // The two flags make the value follow on the same line and without a comma, as Separa would
  // otherwise add both a comma and a line break.
  void Clave(const std::string& clave) {
    Separa();
    texto += json ? '"' + clave + "\": " : '.' + clave + ' ';
    primero = true;
    trasClave = true;
  }
  // In the notation only a text with spaces needs quotes: GUARDIA_7 stays bare, Soldier of the
  // yard 7 does not. Nothing is escaped, so t may not hold a quote.
  void Texto(const std::string& t) {
    Separa();
    texto += json || t.find(' ') != t.npos ? '"' + t + '"' : t;
  }
  void Numero(const std::string& n) {
    Separa();
    texto += n;
  }
  void Separa() {
    if (json && !primero) texto += ',';
    if (!trasClave) Linea();
    primero = trasClave = false;
  }
  std::string texto;

 private:
  void Linea() { texto += "\r\n" + std::string(static_cast<size_t>(sangria), ' '); }
  bool json, primero = true, trasClave = false;
  int sangria = 0;
};

std::string Mision(bool json) {
  // The fixed seed gives both forms the same values, provided that the draws below do not depend
  // on json.
  std::mt19937 azar(1);
  Escritor e(json);
  // A draw of 12345 with de = 10 becomes 1234.500000, since to_string writes six decimals.
  const auto numero = [&](double de) { return std::to_string(static_cast<double>(azar() % 100000) / de); };
  e.Abre(true);
  for (int i = 0; i < 2000; ++i) {
    // Abre writes no separator of its own, so this call puts the comma and the new line between
    // entities.
    e.Separa();
    e.Abre(false);
    e.Clave("TOKEN"), e.Texto("GUARDIA_" + std::to_string(i));
    e.Clave("NOMBRE"), e.Texto("Soldier of the yard " + std::to_string(i % 50));
    e.Clave("BANDO"), e.Texto("ALEMAN");
    e.Clave("VIDA"), e.Numero(std::to_string(azar() % 200));
    e.Clave("ANGULO"), e.Numero(std::to_string(azar() % 360));
    e.Clave("XYZ"), e.Abre(true), e.Numero(numero(10)), e.Numero(numero(10)), e.Numero("0.0"), e.Cierra(true);
    e.Clave("COMPORTAMIENTO"), e.Abre(false);
    e.Clave("TIPO"), e.Texto("PATRULLA");
    e.Clave("ESPERA"), e.Numero(std::to_string(azar() % 1000));
    e.Clave("RUTA"), e.Abre(true);
    // Each route has 2 to 9 points.
    for (unsigned n = 2 + azar() % 8; n > 0; --n)
      e.Separa(), e.Abre(true), e.Numero(numero(10)), e.Numero(numero(10)), e.Cierra(true);
    e.Cierra(true);
    e.Cierra(false);
    e.Cierra(false);
  }
  e.Cierra(true);
  return e.texto;
}

// A word becomes a number only when asked for, in JSON at once: so every number is also asked for.
float SumaNumeros(const ElementoNotacion& mision) {
  float suma = 0;
  for (int i = 0; i < mision.NumHijos(); ++i) {
    const auto& ente = *mision.GetHijoPorIndice(i);
    // The children are used without a check, so these keys have to match those that Mision writes.
    const auto& compor = *ente.GetHijo("COMPORTAMIENTO");
    const auto& ruta = *compor.GetHijo("RUTA");
    suma +=
        ente.GetReal("VIDA") + ente.GetReal("ANGULO") + ente.GetVector3("XYZ").x + compor.GetReal("ESPERA");
    for (int j = 0; j < ruta.NumHijos(); ++j) suma += ruta.GetHijoPorIndice(j)->ComoPunto2().x;
  }
  return suma;
}

// GetFloat also takes the whole numbers of VIDA and ANGULO. The sum covers the same fields as the
// one above.
float SumaNumeros(const rapidjson::Value& mision) {
  float suma = 0;
  for (const auto& ente : mision.GetArray()) {
    const auto& compor = ente["COMPORTAMIENTO"];
    suma += ente["VIDA"].GetFloat() + ente["ANGULO"].GetFloat() + ente["XYZ"][0].GetFloat() +
            compor["ESPERA"].GetFloat();
    for (const auto& punto : compor["RUTA"].GetArray()) suma += punto[0].GetFloat();
  }
  return suma;
}

// The bytes are those of each form's own text. JSON is the longer one, so compare times rather
// than bytes per second.
void Cuenta(benchmark::State& estado, size_t bytes) {
  estado.SetBytesProcessed(static_cast<int64_t>(estado.iterations() * bytes));
}

template <bool Numeros>
void LeeNotacion(benchmark::State& estado) {
  const std::string texto = Mision(false);
  GestorNotacion gestor;
  for (auto _ : estado) {
    // The tree dies at the end of each pass, so its release is timed too.
    const auto arbol = gestor.LeeTexto(texto);
    if (Numeros) benchmark::DoNotOptimize(SumaNumeros(arbol->Raiz()));
  }
  Cuenta(estado, texto.size());
}

template <bool Numeros>
void LeeRapidJson(benchmark::State& estado) {
  const std::string texto = Mision(true);
  for (auto _ : estado) {
    rapidjson::Document documento;
    documento.Parse(texto.data(), texto.size());
    if (Numeros) benchmark::DoNotOptimize(SumaNumeros(documento));
  }
  Cuenta(estado, texto.size());
}

// In place, over a copy made each time, as the notation makes one.
template <bool Numeros>
void LeeRapidJsonEnSuSitio(benchmark::State& estado) {
  const std::string texto = Mision(true);
  for (auto _ : estado) {
    // ParseInsitu decodes strings inside this buffer and the values point into it. The copy is
    // declared before the document so that it outlives it, and the original text stays intact for
    // the next pass.
    std::string copia = texto;
    rapidjson::Document documento;
    documento.ParseInsitu(copia.data());
    if (Numeros) benchmark::DoNotOptimize(SumaNumeros(documento));
  }
  Cuenta(estado, texto.size());
}

BENCHMARK(LeeNotacion<false>);
BENCHMARK(LeeRapidJson<false>);
BENCHMARK(LeeRapidJsonEnSuSitio<false>);
BENCHMARK(LeeNotacion<true>);
BENCHMARK(LeeRapidJson<true>);
BENCHMARK(LeeRapidJsonEnSuSitio<true>);

}  // namespace
