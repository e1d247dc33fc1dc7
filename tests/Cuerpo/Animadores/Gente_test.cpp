// What the sample's people look like in motion.
#include "Base/utils/Matematica.h"
#include "EntornoAnimador.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "comun/Png.h"

class Gente : public EntornoAnimador {};

TEST_F(Gente, EveryStateHasItsKeyFrames) {
  const Bicho& b = Anima("GUARDIA");
  ASSERT_TRUE(b.TieneAnimacion(ANIM_ANDAR));
  for (IdAnimacion id = 0; id < kNumAnimaciones; ++id)
    EXPECT_EQ(b.AnimacionUtilizable(id), b.TieneAnimacion(id)) << NombreAnimacion(id);
}

// Six moments of each, two to a row.
TEST_F(Gente, LookAsTheyDid) {
  constexpr IdAnimacion kEstados[] = {ANIM_DE_PIE_A_EN_TIERRA,
                                      ANIM_ARRASTRARSE,
                                      ANIM_SUBIR_ESCALA,
                                      ANIM_COGER,
                                      ANIM_GOLPEAR,
                                      ANIM_CUCHILLO_COSTADO,
                                      ANIM_DESENFUNDAR_PISTOLA,
                                      ANIM_DISPARAR_PISTOLA_EN_TIERRA,
                                      ANIM_HERIDO,
                                      ANIM_MUERTO,
                                      ANIM_QUIETO_NADAR,
                                      ANIM_NADAR,
                                      ANIM_DE_PIE_A_ARROD,
                                      ANIM_ABRIR_PUERTA};
  constexpr int kLado = 104, kMomentos = 6;
  Superficie hoja(2 * kMomentos * kLado, std::ssize(kEstados) / 2 * kLado);
  const AreaDibujo area(hoja);
  for (int y = 0; y < hoja.Alto(); ++y)
    std::fill_n(hoja.Fila(y), hoja.Ancho(), AreaDibujo::ColorRGB(150, 160, 130));
  const CamaraVista camara(0, mates::DeGrados(30));
  Bicho& b = Anima();
  b.PonPosicion({{}, b.GetSector()}, mates::DeGrados(-25));
  GEItemDibujo& item = b.animador->GetItem();
  int celda = 0;
  for (IdAnimacion id : kEstados)
    for (int i = 0; i < kMomentos; ++i, ++celda) {
      b.animador->PonAnimacionDirecta(id,
                                      static_cast<float>((b.NumFramesAnim(id) - 1) * i) / (kMomentos - 1));
      b.ActualizaVisibilidad();
      const Punto2 sitio{
          static_cast<float>(celda % (2 * kMomentos) * kLado + kLado / 2),
          static_cast<float>(celda / (2 * kMomentos) * kLado + (id == ANIM_QUIETO_NADAR ? 40 : 82))};
      const DesplazamientoVista d{sitio * -0.5f, 2};
      item.PreparaVista(0, camara, {.zoom = 2}, celda + 1);
      item.PintaSinMascara(area, 0, camara, d, 0);
      item.PintaConMascara(area, 0, camara, d, nullptr);
    }
  EXPECT_TRUE(MuestraImagen(hoja, "gente", 50));
}
