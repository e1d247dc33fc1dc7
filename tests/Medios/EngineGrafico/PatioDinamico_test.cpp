// The sample's yard as a streamed picture, held against the whole one of its camera file.
#include <gtest/gtest.h>

#include <cstdlib>

#include "Base/utils/SistemaFicheros.h"
#include "Medios/EngineGrafico/CargaDinamica.h"
#include "Medios/EngineGrafico/GEFondo3D.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"

namespace {

class PatioDinamico : public testing::Test {
 protected:
  PatioDinamico() {
    ficheros.Inicia(CarpetaMuestra());
    sistemaFicheros = &ficheros;
  }
  ~PatioDinamico() override { sistemaFicheros = nullptr; }

  static Superficie Pinta(GEFondo3D& fondo, CargaDinamica& carga, int camara, Punto2 desde, float escala) {
    VistaFondo& vista = fondo.CreaVista();
    vista.PonTamano(640, 480);
    vista.PonCamara(camara);
    vista.PonPosicion(desde, escala);
    std::vector<const CamaraFondo*> enUso;
    fondo.PreparaVistas(enUso);
    carga.ActualizaFrame();
    Superficie s(640, 480);
    vista.Pinta(AreaDibujo(s), 1);
    fondo.DestruyeVista(vista);
    return s;
  }

  // The mean difference of a channel, over squares in which the whole picture's mixed colours even out.
  static double Diferencia(const Superficie& a, const Superficie& b) {
    constexpr int kLado = 8;
    double suma = 0;
    for (int y = 0; y < a.Alto(); y += kLado)
      for (int x = 0; x < a.Ancho(); x += kLado) {
        int r = 0, g = 0, azul = 0;
        for (int i = 0; i < kLado * kLado; ++i) {
          const Rgb p = Rgb565(a.Fila(y + i / kLado)[x + i % kLado]),
                    q = Rgb565(b.Fila(y + i / kLado)[x + i % kLado]);
          r += p.r - q.r;
          g += p.g - q.g;
          azul += p.b - q.b;
        }
        suma += std::abs(r) + std::abs(g) + std::abs(azul);
      }
    return suma / (3.0 * a.Ancho() * a.Alto());
  }

  static constexpr const char* kPatio = "DATA\\MISIONES\\IS\\PATIO";

  static void Monta(GEFondo3D& fondo, CargaDinamica& carga) {
    ASSERT_TRUE(fondo.Carga({kPatio + std::string(".CAM"), {}, {}, {}}));
    auto imagen = ImagenDinamica::Abre(kPatio + std::string(".TES"), nullptr);
    ASSERT_TRUE(imagen);
    fondo.PonImagenDinamica(std::move(imagen), carga);
  }

  SistemaFicheros ficheros;
};

TEST_F(PatioDinamico, LooksAsTheWholePictureDoesAtEachZoom) {
  CargaDinamica carga(false);
  GEFondo3D entero, dinamico;
  ASSERT_TRUE(entero.Carga({kPatio + std::string(".CAM"), {}, {}, {}}));
  Monta(dinamico, carga);
  for (int camara = 0; camara < entero.NumCamaras(); ++camara)
    for (const float escala : {2.8f, 1.4f, 1.0f, 0.7f, 0.5f, 0.25f}) {
      const Punto2 desde{130, 97};
      const Superficie a = Pinta(entero, carga, camara, desde, escala),
                       b = Pinta(dinamico, carga, camara, desde, escala);
      EXPECT_LT(Diferencia(a, b), 4) << "camera " << camara << ", zoom " << escala;
      EXPECT_GT(Diferencia(a, Pinta(dinamico, carga, camara, desde + Punto2{8 / escala, 0}, escala)),
                2 * Diferencia(a, b))
          << "a little beside it is another picture";
    }
}

TEST_F(PatioDinamico, TheLastPictureStandsUntilTheNextOneIsWhole) {
  CargaDinamica carga(true), alMomento(false);
  GEFondo3D fondo, otro;
  Monta(fondo, carga);
  Monta(otro, alMomento);
  VistaFondo& vista = fondo.CreaVista();
  vista.PonTamano(640, 480);
  Superficie s(640, 480);
  for (const float escala : {1.0f, 0.5f, 2.0f, 0.7f}) {
    const Superficie antes = s, despues = Pinta(otro, alMomento, 1, {200, 100}, escala);
    vista.PonCamara(1);
    vista.PonPosicion({200, 100}, escala);
    while (s == antes) {
      std::vector<const CamaraFondo*> enUso;
      fondo.PreparaVistas(enUso);
      carga.ActualizaFrame();
      vista.Pinta(AreaDibujo(s), 1);
    }
    EXPECT_TRUE(s == despues) << escala;
  }
}

}  // namespace
