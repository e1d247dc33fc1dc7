// What a click does when several people are chosen.
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "EntornoCampana.h"
#include "Mundo/Bicho/Impacto.h"

class Grupo : public EntornoCampana {
 protected:
  void Elige(std::string_view uno, const Vector3& suSitio, std::string_view otro, const Vector3& elOtro) {
    for (const char* const guardia : {"VIGIA", "PUENTE", "RONDA"}) mundo->EliminaBicho(Quien(guardia));
    Quien(uno).MueveA(En(suSitio), 0);
    Quien(otro).MueveA(En(elOtro), 0);
    Frames(10);
    Interfaz().SeleccionaLista({&Quien(uno), &Quien(otro)});
  }
};

TEST_F(Grupo, TheNearestWorksALeverAndTheOtherStaysWhereHeIs) {
  Empieza("PRESA");
  Elige("BREVANE", {700, 440, 0}, "RATERO", {660, 400, 0});
  const Bicho& palanca = Quien("PALANCA");
  EXPECT_EQ(Sobre(palanca.GetPosicion() + Vector3{0, 0, 15}), Cursor::Usa);
  Clic(Pixel("PALANCA", 15), kIzquierdo, 2);
  EXPECT_TRUE(Hasta([] { return Quien("RATERO").enAccion; }, 100));
  EXPECT_LT(Distancia("BREVANE", {700, 440, 0}), 1);
}

TEST_F(Grupo, NobodySwimsOffFromWhoeverCantAndTheLineNamesHer) {
  Empieza("PRESA");
  Elige("BREVANE", {150, 250, 0}, "ARTIFICIERO", {150, 280, 0});
  const Vector3 agua{620, 150, 0};
  EXPECT_EQ(Sobre(agua), Cursor::SinPaso);
  EXPECT_NE(Interfaz().Consejo().find("Hedda"), std::string::npos) << Interfaz().Consejo();
  Clic(Pixel(agua));
  Frames(400);
  for (const char* const quien : {"BREVANE", "ARTIFICIERO"}) {
    EXPECT_GT(Distancia(quien, {150, 265, 0}), 60) << quien << " goes as near as possible";
    EXPECT_EQ(Quien(quien).estadoFisico, EstadoFisico::Andando) << quien;
  }
  EXPECT_LT(Distancia("BREVANE", Quien("ARTIFICIERO").GetPosicion()), 50);
}

TEST_F(Grupo, WhoeverIsCutOffStaysWhereHeIsAndTheLineNamesAllOfThem) {
  Empieza("PRESA");
  constexpr Vector3 kPatio{250, 400, 0}, kOrilla{800, 600, 0};
  Elige("LANCHERO", {830, 600, 0}, "ARTIFICIERO", kOrilla);
  Quien("BREVANE").MueveA(En({150, 250, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ARTIFICIERO"), &Quien("LANCHERO")});
  EXPECT_EQ(Sobre(kPatio), Cursor::Suelo);
  EXPECT_TRUE(Interfaz().Consejo().starts_with("Hedda, Osk can't")) << Interfaz().Consejo();
  Clic(Pixel(kPatio));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kPatio) < 40; }, 200));
  EXPECT_LT(Distancia("ARTIFICIERO", kOrilla), 5);
}

TEST_F(Grupo, FromBothEndsOfALadderAllEndUpAtOne) {
  Empieza("PRESA");
  const auto altura = [](const char* quien) { return Quien(quien).GetPosicion().z; };
  Elige("BREVANE", {700, 440, 0}, "RATERO", {700, 400, 0});
  Manda("RATERO", VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  ASSERT_TRUE(Hasta([&] { return altura("RATERO") > 30; }));
  Frames(60);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO")});
  Sobre(Quien("ESCALA").GetPosicion());
  Clic(Pixel("ESCALA", 15));
  Frames(300);
  EXPECT_LT(std::abs(altura("BREVANE") - altura("RATERO")), 10);
}

TEST_F(Grupo, OnALadderAllGoTheSameWayAndToWhoeverIsOffIt) {
  Empieza("MUELLE");
  for (const char* const guardia : {"MUELLE1", "TORRERO"}) mundo->EliminaBicho(Quien(guardia));
  Bicho &brevane = Quien("BREVANE"), &ratero = Quien("RATERO");
  const auto altura = [](const Bicho& quien) { return quien.GetPosicion().z; };
  const auto trepa = [](const Bicho& quien) { return PeatonDe(quien)->GetEstadoPeaton() == EP_ESCALANDO; };
  brevane.MueveA(En({745, 372, 81}), 0);
  ratero.MueveA(En({760, 380, 81}), 0);
  Sobre(Quien("ESCALA").GetPosicion());
  Interfaz().SeleccionaLista({&brevane, &ratero});
  for (Bicho* const quien : {&brevane, &ratero})
    Manda(quien->token.c_str(), VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  ASSERT_TRUE(Hasta([&] { return trepa(brevane) && trepa(ratero); }));
  ASSERT_GT(std::abs(altura(brevane) - altura(ratero)), 10);
  PuntoEntero2 entreLosDos = Pixel((brevane.GetPosicion() + ratero.GetPosicion()) * 0.5f);
  entreLosDos.x -= 150;
  Clic(entreLosDos);
  Frames(150);
  EXPECT_LT(std::abs(altura(brevane) - altura(ratero)), 10);

  brevane.MueveA(En({700, 300, 0}), 0);
  ratero.MueveA(En({740, 320, 0}), 0);
  Manda("RATERO", VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  ASSERT_TRUE(Hasta([&] { return trepa(ratero); }));
  const Vector3 muelle{640, 240, 0};  // higher on the screen than she is
  EXPECT_EQ(Sobre(muelle), Cursor::Suelo);
  Clic(Pixel(muelle));
  Frames(150);
  EXPECT_LT(altura(ratero), 10);
}

TEST_F(Grupo, WhoeverIsOnAPoleStaysThereWhenTheOtherClimbsItToo) {
  const std::string cosa = "      [ .TOKEN TRAMPOLIN ";
  Empieza("TORRE", {{cosa, Aliado("RATERO", 300, 130, "( AUTreparCable [ ] )") + cosa}});
  Bicho &brevane = Quien("BREVANE"), &ratero = Quien("RATERO");
  Manda("BREVANE", VerboOrden::USA_POSTE_CON_CABLE, operandos::Objetivo{&Quien("POSTE1")});
  ASSERT_TRUE(Hasta([&] { return brevane.GetPosicion().z > 20; }));
  Interfaz().SeleccionaLista({&brevane, &ratero});
  const Vector3 palo = Quien("POSTE1").GetPosicion() + Vector3{0, 0, 20};
  ASSERT_EQ(Sobre(palo), Cursor::Poste);
  Clic(Pixel(palo));
  Frames(150);
  EXPECT_GT(std::min(brevane.GetPosicion().z, ratero.GetPosicion().z), 20);
}

TEST_F(Grupo, WhatIsForThoseOnFootMovesNoBoatAndMakesNobodyLetGoOfAWire) {
  Empieza("PRESA");
  constexpr Vector3 kPatio{250, 400, 0}, kOrilla{292, 70, 0};
  Elige("LANCHERO", {200, 470, 0}, "RATERO", {288, 651, 0});
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Quien("BREVANE").MueveA(En(kOrilla), 0);
  Sobre(kOrilla);
  Tecla('Z');
  Bicho& bote = Quien("BOTE");
  ASSERT_TRUE(Hasta([&] { return !bote.GetPortador(); }));
  Frames(60);  // it fills with air
  Manda("BREVANE", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&bote});
  Manda("RATERO", VerboOrden::USA_POSTE_CON_CABLE, operandos::Objetivo{&Quien("POSTE1")});
  const auto cuelga = [] { return Quien("RATERO").estadoFisico == EstadoFisico::PasandoCable; };
  ASSERT_TRUE(Hasta([&] { return cuelga() && Quien("BREVANE").GetTransporte(); }));
  Frames(60);
  const Vector3 amarre = bote.GetPosicion();
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO"), &Quien("LANCHERO")});
  EXPECT_EQ(Sobre(kPatio), Cursor::Suelo);
  for (const char* const nombre : {"Wick", "Brevane"})
    EXPECT_NE(Interfaz().Consejo().find(nombre), std::string::npos) << Interfaz().Consejo();
  Clic(Pixel(kPatio));
  EXPECT_TRUE(Hasta([&] { return Distancia("LANCHERO", kPatio) < 10; }, 200));
  Clic(Pixel(kPatio), kDerecho);
  Frames(60);
  EXPECT_TRUE(cuelga());
  EXPECT_LT(Distancia("BOTE", amarre), 10);

  const Vector3 isla{611, 592, 0}, agarre = Quien("RATERO").GetPosicion();
  Interfaz().SeleccionaLista({&Quien("LANCHERO"), &Quien("RATERO")});
  EXPECT_EQ(Sobre(bote.GetPosicion()), Cursor::Monta);
  Clic(Pixel(bote.GetPosicion()));
  EXPECT_TRUE(Hasta([] { return Quien("LANCHERO").GetTransporte(); }));
  EXPECT_LT(Distancia("RATERO", agarre), 5);
  Clic(Pixel(kPatio), kDerecho);  // as a passenger he heeds no click
  Frames(60);
  EXPECT_TRUE(cuelga());

  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO"), &Quien("RATERO")});
  EXPECT_EQ(Sobre(isla), Cursor::SinPaso);
  Clic(Pixel(isla));
  Frames(60);
  EXPECT_LT(Distancia("RATERO", agarre), 5) << "nor does she slide along where nobody gets";
}

TEST_F(Grupo, ABoatComesToTheQuayWhileTheOtherOnlyClimbs) {
  Empieza("MUELLE");
  for (const char* const guardia : {"MUELLE1", "TORRERO"}) mundo->EliminaBicho(Quien(guardia));
  constexpr Vector3 kMuelle{300, 240, 0};
  Quien("BREVANE").MueveA(En({460, 215, 0}), 0);
  Quien("RATERO").MueveA(En({740, 320, 0}), 0);
  Manda("BREVANE", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&Quien("LANCHA")});
  Manda("RATERO", VerboOrden::USA_ESCALA, operandos::Objetivo{&Quien("ESCALA")});
  ASSERT_TRUE(Hasta([] { return Quien("RATERO").estadoFisico == EstadoFisico::Escalando; }));
  Manda("RATERO", VerboOrden::PAUSA_ESCALADA);
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").GetTransporte(); }));
  Frames(50);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("RATERO")});
  EXPECT_EQ(Sobre(kMuelle), Cursor::Atraca);
  EXPECT_EQ(Interfaz().Consejo().find("can't"), std::string::npos) << Interfaz().Consejo();
  Clic(Pixel(kMuelle));
  EXPECT_TRUE(Hasta([&] { return Distancia("LANCHA", kMuelle) < 100; }));
}

TEST_F(Grupo, NobodyDrivesWhereAnotherOneWalksOrDrives) {
  Empieza("COCHES");
  mundo->EliminaBicho(Quien("GUARDIA"));
  constexpr Vector3 kAlli{450, 300, 0}, kAlla{550, 350, 0};
  const auto monta = [this](const char* quien, const char* en) {
    Manda(quien, VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&Quien(en)});
    return Hasta([&] { return Quien(quien).GetTransporte(); });
  };
  ASSERT_TRUE(monta("CONDUCTOR", "CAMION"));
  Frames(50);
  const Vector3 parado = Quien("CAMION").GetPosicion();
  Interfaz().SeleccionaLista({&Quien("CONDUCTOR"), &Quien("BREVANE")});
  Sobre(kAlli);
  Clic(Pixel(kAlli));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kAlli) < 10; }, 200));
  EXPECT_LT(Distancia("CAMION", parado), 1);

  ASSERT_TRUE(monta("BREVANE", "TANQUE"));
  Frames(50);
  const Vector3 alli = Quien("TANQUE").GetPosicion();
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("CONDUCTOR")});
  Sobre(kAlla);
  Clic(Pixel(kAlla));
  Frames(100);
  EXPECT_NE(Distancia("CAMION", parado) < 1, Distancia("TANQUE", alli) < 1) << "one of them";
}

TEST_F(Grupo, WhereNobodyGetsAllTheWayTheyStayTogetherToo) {
  Empieza("PRESA");
  Elige("BREVANE", {150, 250, 0}, "ARTIFICIERO", {150, 280, 0});
  const Vector3 isla{611, 592, 0};
  EXPECT_EQ(Sobre(isla), Cursor::SinPaso);
  Clic(Pixel(isla));
  Frames(400);
  EXPECT_EQ(Quien("BREVANE").estadoFisico, EstadoFisico::Andando);
  EXPECT_LT(Distancia("BREVANE", Quien("ARTIFICIERO").GetPosicion()), 50);
}

TEST_F(Grupo, TheRightButtonHasThemPutDownWhomTheyCarry) {
  Empieza("PRESA");
  const std::array cargas{std::array{"BREVANE", "RONDA"}, std::array{"LANCHERO", "PUENTE"}};
  for (int i = 0; const auto& [quien, cuerpo] : cargas) {
    EnviaImpacto(Quien(cuerpo), {Impacto(TipoImpacto::Mortal)});
    Frames(60);
    Quien(cuerpo).MueveA(En({150.0f + 60 * static_cast<float>(i++), 450, 0}), 0);
    Quien(quien).MueveA(Quien(cuerpo).GetLugar(), 0);
    Manda(quien, VerboOrden::COGE_CADAVER, operandos::Objetivo{&Quien(cuerpo)});
  }
  const auto cargan = [](bool ambos) {
    const bool uno = Quien("BREVANE").personaje->bichoCargado,
               otro = Quien("LANCHERO").personaje->bichoCargado;
    return ambos ? uno && otro : uno || otro;
  };
  ASSERT_TRUE(Hasta([&] { return cargan(true); }));
  Frames(60);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("LANCHERO")});
  Clic(Pixel(Vector3{180, 480, 0}), kDerecho);
  EXPECT_TRUE(Hasta([&] { return !cargan(false); }));
}
