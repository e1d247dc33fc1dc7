// Prisoners of a patrol, in its prison.
#include "Gente/Acciones/EntornoAcciones.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Geometria/PosicionNombrada.h"

class Detenidos : public EntornoAcciones {};

TEST_F(Detenidos, EachHasACellOfHisOwnAndWithNobodyLeftOutsideTheMissionIsLost) {
  ASSERT_TRUE(Juega("PATRULLA", {{"TOKEN ARTIFICIERO X 738 Y 585", "TOKEN ARTIFICIERO X 340 Y 310"},
                                 {"TOKEN BREVANE X 200 Y 480", "TOKEN BREVANE X 310 Y 310"}}));
  const auto enCelda = [](std::string_view quien) {
    return (Quien(quien).marcas & kMarcaDetenido) && (Quien(quien).estado & Bicho::kDesvalido);
  };
  Hasta([&] { return enCelda("BREVANE") && enCelda("ARTIFICIERO"); });
  EXPECT_EQ(Quien().GetPosicionAsignada()->nombre, "CELDA1");
  EXPECT_EQ(Quien("ARTIFICIERO").GetPosicionAsignada()->nombre, "CELDA2");
  Corre(200);
  EXPECT_EQ(mundo->Reglas().finMision.Mostrado(), Desenlace::VipsCaidos);
  Quien().Mensaje(CodigoMensaje::INTERACTUAR);
  Corre(1);
  EXPECT_EQ(Animacion("BREVANE"), "LEVANTARSE_DE_AUTODETENIDO");
}

TEST_F(Detenidos, ThePrisonIsLockedBehindThemUnlessTheOnlyLockPicksAreInside) {
  using Estado = DatosPuertaSector::Estado;
  const auto presa = [](std::string_view quien) { return (Quien(quien).estado & Bicho::kDesvalido) != 0; };
  for (const bool conGanzua : {false, true}) {
    SCOPED_TRACE(conGanzua);
    ASSERT_TRUE(Juega("ADUANA"));
    BancoPosiciones& sitios = mundo->Geometria().posiciones;
    sitios.BuscaPosicion("CELDA1")->lugar = En(640, 560);  // in the lock-up
    sitios.BuscaPosicion("CELDA2")->lugar = En(670, 560);
    Quien("ESPIA").MueveA(En(200, 395), 0);
    if (conGanzua) Quien("RATERO").MueveA(En(200, 375), 0);
    Hasta([&] { return presa("ESPIA") && presa("RATERO") == conGanzua; });
    Corre(30);
    EXPECT_EQ(Quien("OFICINA").Datos<DatosPuertaSector>()->estadoPublico, Estado::Cerrada);
    const auto& celda = *Quien("CELDA").Datos<DatosPuertaSector>();
    EXPECT_EQ(celda.estadoPublico == Estado::Cerrada, !conGanzua);
    EXPECT_TRUE(celda.bloqueada);
  }
}
