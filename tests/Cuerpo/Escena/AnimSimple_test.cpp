/*
 * Tests that a simple animated object shows the shadow it is told to, plays in a loop and comes
 * back whole from a saved game. Each test fills an AnimSimple through Lee and judges it by the
 * pixels its drawing item paints or the bytes it serializes. The loaded copy is compared again
 * after one more update, which would reveal state that the bytes left out.
 */
#include "Cuerpo/Escena/AnimSimple.h"

#include <gtest/gtest.h>

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/EntornoAnimador.h"
#include "Medios/EngineGrafico/Animacion/GEAnimador3d.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

class AnimSimpleTest : public EntornoAnimador {
 protected:
  static void Lee(AnimSimple& a, const std::string& claves) {
    GestorNotacion notacion;
    ASSERT_TRUE(a.Lee(notacion.LeeTexto("[ .ABI PROTA.ABI .RADIO 8 .ALTURA 40 " + claves + " ]")->Raiz()));
  }
  static std::vector<uint8_t> Bytes(AnimSimple& a) {
    FlujoEscritura flujo;
    a.Serializa(flujo);
    return {flujo.Datos().begin(), flujo.Datos().end()};
  }
  // How many pixels its own item covers.
  static int Pixeles(const AnimSimple& a) {
    const CamaraVista camara(0, mates::DeGrados(40), {50, 70, 0});
    Superficie s(100, 100);
    s.Limpia(255, 255, 255);
    GEItemDibujo& item = a.GetObjeto().Item();
    item.PreparaVista(0, camara, {}, item.GetSello() + 1);
    item.PintaSinMascara(AreaDibujo(s), 0, camara, {}, 0);
    item.PintaConMascara(AreaDibujo(s), 0, camara, {}, nullptr);
    // White is 0xFFFF in 16 bits, so each pixel of another value was painted by the item.
    return static_cast<int>(
        std::count_if(s.Fila(0), s.Fila(0) + 100 * 100, [](uint16_t p) { return p != 0xFFFF; }));
  }
};

}  // namespace

TEST_F(AnimSimpleTest, ItsShadowIsAsTheMissionSays) {
  const auto con = [](const std::string& sombra) {
    AnimSimple a;
    Lee(a, ".SOMBRA " + sombra);
    return Pixeles(a);
  };
  EXPECT_GT(con("SINSOMBRA"), 100);
  // The value must match in case: written small it doesn't turn the shadow off, and more pixels
  // are covered.
  EXPECT_GT(con("sinsombra"), con("SINSOMBRA") + 20);
  EXPECT_EQ(con("SEPARADA"), con("SINSOMBRA"));
}

TEST_F(AnimSimpleTest, PlaysOverAndOverAndSurvivesASavedGame) {
  AnimSimple a;
  Lee(a, ".SECUENCIA ANDAR .FRAMEINICIAL 3 .ANG -45 .SOMBRA SEPARADA");
  const GEAnimador3d& animador = a.GetObjeto().Animador();
  // -45 degrees is an eighth of 2^32 backwards: -4294967296 / 8 = -536870912.
  EXPECT_EQ(a.GetObjeto().GetAngulo(), static_cast<Angulo>(-536870912));
  EXPECT_EQ(animador.Animacion()->nombre, "ANDAR");
  // Frames() - 1 updates lead from frame 3 back to frame 3, so a round is one step shorter than
  // the count.
  for (int i = 1; i < animador.Frames(); ++i) a.Actualiza();
  EXPECT_EQ(animador.Pista(0).frame, 3);

  const std::vector<uint8_t> guardado = Bytes(a);
  AnimSimple b;
  FlujoLectura flujo(guardado);
  b.Serializa(flujo);
  ASSERT_FALSE(flujo.Fallo());
  EXPECT_EQ(Bytes(b), guardado);
  a.Actualiza();
  b.Actualiza();
  EXPECT_EQ(Bytes(b), Bytes(a));
  EXPECT_EQ(Pixeles(b), Pixeles(a));
}
