#include "Medios/EngineGrafico/VistaFondo.h"

#include <gmock/gmock.h>

#include "../../../sample/herramientas/EscritorCAM.h"
#include "Base/utils/Matematica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/EngineGrafico/GEObjetoSprite.h"
#include "Medios/EngineGrafico/ZonaVistaAdicional.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Entorno.h"

namespace {

constexpr int kAncho = 200, kAlto = 150;
constexpr uint16_t kGente = 0xF81F;

// A yard with a wall across it, seen from the south and, by the second camera, from the north.
class Patio : public Entorno {
 protected:
  static constexpr float kMuroX0 = 60, kMuroX1 = 140, kMuroY0 = 100, kMuroY1 = 106, kMuroAlto = 25;

  static EscritorCAM::Camara Camara(float giro, Punto2 origen) {
    EscritorCAM::Camara c{origen, giro, 40, kAncho, kAlto, {}, {}, {}};
    c.indices.assign(kAncho * kAlto, 1);
    const ProyeccionVista p(mates::DeGrados(giro), mates::DeGrados(40), {origen.x, origen.y, 0});
    int x0 = kAncho, y0 = kAlto, x1 = 0, y1 = 0;
    for (const float x : {kMuroX0, kMuroX1})
      for (const float y : {kMuroY0, kMuroY1})
        for (const float z : {0.0f, kMuroAlto}) {
          const PuntoEntero2 s = p.ProyectaEntero({x, y, z});
          x0 = std::min(x0, s.x), x1 = std::max(x1, s.x), y0 = std::min(y0, s.y), y1 = std::max(y1, s.y);
        }
    for (int y = y0; y < y1; ++y)
      std::fill_n(&c.indices[static_cast<size_t>(y * kAncho + x0)], x1 - x0, uint8_t{2});
    c.piezas.push_back(
        {0, x0, y0, {x1 - x0, y1 - y0, std::vector<uint8_t>(static_cast<size_t>((x1 - x0) * (y1 - y0)), 2)}});
    return c;
  }

  void Monta(uint32_t version) {
    EscritorCAM e(version, {{}, {0, 128, 0}, {128, 128, 128}});
    const Vector3 pie{100, 103, 0};
    std::vector<Punto2> puntos;
    for (const Punto2 p :
         {Punto2{kMuroX0, kMuroY0}, {kMuroX1, kMuroY0}, {kMuroX1, kMuroY1}, {kMuroX0, kMuroY1}})
      puntos.push_back(p - Punto2{pie.x, pie.y});
    e.objetos.push_back({pie, puntos, 0, kMuroAlto});
    e.camaras = {Camara(0, {0, 150}), Camara(180, {200, 0})};
    e.camaras.push_back(e.camaras[0]);
    Pon("PATIO.CAM", e.Bytes());
    ASSERT_TRUE(fondo.Carga({"PATIO.CAM", {}, {}, {}}));
  }

  GEItemDibujo& Persona(Vector3 donde) {
    if (figura.Vacio()) {
      figura.Crea(8, 30, 16);
      std::fill_n(figura.Fila<uint16_t>(0), 8 * 30, kGente);
      figura.puntoX = 4;
      figura.puntoY = 30;
    }
    GEItemDibujo& item = fondo.CreaItem(0);
    auto sprite = std::make_unique<GEObjetoSprite>();
    sprite->PonGrafico(&figura);
    item.PonParte(1, std::move(sprite));
    item.plano.PonCilindro(4, 30);
    item.Coloca(donde);
    return item;
  }

  // How many of a person's pixels are seen from a camera.
  int SeVen(int camara, float zoom = 1) {
    VistaFondo& vista = fondo.CreaVista();
    vista.PonTamano(kAncho, kAlto);
    vista.PonCamara(camara);
    vista.PonPosicion({}, zoom);
    Superficie s(kAncho, kAlto);
    vista.Pinta(AreaDibujo(s), ++sello);
    fondo.DestruyeVista(vista);
    int n = 0;
    for (int y = 0; y < kAlto; ++y) n += static_cast<int>(std::count(s.Fila(y), s.Fila(y) + kAncho, kGente));
    return n;
  }

  GraficoPixels figura;
  GEFondo3D fondo;
  int sello = 0;
};

TEST_F(Patio, WhoStandsBehindTheWallIsHidden) {
  for (const uint32_t version : {0u, 1u, 2u, 3u}) {
    Monta(version);
    GEItemDibujo& gente = Persona({100, 90, 0});
    EXPECT_EQ(SeVen(0), 8 * 30) << "in front of it";
    EXPECT_LT(SeVen(1), 8 * 30) << "behind it, seen from the other side";
    gente.Coloca({100, 112, 0});
    EXPECT_LT(SeVen(0), 8 * 30);
    EXPECT_GT(SeVen(0), 0) << "the head looks over it";
    EXPECT_EQ(SeVen(1), 8 * 30);
    gente.Coloca({100, 103, kMuroAlto});
    EXPECT_EQ(SeVen(0), 8 * 30) << "on top of it";
    gente.Coloca({30, 112, 0});
    EXPECT_EQ(SeVen(0), 8 * 30) << "beside it";
    gente.oculto = true;
    EXPECT_EQ(SeVen(0), 0);
    fondo.DestruyeItem(gente);
  }
}

TEST_F(Patio, ARoomIsSeenThroughEachOfItsWindows) {
  Monta(3);
  GEFondo3D cuarto;
  ZonaVistaAdicional ventanas[2];
  for (const float x : {0.0f, 120.0f}) {
    ZonaVistaAdicional& v = ventanas[x > 0];
    v.decidePoligono = true;
    v.poligonos[0] = {{x, 0}, {x + 60, 0}, {x + 60, kAlto}, {x, kAlto}};
    fondo.EnlazaFondo(cuarto, v);
  }
  GEItemDibujo& gente = Persona({});
  fondo.TrasladaItem(gente, cuarto);
  const auto en = [&](float x) {
    gente.Coloca({x, 50, 0});
    return SeVen(0);
  };
  EXPECT_EQ(en(30), 8 * 30);
  EXPECT_EQ(en(90), 0) << "behind the wall between them";
  EXPECT_EQ(en(150), 8 * 30);
}

TEST_F(Patio, WhatReachesIntoTheViewIsDrawn) {
  Monta(3);
  Persona({-20, 50, 0});
  figura.puntoX = -18;  // he stands beside the view and holds this out
  EXPECT_EQ(SeVen(0), 6 * 30);
}

}  // namespace
