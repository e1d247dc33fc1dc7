// The sample's yard, as the map tool makes it: its ground, and its picture, in which everything has its
// place.
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"
#include "comun/Suelos.h"

namespace {

class Muestra : public testing::Test {
 protected:
  // The global pointer is set before the scenario is loaded, so that the files come from the
  // sample's folder. If loading fails, patio is null, which the tests check before they use it.
  Muestra() {
    ficheros.Inicia(CarpetaMuestra());
    sistemaFicheros = &ficheros;
    patio = CargaEscenario("DATA\\MISIONES\\IS\\PATIO.SEC");
  }
  ~Muestra() override { sistemaFicheros = nullptr; }

  // Gives null where no sector lies, so a place has to be known to be on the ground before the
  // result is used.
  Sector* En(Punto2 p) { return patio->GetSectorEnPunto(p); }

  SistemaFicheros ficheros;
  std::unique_ptr<Escenario> patio;
};

}  // namespace

TEST_F(Muestra, TheWayLeadsFromTheGateIntoTheHouse) {
  ASSERT_TRUE(patio);
  EXPECT_EQ(patio->nombre, "EXTERIOR");
  const Punto2 camino{820, 270}, esquina{142, 270}, cuarto{142, 500};
  ASSERT_TRUE(En(camino) && En(cuarto));
  EXPECT_TRUE(En(camino)->EnZona(patio->IndiceZona("PORTON")));
  EXPECT_TRUE(En(cuarto)->EnZona(patio->IndiceZona("SALIDA")));
  // The way is walked in two straight legs that meet at the corner (142, 270). Each must end in
  // the very sector that lies at its end point, and the second starts from the sector where the
  // first ended.
  EXPECT_EQ(patio->GetSectorAlFinalDeSegmento(camino, esquina, En(camino)), En(esquina));
  EXPECT_EQ(patio->GetSectorAlFinalDeSegmento(esquina, cuarto, En(esquina)), En(cuarto));
  EXPECT_EQ(En({142, 434})->c, 0);
  EXPECT_EQ(En({100, 434})->c, 56);  // the wall beside the door
}

TEST_F(Muestra, ThePictureShowsTheGroundWhereItIs) {
  ASSERT_TRUE(patio);
  GEFondo3D fondo;
  ASSERT_TRUE(fondo.Carga({"DATA\\MISIONES\\IS\\PATIO.CAM", {}, {}, {}}));
  ASSERT_TRUE(fondo.GetCamara(0));
  const int ancho = fondo.GetCamara(0)->imagen.Ancho(), alto = fondo.GetCamara(0)->imagen.Alto();
  VistaFondo& vista = fondo.CreaVista();
  // With the view as large as the picture, at zoom 1 and on the same camera, a projected point can
  // be used directly as a pixel of the surface.
  vista.PonTamano(ancho, alto);
  vista.PonCamara(0);
  vista.PonPosicion({}, 1);
  Superficie s(ancho, alto);
  vista.Pinta(AreaDibujo(s), 1);

  // The average of the pixels around a place, from 0 to 1.
  const auto color = [&](const Vector3& p) {
    // The places are given with their height on the ground, because the projection depends on it:
    // a point on top of the wall appears elsewhere than one at its foot.
    const PuntoEntero2 centro = fondo.GetVista(0)->proyeccion.ProyectaEntero(p);
    Vector3 suma;
    // Nine rows of nine pixels, from 4 before the centre to 4 after it. Nothing checks the edges,
    // so a place must lie at least 4 pixels inside the picture.
    for (int i = 0; i < 81; ++i) {
      // Red and blue have 5 bits and green 6, so they are divided by 31 and 63 to be comparable.
      const uint16_t pixel = s.Fila(centro.y + i / 9 - 4)[centro.x + i % 9 - 4];
      suma = suma + Vector3{static_cast<float>(pixel >> 11) / 31, static_cast<float>(pixel >> 5 & 63) / 63,
                            static_cast<float>(pixel & 31) / 31};
    }
    return suma * (1 / 81.0f);
  };
  const Vector3 hierba = color(En({250, 120})->EnSuelo({250, 120})),
                grava = color(En({600, 272})->EnSuelo({600, 272})),
                baldosas = color(En({60, 520})->EnSuelo({60, 520})),
                muro = color(En({6, 300})->EnSuelo({6, 300}));
  // The channels are compared with each other rather than with fixed colours, which leaves room
  // for the grain of the textures and for changes in brightness.
  EXPECT_GT(hierba.y, hierba.x + 0.05f);
  EXPECT_GT(hierba.y, hierba.z * 1.5f);
  EXPECT_GT(grava.x, grava.z * 1.15f);
  EXPECT_LT(std::abs(grava.x - grava.y), 0.12f);
  EXPECT_GT(baldosas.x, baldosas.y * 1.3f);
  EXPECT_LT(std::abs(muro.x - muro.z), 0.25f);  // its top, 64 above the ground
  EXPECT_GT(muro.x, 0.5f);
}
