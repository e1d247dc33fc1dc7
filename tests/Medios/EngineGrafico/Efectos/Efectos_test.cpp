#include <gtest/gtest.h>

#include "Medios/EngineGrafico/CargaDibujo.h"
#include "Medios/EngineGrafico/Efectos/EfectoFondo.h"
#include "Medios/EngineGrafico/Efectos/EfectosConGraficos.h"
#include "Medios/EngineGrafico/Efectos/EfectosParticulas.h"
#include "Medios/EngineGrafico/Efectos/GEObjetoEfecto.h"
#include "Medios/EngineGrafico/Efectos/RefItemFondo.h"
#include "Medios/EngineGrafico/GEObjetoLinea.h"
#include "Medios/EngineGrafico/GEObjetoSilueta.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/LibreriaGrafica/MascaraGrafica.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "comun/PatioVivo.h"
#include "comun/Png.h"

namespace {

const CamaraVista kDesdeArriba(0, mates::DeGrados(90));

std::vector<int> VivasPorTick(GEEfecto& e, int ticks) {
  std::vector<int> vivas;
  for (e.Arranca(); ticks-- > 0;) {
    e.Actualiza();
    vivas.push_back(e.Canales()[0].Vivas());
  }
  return vivas;
}

// '#' for what isn't black, row after row.
std::string Pintado(GEItemDibujo& item, int ancho, int alto, MascaraGrafica* mascara = nullptr) {
  static int sello = 0;
  Superficie s(ancho, alto);
  item.PreparaVista(0, kDesdeArriba, {}, ++sello);
  item.PintaSinMascara(AreaDibujo(s), 0, kDesdeArriba, {}, 0);
  item.PintaConMascara(AreaDibujo(s), 0, kDesdeArriba, {}, mascara);
  std::string texto;
  for (int y = 0; y < alto; ++y, texto += ' ')
    for (int x = 0; x < ancho; ++x) texto += s.Fila(y)[x] ? '#' : '.';
  return texto;
}

// Hides the picture from a column on.
class Tapa : public MascaraGrafica {
 public:
  explicit Tapa(int c) : columna(c) {}
  void Posiciona(const Rect& r) override { desde = r.x; }
  bool FilaMascara(int, int x, int cuenta, FilaDeMascara& bytes, int) override {
    for (int i = 0; i < cuenta; ++i)
      bytes[static_cast<size_t>(i)] = desde + x + i >= columna ? kOculto : kVisible;
    return false;
  }
  bool FilaMascaraEscala(int fila, int x, int cuenta, FilaDeMascara& b, float) override {
    return FilaMascara(fila, x, cuenta, b, 0);
  }
  std::unique_ptr<MascaraGrafica> TomaRecorte(const Rect& r, int) override {
    auto recorte = std::make_unique<Tapa>(columna);
    recorte->Posiciona(r);
    return recorte;
  }

 private:
  int columna, desde = 0;
};

class EfectosEnPatio : public testing::Test {
 protected:
  EfectosEnPatio() { EXPECT_TRUE(paletas.Carga("DATA\\FX\\FX.GRL")); }
  const Grafico* Visto() {
    const auto& items = patio.Fondo().GetItems(0);
    if (items.empty()) return nullptr;
    items[0]->PreparaVista(0, kDesdeArriba, {}, ++sello);
    return items[0]->GetParte(0)->GetFigura(0).grafico;
  }

  PatioVivo patio;
  PaletasEfectos paletas;
  const LibreriaGrafica& fx = paletas.libreria;
  int sello = 0;
};

}  // namespace

TEST(GEEfecto, ASpurtComesOnceAndEndsByItself) {
  EfectoSangre sangre(32, {}, {}, EfectoSangre::Tipo::Chorro);
  EXPECT_TRUE(sangre.HaTerminado());
  EXPECT_EQ(VivasPorTick(sangre, 4), (std::vector{11, 22, 32, 32}));
  for (int i = 4; i < 26; ++i) sangre.Actualiza();
  EXPECT_FALSE(sangre.HaTerminado());
  sangre.Actualiza();
  EXPECT_TRUE(sangre.HaTerminado());
  EXPECT_FALSE(sangre.EnMarcha());
  EXPECT_EQ(sangre.GetRect(kDesdeArriba.proyeccion).ancho, 0);

  const PlantillaParticula& p = sangre.Canales()[0].parametros.plantilla;
  EXPECT_EQ(Color565(p.AspectoCon(25).color), 0x7820);
  EXPECT_EQ(p.AspectoCon(0).color, (Rgb{60, 2, 0}));
}

TEST(GEEfecto, BubblesPauseAndGoOnUntilTheyAreStopped) {
  EfectoBurbujas burbujas(25, {}, {}, 80, true);
  const std::vector<int> vivas = VivasPorTick(burbujas, 106);
  EXPECT_EQ(vivas[24], 25);
  EXPECT_EQ(vivas[104], 0);
  EXPECT_EQ(vivas[105], 1);
  burbujas.Para();
  for (int i = 0; i < 49; ++i) {
    EXPECT_FALSE(burbujas.HaTerminado());
    burbujas.Actualiza();
  }
  EXPECT_TRUE(burbujas.HaTerminado());
}

TEST(GEEfecto, AParticleCollidesOnce) {
  Particula p{
      {0, 0, 1}, {0, 0, -3}, 9, 0, PlanoChoque{.normal = {0, 0, 1}, .rebota = true, .restitucion = 0.5f}};
  p.Avanza({});
  EXPECT_EQ(p.posicion.z, 2);
  EXPECT_EQ(p.velocidad.z, 1.5f);
  p.velocidad.z = -3;
  p.Avanza({});
  EXPECT_EQ(p.posicion.z, -1);
  p.choque = {.normal = {0, 0, 1}, .mata = true};
  p.Avanza({});
  EXPECT_EQ(p.vida, 0);
}

TEST(GEEfecto, SceneryHidesParticles) {
  const auto chispas = std::make_shared<EfectoChispas>(12, Vector3{20, -20, 0}, Vector3{});
  VivasPorTick(*chispas, 8);
  GEItemDibujo item;
  item.PonParte(0, std::make_unique<GEObjetoEfecto>(chispas));
  const auto columnas = [](const std::string& t) {
    std::pair<size_t, size_t> extremos{40, 0};
    for (size_t i = 0; i < t.size(); ++i)
      if (t[i] == '#') extremos = {std::min(extremos.first, i % 41), std::max(extremos.second, i % 41)};
    return extremos;
  };
  Tapa tapa(20);
  const auto libre = columnas(Pintado(item, 40, 40)), tapado = columnas(Pintado(item, 40, 40, &tapa));
  EXPECT_GT(libre.second, 24u);
  EXPECT_EQ(tapado.first, libre.first);
  EXPECT_LE(tapado.second, 20u);
}

TEST(GEObjetoSilueta, GoesAroundWhatIsSolid) {
  BufferRaster punto;  // black, with an edge beside it
  punto.Empieza(2);
  const uint16_t negro[2]{};
  const ClaseTramo clases[]{ClaseTramo::Lleno, ClaseTramo::Borde};
  punto.AnadeFila(negro, clases);
  GEItemDibujo item;
  item.Coloca({3.5f, -1.5f, 0});
  auto sprite = std::make_unique<GEObjetoSprite>();
  sprite->PonGrafico(&punto);
  item.PonParte(0, std::move(sprite));
  item.PonParte(1, std::make_unique<GEObjetoSilueta>(item, 0));
  auto& silueta = static_cast<GEObjetoSilueta&>(*item.GetParte(1));
  silueta.PonColor({255, 255, 255});
  silueta.nivel = 31;
  EXPECT_EQ(Pintado(item, 7, 3), "..#.... ..#.#.. ..#.... ");
  EXPECT_EQ(silueta.LimiteBarrido(), 35);
  silueta.conAlias = true;
  EXPECT_EQ(Pintado(item, 7, 3), ".###... .#####. .###... ");
  silueta.conAlias = false;
  silueta.luz = GEObjetoSilueta::Luz::Barrido;
  silueta.barrido = 1;
  EXPECT_EQ(Pintado(item, 7, 3), "....... ..#.#.. ..#.... ");
  item.PonParte(0, nullptr);
  EXPECT_EQ(Pintado(item, 7, 1), "....... ");
}

TEST(GEObjetoSilueta, GoesAroundAPolygon) {
  GEItemDibujo item;
  auto silueta = std::make_unique<GEObjetoSilueta>([](const ProyeccionVista&) {
    return std::vector<Punto2>{{2, 1}, {5, 1}, {5, 2}, {2, 2}};
  });
  silueta->PonColor({255, 0, 0});
  silueta->nivel = 20;
  item.PonParte(0, std::move(silueta));
  EXPECT_EQ(Pintado(item, 7, 4), ".###... .#...#. .#...#. .###... ");
}

TEST(GEObjetoLinea, RunsFromEndToEnd) {
  GEItemDibujo item;
  item.PonParte(0, std::make_unique<GEObjetoLinea>(Vector3{6.5f, -1.5f, 0}, Vector3{1.5f, -1.5f, 0},
                                                   Rgb{255, 255, 255}, nullptr, false));
  EXPECT_EQ(Pintado(item, 9, 4), "......... ..######. ..#####.. ......... ");
}

TEST(CargaDibujo, TakesARunOfFramesToChange) {
  CargaDibujo carga;
  const auto tras = [&](int frames, double ms) {
    while (frames-- > 0) carga.AjustaDetalle(ms);
    return carga.Nivel();
  };
  EXPECT_EQ(tras(10, 30), 0);
  EXPECT_EQ(tras(1, 30), 1);
  EXPECT_EQ(tras(99, 20), 1);
  EXPECT_EQ(tras(99, 30), 3);
  EXPECT_EQ(tras(22, 5), 1);
}

TEST_F(EfectosEnPatio, PicturesArePlayedOnce) {
  const int primero = fx.IndiceGrafico("JumpSplash01");
  RefItemFondo salpica;
  ASSERT_TRUE(salpica.Crea(patio.Fondo(), {}, 30, fx, primero, 4, kSuma, 0.5f));
  for (const int i : {0, 0, 1, 1, 2, 2, 3}) {
    ASSERT_TRUE(salpica.Actualiza());
    EXPECT_EQ(Visto(), fx.GetGrafico(primero + i));
  }
  EXPECT_FALSE(salpica.Actualiza());
  EXPECT_EQ(Visto(), nullptr);
  EXPECT_FALSE(salpica.Crea(patio.Fondo(), {}, 30, fx, -1, 4, kSuma, 1));

  auto efecto = EfectoFondo::CreaAnimacion(patio.Fondo(), fx, {}, "JumpSplash", 30, kSuma);
  for (int tick = 0; tick < 39; ++tick) {
    ASSERT_TRUE(efecto->Actualiza());
    EXPECT_EQ(Visto(), fx.GetGrafico(primero + (tick + 1) / 2));
  }
  EXPECT_FALSE(efecto->Actualiza());
  efecto.reset();
  EXPECT_EQ(Visto(), nullptr);
  EXPECT_EQ(EfectoFondo::CreaAnimacion(patio.Fondo(), fx, {}, "Nada", 30, kSuma), nullptr);
}

TEST_F(EfectosEnPatio, AllOfThemAreSeenAndLeaveNothingBehind) {
  GEFondo3D& fondo = patio.Fondo();
  const Vector3 o{590, 50, 0};
  const auto llamas = [&] {
    return EfectoConGraficos::Graficos{fx.BuscaGrafico("Lanzallamas00"), fx.BuscaGrafico("Lanzallamas03")};
  };
  const auto en = [&](float x, float y, float z = 0) { return o + Vector3{x, y, z}; };
  const std::shared_ptr<GEEfecto> particulas[]{
      std::make_shared<EfectoFuego>(llamas(), en(-200, -100), Vector3{}, 5, 50),
      std::make_shared<EfectoColumnaHumo>(en(-140, -100), 40, 0, 80, fx.BuscaGrafico("Smoke")),
      std::make_shared<EfectoChispas>(10, en(-80, -100, 30), Vector3{0, 0, 2}),
      std::make_shared<EfectoSoplete>(10, en(-30, -100, 20), Vector3{3, 0, 0}),
      std::make_shared<EfectoChapoteo>(55, en(40, -100, 50), Vector3{}, EfectoChapoteo::Tipo::Ducha),
      std::make_shared<EfectoSangre>(60, en(90, -100, 10), Vector3{}, EfectoSangre::Tipo::Nube)};
  const auto pon = [&](std::unique_ptr<GEObjeto3D> objeto) {
    GEItemDibujo& item = fondo.CreaItem(3);
    item.Coloca(o);
    item.plano.PonCilindro(50, 50);
    item.PonParte(0, std::move(objeto));
  };
  for (const auto& e : particulas) {
    pon(std::make_unique<GEObjetoEfecto>(e));
    VivasPorTick(*e, 40);
  }
  pon(std::make_unique<GEObjetoLinea>(en(170, -110), en(230, -90, 60), std::nullopt, nullptr, false));
  GEItemDibujo& quien = patio.Anade("PROTA", "QUIETO_DE_PIE", EnPlanta(en(140, -100)), -90).item;
  auto silueta = std::make_unique<GEObjetoSilueta>(quien, 1);
  silueta->PonColor({60, 255, 60});
  silueta->nivel = 31;
  quien.PonParte(6, std::move(silueta));

  std::unique_ptr<EfectoFondo> efectos[]{
      EfectoFondo::CreaFogonazo(fondo, fx, en(-220, 40, 20), 0, 0),
      EfectoFondo::CreaEstallido(fondo, fx, en(60, 20), {"ExplSol00", 25, false, 6, "CscAsfalto"}),
      EfectoFondo::CreaEstallido(fondo, fx, en(60, 20, 1), {"ExplAdd00", 25, true}),
      EfectoFondo::CreaAnimacion(fondo, fx, en(200, 20), "JumpSplash", 30, kSuma)};
  std::vector<int> finales;
  for (int tick = 1; tick < 70; ++tick) {
    for (auto& e : efectos)
      if (e && !e->Actualiza()) {
        e.reset();
        finales.push_back(tick);
      }
    if (tick != 7) continue;
    Superficie s(520, 280);
    patio.Pinta(s, EnPlanta(en(0, 30)), 1, 0, {.sinImagen = true, .sinMascaras = true});
    EXPECT_TRUE(MuestraImagen(s, "efectos", 300));
  }
  EXPECT_EQ(finales, (std::vector{40, 40, 62, 62}));
  EXPECT_EQ(fondo.GetItems(0).size() + fondo.GetItems(1).size(), 1u);
}
