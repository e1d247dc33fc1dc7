#include "Medios/EngineGrafico/GEObjetoEsqueleto.h"

#include <gtest/gtest.h>

#include <functional>
#include <vector>

#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "comun/Persona.h"
#include "comun/Png.h"

namespace {

const CamaraVista kCamara(0, mates::DeGrados(40));

// A person in a draw item.
struct Figura {
  explicit Figura(const char* animacion = "ANDAR") : esqueleto(new GEObjetoEsqueleto) {
    item.PonParte(1, std::unique_ptr<GEObjeto3D>(esqueleto));
    item.Coloca({100, 100, 0});
    item.angulo = mates::DeGrados(-60);
    const Animacion3d& a = *datos->animaciones.Get(datos->animaciones.BuscaIndice(animacion));
    p.pistas[0] = {&a.canales, {2, static_cast<float>(a.frames), true}};
    p.colorSombra = {60, 70, 48};
    Pose();
  }
  void Pose() { esqueleto->PonModelo(&datos->modelo, p); }
  void Frame(float frame) {
    p.pistas[0].momento.frame = frame;
    Pose();
  }
  // True when a picture from before served again.
  bool Pinta(const AreaDibujo& area, const DesplazamientoVista& d, int detalle = 0, size_t vista = 0) {
    item.PreparaVista(vista, kCamara, {.carga = carga}, ++sello);
    const bool igual = esqueleto->PintaSinMascara(area, vista, kCamara, d, detalle);
    item.PintaConMascara(area, vista, kCamara, d, nullptr);
    item.FinFrame(sello);
    return igual;
  }

  std::shared_ptr<GEDatosAnimacion3d> datos = Persona("PROTA");
  ParametrosDibujo3d p;
  GEItemDibujo item;
  GEObjetoEsqueleto* const esqueleto;
  int sello = 0, carga = 0;
};

}  // namespace

TEST(GEObjetoEsqueleto, EveryWayToSeeAPerson) {
  constexpr int kAncho = 60, kAlto = 66, kColumnas = 5;
  constexpr uint16_t kSuelo = Color565(124, 142, 100);
  Superficie hoja(kColumnas * kAncho, 2 * kAlto);
  const AreaDibujo area(hoja);
  int sitio = 0;
  const auto pinta = [&](Figura& f, float zoom = 1, int detalle = 0, int veces = 1) {
    const auto x = static_cast<float>(kAncho * (sitio % kColumnas) + 36),
               y = static_cast<float>(kAlto * (sitio / kColumnas) + 54);
    const Punto2 p = kCamara.proyeccion.Proyecta(f.item.posicion);
    f.Pose();
    for (int i = 0; i < veces; ++i) {
      area.RellenaRect({kAncho * (sitio % kColumnas), kAlto * (sitio / kColumnas), kAncho, kAlto}, kSuelo);
      f.Pinta(area, {p - Punto2{x, y} * (1 / zoom), zoom}, detalle);
      f.item.posicion.x += 4;
    }
    ++sitio;
  };
  const auto con = [&](const std::function<void(Figura&)>& cambia) {
    Figura f;
    cambia(f);
    pinta(f);
  };

  Figura f;
  pinta(f);
  pinta(f, 1.4f);
  pinta(f, 0.5f, 1);
  pinta(f, 0.25f, 2);
  con([](Figura& g) { g.p.alturaRecorte = 16; });
  con([](Figura& g) { g.esqueleto->marca = 12; });
  con([](Figura& g) { g.p.recorte = CilindroRecorte{{8, 0, 0}, 6}; });
  con([](Figura& g) { g.p.recorte = CuadroRecorte{{{{-8, 2, 0}, {8, 2, 0}, {8, 2, 40}, {-8, 2, 40}}}}; });
  Figura jinete("QUIETO_DE_PIE");
  jinete.item.Coloca({100, 100, 14});
  con([&](Figura& g) { g.esqueleto->AnadeHijo(jinete.item, *jinete.esqueleto); });
  Figura corre("CORRER");
  corre.item.ReservaCapturas();
  pinta(corre, 1, 0, 5);
  EXPECT_TRUE(MuestraImagen(hoja, "Esqueletos", 20));
}

TEST(GEObjetoEsqueleto, IsDrawnAgainWhenItLooksDifferent) {
  struct SinEfecto : ModificadorPose {
    bool QuiereParte(int) const override { return false; }
  } modificador;
  Superficie hoja(200, 200);
  const AreaDibujo area(hoja);
  Figura f, otro;
  const std::vector<int> materiales{0};
  const struct {
    const char* que;
    bool igual;
    std::function<void()> cambia;
  } casos[]{
      {"nothing", true, [] {}},
      {"its frame", false, [&] { f.Frame(2.5f); }},
      {"its heading", false, [&] { f.item.angulo += 1; }},
      {"its place by half a pixel", false, [&] { f.item.posicion.x += 0.5f; }},
      {"its place by a pixel", true, [&] { f.item.posicion.x += 1; }},
      {"its colours", false, [&] { f.item.modoLuz = 1; }},
      {"its clothes", false,
       [&] {
         f.p.otrosMateriales = &materiales;
         f.Pose();
       }},
      {"its shadow", false,
       [&] {
         f.p.colorSombra = {1, 2, 3};
         f.Pose();
       }},
      {"it stands in water", false,
       [&] {
         f.p.alturaRecorte = 9;
         f.Pose();
       }},
      {"the owner says so", false, [&] { f.item.AvisaCambio(); }},
      {"something turns its parts", false,
       [&] { f.esqueleto->PonModelo(&f.datos->modelo, f.p, &modificador); }},
      {"and goes on", false, [] {}},
      {"but it stands still now", false, [&] { f.item.PonQuieto(true); }},
      {"still", true, [] {}},
      {"somebody rides on it", false, [&] { f.esqueleto->AnadeHijo(otro.item, *otro.esqueleto); }},
      {"and may move", false, [] {}},
      {"alone again", true, [&] { f.esqueleto->QuitaHijo(*otro.esqueleto); }},
  };
  f.Pinta(area, {});
  for (const auto& c : casos) {
    c.cambia();
    EXPECT_EQ(f.Pinta(area, {}), c.igual) << c.que;
  }
  EXPECT_FALSE(f.Pinta(area, {{}, 0.5f}, 1)) << "smaller";
  EXPECT_FALSE(f.Pinta(area, {}, 0, 5)) << "in another view";
}

TEST(GEObjetoEsqueleto, KeepsTheFramesOfAMotionThatRepeats) {
  Superficie hoja(200, 200);
  Figura f;
  const auto iguales = [&](std::initializer_list<float> frames, size_t vista = 0) {
    int n = 0;
    for (const float x : frames) {
      f.Frame(x);
      n += f.Pinta(AreaDibujo(hoja), {}, 0, vista);
    }
    return n;
  };
  f.item.PonCacheModo0(3);
  EXPECT_EQ(iguales({0, 1, 2}), 0);
  EXPECT_EQ(iguales({0.3f, 1.6f, 2.9f}), 3);
  EXPECT_EQ(iguales({3}), 0) << "takes the place of the one that waited longest";
  EXPECT_EQ(iguales({1, 2, 3}), 3);
  EXPECT_EQ(iguales({4}, 1), 0) << "instead of frame 1";
  EXPECT_EQ(iguales({5}), 0) << "instead of the other view's";
  EXPECT_EQ(iguales({2, 3, 5}), 3);
  f.sello += 72;
  EXPECT_EQ(iguales({2}), 1);
  EXPECT_EQ(iguales({3}), 0) << "given up after so long";

  f.p.pistas[1] = f.p.pistas[0];
  EXPECT_EQ(iguales({2, 2.2f, 2.4f}), 0) << "mixes of two animations don't repeat";
  f.p.pistas[1] = {};
  f.item.PonCacheModo0(0);
  EXPECT_EQ(iguales({2, 3, 2}), 0) << "no frames to keep: as usual";
}

TEST(GEObjetoEsqueleto, RidersAreDrawnByWhoCarriesThem) {
  Superficie hoja(200, 200);
  const AreaDibujo area(hoja);
  Figura caballo, jinete;
  jinete.item.posicion.z = 30;
  EXPECT_TRUE(caballo.esqueleto->AnadeHijo(jinete.item, *jinete.esqueleto));
  EXPECT_FALSE(jinete.esqueleto->AnadeHijo(caballo.item, *caballo.esqueleto)) << "he rides on it";
  EXPECT_FALSE(jinete.esqueleto->AnadeHijo(jinete.item, *jinete.esqueleto));
  jinete.Pinta(area, {});
  EXPECT_FALSE(jinete.item.GetRectVista(0));
  caballo.Pinta(area, {});
  const int juntos = caballo.item.GetRectVista(0)->alto;
  jinete.item.oculto = true;
  caballo.Pinta(area, {});
  EXPECT_LT(caballo.item.GetRectVista(0)->alto, juntos - 15);

  std::vector<std::unique_ptr<Figura>> mas;
  for (int i = 0; i < 8; ++i) {
    mas.push_back(std::make_unique<Figura>());
    EXPECT_EQ(caballo.esqueleto->AnadeHijo(mas.back()->item, *mas.back()->esqueleto), i < 7);
  }
  mas.clear();
  {
    Figura otro;
    EXPECT_TRUE(otro.esqueleto->AnadeHijo(jinete.item, *jinete.esqueleto)) << "changes over";
  }
  jinete.Pinta(area, {});
  EXPECT_TRUE(jinete.item.GetRectVista(0)) << "stands on its own feet again";
  caballo.Pinta(area, {});
}

TEST(GEObjetoEsqueleto, WithoutModelOrShadowThereIsNothing) {
  Superficie hoja(200, 200);
  Figura f;
  f.p.fila = -1;
  f.Pose();
  f.Pinta(AreaDibujo(hoja), {});
  EXPECT_TRUE(f.item.GetRectVista(0)) << "the shadow alone";
  f.p.filaSombra = -1;
  f.Pose();
  f.Pinta(AreaDibujo(hoja), {});
  EXPECT_FALSE(f.item.GetRectVista(0));
  f.esqueleto->PonModelo(nullptr);
  f.Pinta(AreaDibujo(hoja), {});
  EXPECT_FALSE(f.item.GetRectVista(0));
}

TEST(GEObjetoEsqueleto, GrowsWithTheSceneryWithoutCoarsePixels) {
  const auto pintado = [](float zoomModelo, float escala) {
    Superficie hoja(400, 400);
    Figura f;
    f.item.PreparaVista(0, kCamara, {false, zoomModelo, 1 / zoomModelo}, 1);
    const DesplazamientoVista d{{80, -120}, escala};
    f.item.PintaSinMascara(AreaDibujo(hoja), 0, kCamara, d, 0);
    f.item.PintaConMascara(AreaDibujo(hoja), 0, kCamara, d, nullptr);
    const Rect mascara = *f.esqueleto->GetRectPintado(0), r = *f.item.GetRectVista(0);
    EXPECT_NEAR(mascara.alto, static_cast<float>(r.alto) * zoomModelo, zoomModelo + 1);
    EXPECT_NEAR(mascara.y, static_cast<float>(r.y) * zoomModelo, zoomModelo + 1);
    Rect todo;
    for (int y = 0; y < hoja.Alto(); ++y)
      for (int x = 0; x < hoja.Ancho(); ++x)
        if (hoja.Fila(y)[x]) todo = todo.ancho ? Union(todo, {x, y, 1, 1}) : Rect{x, y, 1, 1};
    return todo;
  };
  for (const float zoom : {0.5f, 2.0f, 4.0f}) {
    const Rect fino = pintado(zoom, zoom), grueso = pintado(1, zoom);
    EXPECT_GT(fino.alto, 30 * zoom);
    EXPECT_NEAR(fino.x, grueso.x, zoom + 1) << zoom;
    EXPECT_NEAR(fino.y, grueso.y, zoom + 1) << zoom;
    EXPECT_NEAR(fino.alto, grueso.alto, 2 * zoom + 1) << zoom;
  }
}

TEST(GEObjetoEsqueleto, OnASlowMachineFacesInOrderLookNearlyLikeFacesWithDepth) {
  const auto pinta = [](int carga, int grados, bool siempreConProfundidad = false) {
    Superficie hoja(80, 80);
    Figura f;
    f.carga = carga;
    f.item.Coloca({});
    f.item.angulo = mates::DeGrados(static_cast<float>(grados));
    f.esqueleto->siempreConProfundidad = siempreConProfundidad;
    f.Pinta(AreaDibujo(hoja), {-40, -60});
    std::vector<uint16_t> pixeles;
    for (int y = 0; y < 80; ++y) pixeles.insert(pixeles.end(), hoja.Fila(y), hoja.Fila(y) + 80);
    return pixeles;
  };
  int pintados = 0, distintos = 0;
  for (int grados = 0; grados < 360; grados += 45) {
    const auto conFondo = pinta(1, grados), enOrden = pinta(2, grados);
    EXPECT_EQ(pinta(2, grados, true), conFondo);
    for (size_t i = 0; i < conFondo.size(); ++i) {
      ASSERT_EQ(enOrden[i] != 0, conFondo[i] != 0) << "the same outline";
      pintados += conFondo[i] != 0;
      distintos += conFondo[i] != enOrden[i];
    }
  }
  EXPECT_GT(distintos, 0);
  EXPECT_LT(distintos, pintados / 5);
}
