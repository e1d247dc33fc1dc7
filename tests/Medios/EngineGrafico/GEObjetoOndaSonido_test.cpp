#include "Medios/EngineGrafico/GEObjetoOndaSonido.h"

#include <gtest/gtest.h>

#include "../../../sample/herramientas/EscritorGRL.h"
#include "Base/utils/Matematica.h"
#include "Base/utils/SistemaFicheros.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"

namespace {

struct Ondas : testing::Test {
  Ondas() {
    ficheros.Inicia(CarpetaMuestra());
    sistemaFicheros = &ficheros;
    EXPECT_TRUE(libreria.Carga("DATA\\ANIMS\\GRL\\ONDAS.GRL"));
    sistemaFicheros = nullptr;
  }
  SistemaFicheros ficheros;
  LibreriaGrafica libreria;
  ConjuntoOndas ondas;
};

}  // namespace

TEST_F(Ondas, ARingShowsWhatLiesFartherOut) {
  ASSERT_TRUE(ondas.Carga(libreria));
  GEObjetoOndaSonido anillo(ondas, 100);
  const CamaraVista camara(0, mates::DeGrados(40));
  anillo.PreparaVista(0, camara, {40, -200, 0}, 0, {}, 1);
  const Rect r = *anillo.GetRectVista(0);
  EXPECT_EQ(r.ancho, 200);
  EXPECT_NEAR(r.alto, 128, 1);

  for (const float escala : {1.0f, 0.5f, 2.0f})
    for (int fase = 0; fase < ConjuntoOndas::kFases; ++fase) {
      Superficie hoja(256, 200);
      for (int y = 0; y < hoja.Alto(); ++y)
        for (int x = 0; x < hoja.Ancho(); ++x) hoja.Fila(y)[x] = static_cast<uint16_t>(x);
      const AreaDibujo area(hoja);
      anillo.fase = fase;
      const DesplazamientoVista d{{-20, 60}, escala};
      const int centro = static_cast<int>(60 * escala);
      Superficie antes = hoja;
      anillo.PintaConMascara(area, 0, camara, d, nullptr);
      if (fase == 0) {
        EXPECT_TRUE(hoja == antes) << "not while the view zooms";
        continue;
      }
      int movidos = 0;
      for (int y = 0; y < hoja.Alto(); ++y)
        for (int x = 0; x < hoja.Ancho(); ++x) {
          const int mas = hoja.Fila(y)[x] - x;
          movidos += mas != 0;
          ASSERT_LE(x < centro ? mas : -mas, 2 * escala) << escala << " " << fase << " " << x << " " << y;
        }
      EXPECT_GT(movidos, 200 * escala) << escala << " " << fase;
    }
}

TEST_F(Ondas, WithoutAllItsPicturesThereAreNoRings) {
  GraficoRLE g;
  g.Empieza(4);
  const uint8_t colores[4]{};
  const ClaseTramo clases[4]{};
  g.AnadeFila(colores, clases);
  EscritorGRL escritor;
  for (const char* nombre : {"ONDA_00D", "ONDA_01D"})
    escritor.AnadeGrafico(nombre, g, 0, EscritorGRL::kSinPaleta);
  const std::string bytes = escritor.Bytes();
  LibreriaGrafica corta;
  ASSERT_TRUE(corta.CargaBytes({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, "corta"));
  EXPECT_FALSE(ondas.Carga(corta));

  GEObjetoOndaSonido anillo(ondas, 100);
  EXPECT_FALSE(anillo.PreparaVista(0, {}, {}, 0, {}, 1));
  EXPECT_FALSE(anillo.GetRectVista(0));
}
