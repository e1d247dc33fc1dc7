// Another player's machine may send any verb with any operands, and not only what a tool would make.
#include <cstdlib>

#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GeneradorAleatorio.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Ordenes/OrdenEnRed.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

// Operands that are well formed, and make no sense.
struct Disparate {
  GeneradorAleatorio azar;

  size_t Hasta(size_t cuantos) { return static_cast<size_t>(azar.Siguiente()) % cuantos; }
  template <class T>
  T UnoDe(std::initializer_list<T> valores) {
    return valores.begin()[Hasta(valores.size())];
  }
  Bicho* Alguien(bool delEquipo) {
    std::vector<Bicho*> todos;
    for (Bicho* b : mundo->Bichos())
      if (!delEquipo || b->cuadriculaMochila) todos.push_back(b);
    return todos[Hasta(todos.size())];
  }
  Sector* AlgunSector() {
    Escenario* const e = mundo->GetEscenario(static_cast<int>(Hasta(3)));
    const auto sectores = (e ? e : mundo->GetEscenario(0))->Sectores();
    return &sectores[Hasta(sectores.size())];
  }

  void operator()(bool& si) { si = Hasta(2); }
  void operator()(int32_t& n) { n = UnoDe({0, 1, 2, -1, 1000, INT32_MAX, INT32_MIN}); }
  void operator()(Nombre32& nombre) { nombre = Alguien(false)->token; }
  void operator()(Ref<Bicho>& bicho) { bicho = Hasta(6) ? Alguien(Hasta(3) == 0) : nullptr; }
  void operator()(BordeSector*& borde) { borde = AlgunSector()->GetBorde(0); }
  void operator()(Vector3& p) {
    p = Alguien(false)->GetPosicion();
    for (float* c : {&p.x, &p.y, &p.z}) *c += UnoDe({0.f, 0.f, 0.f, 30.f, -30.f, 9e5f, -9e5f, 3e38f});
  }
  void operator()(PosicionMundo& lugar) {
    lugar = Alguien(false)->GetLugar();
    if (Hasta(2)) (*this)(lugar.punto);
    if (Hasta(2)) lugar.sector = Hasta(4) ? AlgunSector() : nullptr;
  }
};

class OrdenesAjenas : public EntornoInterfaz, public testing::WithParamInterface<const char*> {};

}  // namespace

// ORDENES_AJENAS=N tries another sequence.
TEST_P(OrdenesAjenas, DoNoHarmAndLeaveAGameThatLoads) {
  ASSERT_TRUE(Arranca({"-NoDraw"}));
  gestorAplicacion->PideArrancaMision({.nombre = GetParam(), .carpeta = "IS"});
  Frames(2);
  ASSERT_NE(partida, nullptr);
  const char* const serie = std::getenv("ORDENES_AJENAS");
  Disparate disparate{GeneradorAleatorio(GetParam())};
  for (int i = serie ? 7919 * std::atoi(serie) : 0; i > 0; --i) disparate.azar.Siguiente();

  for (int i = 0; i < 4 * kNumVerbos; ++i) {
    Bicho* actor = disparate.Alguien(disparate.Hasta(8) > 0);
    Orden orden;
    orden.verbo = static_cast<VerboOrden>(disparate.Hasta(kNumVerbos));
    disparate(orden.modificador);
    FlujoLectura vacio(std::vector<uint8_t>{});
    ASSERT_TRUE(PreparaOperandos(vacio, orden));
    std::visit([&](auto& op) { operandos::Recorre(op, disparate); }, orden.operandos);
    FlujoEscritura flujo;
    SerializaEnRed(flujo, actor, orden);
    DespachadorOrdenes().Ejecuta(flujo.Datos(), 1);
    if (i % 3 == 0) partida->Actualiza(true);
  }
  ASSERT_TRUE(partida->Graba("OUTPUT\\AJENAS.SAV"));
  for (const uint32_t veces : {1, 2, 3}) {  // of the same game, the last time from the main menu
    if (veces == 3) gestorAplicacion->PideTerminaPartida(), Frames(1);
    gestorAplicacion->PideCargaPartida("OUTPUT\\AJENAS.SAV");
    Frames(1);
    EXPECT_TRUE(partida && mundo->Reglas().puntuacion.cargas == veces);
  }
}

INSTANTIATE_TEST_SUITE_P(Sample, OrdenesAjenas, testing::Values("EQUIPO", "COCHES", "TORRE"));
