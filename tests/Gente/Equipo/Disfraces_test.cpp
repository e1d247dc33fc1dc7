// What a uniform does for whoever wears it.
#include "Cosas/Armas/Montones.h"
#include "Cosas/Decorado/EntornoEnseres.h"
#include "Gente/Equipo/ComporTraje.h"

using Disfraces = EntornoEnseres;

TEST_F(Disfraces, TheSpyInUniformOrdersAGuardAboutUntilHeIsSeenWithAWeapon) {
  ASSERT_TRUE(Empieza(Agente("ESPIA", 100, 300, "MACRO UNIFORME_OFICIAL ENDMACRO MACRO PISTOLA ENDMACRO") +
                      Soldado("OTTO", 300, 300, 180)));
  Ordena(VerboOrden::USA_DISFRAZ_OFICIAL, {}, false, "ESPIA");
  Sobre(VerboOrden::DISTRAE_A_BICHO, "OTTO", "ESPIA");
  HastaQueHaga(Distraido);
  EXPECT_EQ(Quien("ESPIA").GetBando(), Bando::Aleman);
  CompruebaGrabacion(5);
  Ordena(VerboOrden::ORDENA_IR_A_PUNTO, operandos::Punto{En(400, 300)}, false, "ESPIA");
  Hasta([] { return DistanciaA(Quien("OTTO"), 400, 300) < 3; });
  Ordena(VerboOrden::DEJA_DE_DISTRAER, {}, false, "ESPIA");
  HastaQueHaga(Guardia);

  Ordena(VerboOrden::DESENFUNDA_PISTOLA, {}, false, "ESPIA");
  Hasta([] { return Quien("ESPIA").GetBando() == Bando::Aliado; });
  EXPECT_TRUE(Quien("ESPIA").marcas & kMarcaIntruso);
}

TEST_F(Disfraces, UniformsStackAndWearOutOneAtATimeOnAnybodyElse) {
  ASSERT_TRUE(Empieza(Agente("BREVANE", 100, 300, "MACRO UNIFORME_OFICIAL ENDMACRO") +
                      "MACRO UNIFORME_OFICIAL TOKEN OTRO ESC YARD X 120 Y 300 ENDMACRO"));
  ASSERT_TRUE(Quien().RecogeObjeto(Quien("OTRO")));
  DatosTraje& datos = *Quien("UNIFORME").Datos<DatosTraje>();
  EXPECT_EQ(Quien("UNIFORME").GetComportamiento()->TextoContador(), "\t9992/5      200");
  Ordena(VerboOrden::USA_DISFRAZ_OFICIAL);
  datos.retales = 1502;
  Corre(3);
  EXPECT_TRUE(Quien().estado & Bicho::kCamuflado);
  EXPECT_EQ(datos.unidades, 1);
  datos.retales = 2;
  Corre(4);
  EXPECT_FALSE(Quien().estado & Bicho::kCamuflado);
  EXPECT_FALSE(Quien().TieneObjetoDeTipo(TipoBicho::TRAJEGENERICO));
}
