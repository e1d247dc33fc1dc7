// The sample's yard and its people, as a player sees them.
#include <gtest/gtest.h>

#include "Medios/EngineGrafico/Cuadrilla.h"
#include "Medios/EngineGrafico/GELuz.h"
#include "Medios/EngineGrafico/GEObjetoOndaSonido.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "comun/Carpetas.h"
#include "comun/PatioVivo.h"
#include "comun/Png.h"

namespace {

constexpr int kAncho = 260, kAlto = 200, kColumnas = 4;

// Five people who have walked for a while, and a noise between them.
struct Escena {
  explicit Escena(const char* claves = "", ModoLuz modo = ModoLuz::Normal) : patio(claves, modo) {
    constexpr int kTicks = 60;
    const auto llega = [&](const char* quien, const char* animacion, Punto2 donde, float grados) {
      PatioVivo::Caminante& c = patio.Anade(quien, animacion, donde, grados);
      const float camino = c.velocidad * kTicks;
      const Angulo a = c.item.angulo;
      c.item.Coloca(Vector3{donde.x, donde.y, 0} - Vector3{static_cast<float>(mates::CosenoDe(a)) * camino,
                                                           static_cast<float>(mates::SenoDe(a)) * camino, 0});
    };
    llega("PROTA", "ANDAR", {602, 22}, 0);       // behind the wall
    llega("GUARDIA", "ANDAR", {640, -14}, 180);  // before it
    llega("PERSONA", "QUIETO_DE_PIE", {560, 60}, -60);
    llega("PROTA", "CORRER", {500, 135}, 20);
    llega("GUARDIA", "CORRER", {540, 34}, 0);
    for (int i = 0; i < kTicks; ++i) patio.Avanza();
  }
  PatioVivo patio;
};

// Every way to look at it.
Superficie PintaHoja(bool soloGente) {
  Superficie hoja(kColumnas * kAncho, 2 * kAlto), vista(kAncho, kAlto);
  int sitio = 0;
  const auto pinta = [&](Escena& e, Punto2 donde, float zoom, int camara = 0) {
    e.patio.Pinta(vista, donde, zoom, camara, {.sinImagen = soloGente});
    hoja.Copia(sitio % kColumnas * kAncho, sitio / kColumnas * kAlto, vista, 0, 0, kAncho, kAlto);
    ++sitio;
  };
  {
    Escena dia;
    pinta(dia, {590, 50}, 1);
    pinta(dia, {606, 15}, 2.8f);
    pinta(dia, {590, 50}, 1, 1);  // from the other side
    pinta(dia, {430, 250}, 0.5f);
  }
  for (const char* clima : {".LLOVIENDO 1 .PRIMER_TICK_LLUVIA 0", ".NEVANDO 1"}) {
    Escena e(clima);
    e.patio.Pinta(vista, {590, 50}, 1);
    for (int i = 0; i < 4000; ++i) e.patio.Fondo().Actualiza();
    pinta(e, {590, 50}, 1.4f);
  }
  {
    Escena noche(".NOCTURNO 1", ModoLuz::Noche);
    GELuz luz(noche.patio.Fondo(), {590, 30, 60}, {580, 50, 0}, 40);
    luz.PonEncendida(!soloGente);  // it shows the yard
    pinta(noche, {590, 50}, 1);
  }
  {
    Escena ruido;
    LibreriaGrafica libreria;
    libreria.Carga("DATA\\ANIMS\\GRL\\ONDAS.GRL");
    ConjuntoOndas ondas;
    ondas.Carga(libreria);
    GEItemDibujo& item = ruido.patio.Fondo().CreaItem(1);
    auto anillo = std::make_unique<GEObjetoOndaSonido>(ondas, 70.0f);
    anillo->fase = 7;
    item.PonParte(0, std::move(anillo));
    item.plano.PonCilindro(70, 1);
    item.Coloca({560, 60, 0});
    ruido.patio.Pinta(vista, {560, 60}, 1.4f);
    pinta(ruido, {560, 60}, 1.4f);
    ruido.patio.Fondo().DestruyeItem(item);
  }
  return hoja;
}

}  // namespace

// The whole sheet is left beside the sample for people to look at. The yard may change any day, so the kept
// picture only has what moves in it, cut off where the scenery hides it.
TEST(Escena, PeopleInTheYardInAnyWeather) {
  png::Escribe(PintaHoja(false), CarpetaMuestra() + "../patio.png");
  EXPECT_TRUE(MuestraImagen(PintaHoja(true), "Patio", 300));
}

TEST(Escena, DevelopersSeeTheRoomThatThingsTakeUp) {
  PatioVivo patio;
  patio.Anade("PROTA", "QUIETO_DE_PIE", {594, 22}, 0);
  patio.Anade("GUARDIA", "ANDAR", {648, -14}, 180);
  patio.gente[0]->item.PonQuieto(true);
  Superficie hoja(520, 200), vista(260, 200);
  for (const bool mascaras : {false, true}) {
    for (int i = 0; i < 2; ++i) patio.Pinta(vista, {620, 50}, 1.4f, 0, {.sinImagen = true});
    if (mascaras) {
      patio.Vista().TrazaMascaras(AreaDibujo(vista));
    } else {
      patio.Vista().TrazaElementos(AreaDibujo(vista));
      patio.Vista().TrazaOrden(AreaDibujo(vista));
    }
    hoja.Copia(mascaras ? 260 : 0, 0, vista, 0, 0, 260, 200);
  }
  EXPECT_TRUE(MuestraImagen(hoja, "Trazas", 100));
}

// Somebody rides on the first one, who walks; each picture is made only once in a frame.
TEST(Escena, LooksTheSameHoweverManyThreadsDrawIt) {
  const auto pasea = [](unsigned nucleos) {
    Cuadrilla cuadrilla(nucleos);
    Escena e;
    e.patio.Fondo().cuadrilla = &cuadrilla;
    const auto& gente = e.patio.gente;
    gente[0]->esqueleto->AnadeHijo(gente[1]->item, *gente[1]->esqueleto);
    std::vector<uint16_t> todo;
    Superficie s(kAncho, kAlto);
    for (int i = 0; i < 8; ++i) {
      e.patio.Avanza();
      e.patio.Pinta(s, {590, 50}, i % 2 ? 0.5f : 1, i / 4);
      for (int y = 0; y < kAlto; ++y) todo.insert(todo.end(), s.Fila(y), s.Fila(y) + kAncho);
    }
    return todo;
  };
  EXPECT_EQ(pasea(1), pasea(4));
}

TEST(Escena, SaysHowLongItsThingsTookWhereThatCounts) {
  Superficie s(kAncho, kAlto);
  EXPECT_GT(PatioVivo().Pinta(s, {590, 50}, 1), 0);
  EXPECT_FALSE(PatioVivo().Pinta(s, {590, 50}, 1, 0, {.sinObjetos = true}));
  EXPECT_FALSE(PatioVivo(PatioVivo::kMalla).Pinta(s, {590, 50}, 1));
}
