#include "Cuerpo/Sentidos/Testigo.h"

#include <algorithm>

#include "Base/utils/FlujoMemoria.h"
#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/Referencias.h"
#include "Mundo/Suelo/Escenario.h"

struct Testigo::Dibujo {
  Dibujo() {
    if (!libreria.Carga("DATA\\INTERFAZ\\TESTIGO.GRL")) return;
    auto figura = std::make_unique<GEObjetoSprite>();
    figura->PonGrafico(libreria.BuscaGrafico("Testigo"));
    item->PonParte(0, std::move(figura));
    item->plano.PonCilindro(2, 20);
  }

  LibreriaGrafica libreria;
  ItemEscena item;
};

Testigo::Testigo() = default;
Testigo::~Testigo() = default;

void Testigo::Coloca(const PosicionMundo& donde) {
  lugar = donde;
  Muestra();
}

void Testigo::Enciende(bool si) {
  activo = si;
  testigos.clear();
  actual = nullptr;
  Muestra();
}

void Testigo::Muestra() {
  if (!activo || !lugar.sector) return dibujo.reset();
  if (!dibujo) dibujo = std::make_unique<Dibujo>();
  dibujo->item.PonEscenario(lugar.sector->escenario->indice);
  dibujo->item->Coloca(lugar.punto);
}

void Testigo::AnotaTestigo(Bicho& bicho) {
  const auto suya = std::ranges::find_if(testigos, [&](const Entrada& e) { return e.bicho == &bicho; });
  (suya == testigos.end() ? testigos.emplace_back() : *suya) = {&bicho};
}

void Testigo::Actualiza() {
  constexpr int32_t kRonda = 100, kTurnoMinimo = 25, kEdadMaxima = 5;
  if (!activo) return;
  const auto mira = [](const Bicho* quien) { return quien && quien->GetVistaActiva(); };
  if (!mira(actual)) actual = nullptr;  // the next one needn't wait for his turn to end
  const auto vistos = static_cast<int32_t>(std::ranges::count_if(testigos, &Entrada::visto));
  if (++ticks < std::max(kRonda / std::max(vistos, 1), kTurnoMinimo) && actual) return;
  ticks = 0;

  for (Entrada& e : testigos) e.edad += !e.visto;
  std::erase_if(testigos, [&](const Entrada& e) { return !mira(e.bicho) || e.edad > kEdadMaxima; });
  const auto siguiente = std::ranges::find_if(testigos, &Entrada::visto);
  if (siguiente == testigos.end()) return;
  actual = siguiente->bicho;
  testigos.erase(siguiente);
  testigos.push_back({actual, false});
}

void Testigo::Serializa(FlujoMemoria& flujo) {
  flujo.Campos(activo, ticks);
  ::Serializa(flujo, lugar);
  SerializaRef(flujo, actual);
  testigos.resize(flujo.Cuenta(testigos.size(), sizeof(int32_t)));
  for (Entrada& e : testigos) {
    SerializaRef(flujo, e.bicho);
    flujo.Campos(e.visto, e.edad);
  }
  if (!flujo.Guarda()) Muestra();
}
