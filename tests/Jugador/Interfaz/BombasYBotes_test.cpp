// What a click does for whoever lays bombs or rides in a boat.
#include "Cosas/Armas/SitioJunto.h"
#include "EntornoCampana.h"
#include "Gente/Equipo/ComporUsuario.h"
#include "Gente/Patrullas/EntePatrulla.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Motor.h"

namespace {

class BombasYBotes : public EntornoCampana {
 protected:
  static constexpr Vector3 kEscala{730, 395, 45};  // up the tower of High water
  // Hedda has her hands on a bomb before the near engine of High water.
  void EmpiezaAPonerUna() {
    Empieza("PRESA");
    Quien("ARTIFICIERO").MueveA(En({670, 560, 0}), 0);
    Tecla('2');
    Sobre({690, 600, 0});
    Tecla('B');
    Clic(Pixel("MOTOR2"));
    ASSERT_TRUE(Hasta([] { return Quien("ARTIFICIERO").enAccion; }));
  }
  // She is on her way to lay one there.
  void MandaAPonerUnaEn(const Vector3& sitio) {
    Empieza("PRESA");
    Quien("ARTIFICIERO").MueveA(En({830, 590, 0}), 0);
    Tecla('2');
    Sobre({780, 600, 0});
    Tecla('B');
    Clic(Pixel(sitio));
    Frames(3);
  }
  // Brevane launches his boat from there, and gets in.
  Bicho& EmbarcaABrevane(const Vector3& orilla) {
    Bicho& bote = *Quien("BREVANE").BuscaObjetoDeTipo(TipoBicho::VEHICULO);
    Quien("BREVANE").MueveA(En(orilla), 0);
    Sobre(orilla);
    Tecla('Z');
    EXPECT_TRUE(Hasta([&] { return !bote.GetPortador(); }));
    Frames(60);  // it fills with air
    Embarca("BREVANE", bote);
    return bote;
  }
  void Embarca(const char* quien, Bicho& bote) {
    Manda(quien, VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&bote});
    EXPECT_TRUE(Hasta([&] { return Quien(quien).GetTransporte(); })) << quien;
    Frames(50);
  }
  // Below the weir of High water, with Hedda on board.
  Bicho& EmbarcaConHedda() {
    Bicho& bote = EmbarcaABrevane({292, 70, 0});
    Quien("ARTIFICIERO").MueveA(En({265, 50, 0}), 0);
    Embarca("ARTIFICIERO", bote);
    return bote;
  }
};

}  // namespace

TEST_F(BombasYBotes, ABombMeantForAnEngineTicksBeforeIt) {
  Empieza("PRESA");
  Quien("ARTIFICIERO").MueveA(En({650, 540, 0}), 0);
  Tecla('2');
  Sobre(Quien("MOTOR2").GetPosicion());
  Tecla('B');
  Senala(Pixel({718, 688, 0}));
  EXPECT_EQ(CursorActual(), Cursor::NoBombaTiempo) << "behind the wall, where no way leads";
  Clic(Pixel("MOTOR2"));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  EXPECT_GT(Pixel("BOMBA1", 0).y, Pixel("MOTOR2", 0).y);
  Frames(2);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PTIC", ""));
  EXPECT_FALSE(Interfaz().GetPanelActual()->ConHerramienta()) << "she takes the next one anew";
  Senala(Pixel("BOMBA1", 0));
  const auto sobreElla = partida->GetVentanas()->Visores().BajoPuntero()->BajoPuntero();
  Interfaz().GetPanelActual()->RatonEnMundo({TipoInput::IzquierdoDoble, 0, *sobreElla});
  EXPECT_FALSE(Hasta([] { return Quien("BOMBA1").GetPortador(); }, 60))
      << "by the second click of a double one";
  Tecla('B');
  EXPECT_EQ(Sobre({690, 240, 0}), Cursor::BombaTiempo) << "and can lay it before the other engine";
}

TEST_F(BombasYBotes, WhileSheLaysABombSheCanBeToldWhereToRun) {
  EmpiezaAPonerUna();
  constexpr Vector3 kLejos{830, 650, 0};
  Tecla('B');  // the next one in hand already
  Clic(Pixel(kLejos));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  Clic(Pixel(kLejos));  // the second of a double click
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", kLejos) < 10; }));

  Tecla('B');  // and while it ticks beside her
  constexpr Vector3 kMasLejos{830, 590, 0};
  Clic(Pixel(kMasLejos));
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", kMasLejos) < 10; }, 100));
  EXPECT_TRUE(Quien("BOMBA2").GetPortador()) << "she lays the next one at neither place";

  Tecla('B');
  constexpr Vector3 kPrado{830, 800, 0};  // behind the wall
  Sobre(kPrado);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PTIC", ""));
  Clic(Pixel(kPrado));
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", kMasLejos) > 40; }, 100)) << "as near as she can";
}

TEST_F(BombasYBotes, FromABombThatTicksSheRunsToAFriendOnAChairToo) {
  Empieza("PRESA", {{"MACRO PERSONAJE TOKEN RATERO",
                     R"(MACRO SILLA X 200 Y 520 ALIADOS 1 BICHOS (
        MACRO PERSONAJE TOKEN CONDUCTOR X 200 Y 520 ATADO 1 CONDUCE ( SILLA MONTA ) ENDMACRO ) ENDMACRO
      MACRO PERSONAJE TOKEN RATERO)"}});
  ASSERT_TRUE(Quien("CONDUCTOR").GetTransporte());
  Quien("ARTIFICIERO").MueveA(En({150, 420, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  Sobre({150, 405, 0});
  Tecla('B');
  Clic(Pixel({150, 405, 0}));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  Frames(15);
  Tecla('B');
  Clic(Pixel("CONDUCTOR"));
  EXPECT_TRUE(Hasta([] { return Distancia("ARTIFICIERO", Quien("CONDUCTOR").GetPosicion()) < 40; }, 100));
}

TEST_F(BombasYBotes, WhileSheLaysABombAGroupsClickIsForHerToo) {
  EmpiezaAPonerUna();
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO"), &Quien("RATERO")});
  Clic(Pixel(kEscala));
  ASSERT_EQ(CursorActual(), Cursor::Escala);
  ASSERT_TRUE(Quien("BOMBA1").GetPortador());
  EXPECT_TRUE(Hasta([] { return Quien("ARTIFICIERO").GetPosicion().z > 20; }));
}

TEST_F(BombasYBotes, WhoIsArrestedBesideHerBombDoesNotGoOnWithItOnceSheIsFree) {
  Empieza("ADUANA");
  Bicho& hedda = Quien("ARTIFICIERO");
  Manda("ARTIFICIERO", VerboOrden::PON_BOMBA_TIEMPO_EN_POSICION, operandos::Punto{hedda.GetLugar()});
  ASSERT_TRUE(Hasta([&] { return hedda.enAccion; }));
  Manda("ARTIFICIERO", VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&Quien("CAMION")});
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA").GetPortador(); }));
  mundo->EliminaBicho(Quien("BOMBA"));
  dynamic_cast<EntePatrulla&>(*mundo->BuscaEntePorToken("COLUMNA")).AcogeMiembro(hedda);
  Frames(50);
  ASSERT_TRUE(hedda.marcas & kMarcaDetenido);
  hedda.Mensaje(CodigoMensaje::INTERACTUAR, Quien("RATERO"));
  EXPECT_FALSE(Hasta([&] { return hedda.GetTransporte(); }));
}

TEST_F(BombasYBotes, NobodyBurnsHisFuelForAClickThatIsOverWhenTheBombLies) {
  Empieza("TRAMPAS");
  const Bicho& hedda = Quien("ARTIFICIERO");
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  Sobre(hedda.GetPosicion());
  Manda("ARTIFICIERO", VerboOrden::PON_BOMBA_ACT_EN_POSICION, operandos::Punto{hedda.GetLugar()});
  ASSERT_TRUE(Hasta([&] { return hedda.enAccion; }));
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_LANZALLAMAS);
  Clic(Pixel(hedda.GetPosicion() + Vector3{80, 40, 0}));
  EXPECT_TRUE(Hasta([&] { return !hedda.enAccion; }, 60));
}

TEST_F(BombasYBotes, WhileSheLaysABombAClickPastTheEndOfTheGroundSendsHerOff) {
  EmpiezaAPonerUna();
  Tecla('B');
  const Vector3 aqui = Quien("ARTIFICIERO").GetPosicion();
  Clic(Pixel({830, 800, 0}));
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", aqui) > 80; }, 100));
  EXPECT_TRUE(Quien("BOMBA2").GetPortador());
}

TEST_F(BombasYBotes, OnHerWayToLayABombWhatSheCanUseIsClickedToBeUsedAfterwards) {
  Empieza("PRESA");
  for (const char* const quien : {"VIGIA", "PUENTE", "RONDA"}) mundo->EliminaBicho(Quien(quien));
  constexpr Vector3 kSitio{800, 380, 0};
  Quien("ARTIFICIERO").MueveA(En({870, 380, 0}), 0);
  Tecla('2');
  Sobre(kEscala);
  Tecla('B');
  Clic(Pixel(kSitio));
  Frames(5);
  Clic(Pixel(kEscala));
  EXPECT_EQ(CursorActual(), Cursor::Escala);
  EXPECT_TRUE(Hasta([] { return Quien("ARTIFICIERO").GetPosicion().z > 20; }));
  EXPECT_LT(Distancia("BOMBA1", kSitio), 20);

  Quien("ARTIFICIERO").MueveA(En({870, 600, 0}), 0);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_BOMBA);
  Clic(Pixel(kEscala));
  Frames(8);
  Clic(Pixel(kEscala));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA2").GetPortador(); }));
  EXPECT_FALSE(Hasta([] { return Quien("ARTIFICIERO").GetPosicion().z > 20; }, 60))
      << "what is to be blown up";
}

TEST_F(BombasYBotes, OnHerWayToLayABombAClickOnTheGroundIsWhereToRunAfterwards) {
  constexpr Vector3 kSitio{730, 590, 0}, kLejos{830, 650, 0}, kOtro{760, 650, 0};
  MandaAPonerUnaEn(kSitio);
  Clic(Pixel(kLejos));
  EXPECT_EQ(CursorActual(), Cursor::Suelo);
  EXPECT_EQ(Interfaz().Consejo(), tablaCadenas->GetTextoO("PLUE", ""));
  Clic(Pixel(kSitio + Vector3{15, 0, 0}));  // in a hurry
  EXPECT_EQ(CursorActual(), Cursor::BombaTiempo);
  Sobre({300, 300, 0});
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  EXPECT_LT(Distancia("BOMBA1", kSitio), 5);
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", kLejos) < 10; }, 100));

  mundo->EliminaBicho(Quien("BOMBA1"));
  Sobre({780, 600, 0});
  Tecla('B');
  Clic(Pixel(kSitio));
  Frames(3);
  Tecla('B');
  Tecla('B');  // anew
  Clic(Pixel(kOtro));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA2").GetPortador(); }));
  EXPECT_LT(Distancia("BOMBA2", kOtro), 20);
}

TEST_F(BombasYBotes, AGroupsClickOnHerWayToLayABombIsForAfterwardsAlsoInASavedGame) {
  constexpr Vector3 kSitio{730, 590, 0}, kLejos{830, 650, 0};
  MandaAPonerUnaEn(kSitio);
  Quien("RATERO").MueveA(En({850, 590, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO"), &Quien("RATERO")});
  Clic(Pixel(kLejos));
  Frames(2);
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  EXPECT_LT(Distancia("BOMBA1", kSitio), 5);
  EXPECT_TRUE(Hasta([&] { return Distancia("ARTIFICIERO", kLejos) < 40; }, 100));
}

TEST_F(BombasYBotes, WhoCannotLayTheSecondRunsFromTheFirstAllTheSame) {
  Empieza("PRESA");
  Bicho& hedda = Quien("ARTIFICIERO");
  constexpr Vector3 kAhi{830, 650, 0};
  for (const bool corre : {false, true}) {
    hedda.MueveA(En({830, 590, 0}), 0);
    Frames(2);
    if (corre) {
      Manda("ARTIFICIERO", VerboOrden::PON_BOMBA_TIEMPO_EN_POSICION, operandos::Punto{hedda.GetLugar()});
      ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
      Frames(30);
    }
    Manda("ARTIFICIERO", VerboOrden::PON_BOMBA_TIEMPO_EN_POSICION, operandos::Punto{En({730, 590, 0})});
    Manda("ARTIFICIERO", VerboOrden::VETE_A_PUNTO, operandos::Punto{En(kAhi)});
    Frames(5);
    UsuarioDe(hedda)->PararMovimiento();  // something stands in her way
    EXPECT_EQ(Hasta([&] { return Distancia("ARTIFICIERO", kAhi) < 20; }, 100), corre);
  }
}

TEST_F(BombasYBotes, OnHerWayToLayABombAGrenadeIsThrownAtOnce) {
  Empieza("TRAMPAS");
  Bicho& hedda = Quien("ARTIFICIERO");
  Interfaz().Llama(hedda);
  const Vector3 aqui = hedda.GetPosicion();
  Sobre(aqui);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_BOMBA_ACT);
  Clic(Pixel(aqui + Vector3{-80, 0, 0}));
  Frames(3);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_GRANADA);
  Clic(Pixel(aqui + Vector3{140, 40, 0}));
  EXPECT_TRUE(Hasta([] { return Quien("GRANADA").Datos<DatosCantidad>()->unidades == 1; }, 60));
  EXPECT_EQ(Quien("BOMBA").GetPortador(), &hedda);
}

TEST_F(BombasYBotes, WhileSheLaysABombTheNextOneIsTakenInHand) {
  EmpiezaAPonerUna();
  Frames(2);
  Tecla('B');
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  EXPECT_TRUE(Interfaz().GetPanelActual()->ConHerramienta());
}

TEST_F(BombasYBotes, WhoeverHasTiedABombToAWireTakesTheNextOneAnew) {
  Empieza("TRAMPAS");
  Interfaz().Llama(Quien("ARTIFICIERO"));
  ASSERT_TRUE(Quien("ARTIFICIERO").RecogeObjeto(Quien("BOMBA2")));
  Manda("ARTIFICIERO", VerboOrden::RECUERDA_PUNTO_TRAMPA_CABLE, operandos::Punto{En({200, 300, 0})});
  Frames(60);
  Manda("ARTIFICIERO", VerboOrden::TIENDE_TRAMPA_CABLE, operandos::Punto{En({240, 300, 0})});
  Frames(120);
  Interfaz().ProcesaOrden(OrdenJuego::BOTON_BOMBA_ACT);
  ASSERT_EQ(Sobre({220, 300, 9}), Cursor::CargaCable);
  Clic(Pixel({220, 300, 9}));
  ASSERT_TRUE(Hasta([] { return Quien("ARTIFICIERO").enAccion; }));
  Frames(1);
  EXPECT_FALSE(Interfaz().GetPanelActual()->ConHerramienta());
}

TEST_F(BombasYBotes, AsSoonAsTheBombLiesThereSheGetsIntoAFriendsBoat) {
  Empieza("PRESA");
  const Bicho& bote = EmbarcaABrevane({255, 450, 0});
  Quien("ARTIFICIERO").MueveA(En({225, 450, 0}), 0);
  const auto manda = [&] {
    Tecla('2');
    Tecla('B');
    Clic(Pixel({170, 450, 0}));
    Frames(8);
    const PuntoEntero2 barca = Pixel(bote.GetPosicion());
    Clic({barca.x - 42, barca.y});  // while she is still on her way; this end lies over the bank
  };
  manda();
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO"), &Quien("RATERO")});
  Clic(Pixel({170, 450, 0}), kDerecho);
  EXPECT_FALSE(Hasta([] { return Quien("ARTIFICIERO").GetTransporte(); }, 100)) << "stopped with another";
  manda();
  Tecla('B');  // which puts the other bomb away
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  EXPECT_TRUE(Hasta([&] { return Quien("ARTIFICIERO").GetTransporte() == &bote; }));
}

TEST_F(BombasYBotes, AndIntoAnEmptyOneTooInsteadOfLayingTheBombBesideIt) {
  Empieza("PRESA");
  const Bicho& bote = EmbarcaABrevane({255, 450, 0});
  Manda("BREVANE", VerboOrden::SAL_DE_VEHICULO);
  ASSERT_TRUE(Hasta([] { return !Quien("BREVANE").GetTransporte(); }));
  Quien("ARTIFICIERO").MueveA(En({225, 450, 0}), 0);
  Tecla('2');
  Tecla('B');
  Clic(Pixel({170, 450, 0}));
  Frames(8);
  const PuntoEntero2 barca = Pixel(bote.GetPosicion());
  Clic({barca.x - 42, barca.y});
  EXPECT_EQ(CursorActual(), Cursor::Monta);
  EXPECT_TRUE(Hasta([&] { return Quien("ARTIFICIERO").GetTransporte() == &bote; }));
  EXPECT_FALSE(Quien("BOMBA1").GetPortador());
}

TEST_F(BombasYBotes, TheBoatWaitsForTheSecondBombThoughTheFirstTicksBesideHer) {
  Empieza("PRESA");
  const Bicho& bote = EmbarcaABrevane({255, 450, 0});
  Quien("ARTIFICIERO").MueveA(En({240, 640, 0}), 0);
  Tecla('2');
  Tecla('B');
  Sobre({270, 640, 0});
  Clic(Pixel({270, 640, 0}));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA1").GetPortador(); }));
  Frames(15);
  Tecla('B');
  Sobre({230, 450, 0});
  Clic(Pixel({170, 450, 0}));
  Frames(8);
  Clic(Pixel("BREVANE"));
  ASSERT_TRUE(Hasta([] { return !Quien("BOMBA2").GetPortador(); }));
  EXPECT_TRUE(Hasta([&] { return Quien("ARTIFICIERO").GetTransporte() == &bote; }));
}

TEST_F(BombasYBotes, APassengersClickIsForWhoeverSteersTheBoat) {
  Empieza("PRESA");
  const Bicho& bote = EmbarcaConHedda();
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  constexpr Vector3 kAguas[]{{420, 150, 0}, {420, 80, 0}}, kOrilla{270, 230, 0};
  EXPECT_EQ(Sobre(kOrilla), Cursor::Atraca);
  Clic(Pixel(kOrilla));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kOrilla) < 70; }));
  EXPECT_EQ(Sobre(kAguas[0]), Cursor::Navega);
  Clic(Pixel(kAguas[0]));
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", kAguas[0]) < 20; }));
  EXPECT_EQ(Seleccion(), "ARTIFICIERO");
  EXPECT_EQ(Sobre({308, 60, 0}), Cursor::Navega) << "the shallows of the landing";

  ControlPersonajes::Duenos duenos{};
  duenos[2] = 1;  // Brevane's
  controlPersonajes->EmpiezaCooperativa(duenos);
  EXPECT_EQ(Sobre(kAguas[1]), Cursor::NoGobierna);
  EXPECT_TRUE(Interfaz().Consejo().starts_with("Brevane ")) << Interfaz().Consejo();
  Clic(Pixel(kAguas[1]));
  Frames(60);
  EXPECT_LT(Distancia("BREVANE", kAguas[0]), 20);
  EXPECT_EQ(Quien("ARTIFICIERO").GetTransporte(), &bote);
}

TEST_F(BombasYBotes, WithWhoeverSteersChosenTooSheGetsIntoHisBoat) {
  Empieza("PRESA");
  const Bicho& bote = EmbarcaABrevane({292, 70, 0});
  Quien("ARTIFICIERO").MueveA(En({265, 50, 0}), 0);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ARTIFICIERO")});
  EXPECT_EQ(Sobre(bote.GetPosicion()), Cursor::Monta);
  Clic(Pixel(bote.GetPosicion()));
  EXPECT_TRUE(Hasta([&] { return Quien("ARTIFICIERO").GetTransporte() == &bote; }));
  EXPECT_EQ(Sobre({420, 150, 0}), Cursor::Navega);
  EXPECT_NE(Interfaz().Consejo().find("only at a bank"), std::string::npos) << Interfaz().Consejo();
}

TEST_F(BombasYBotes, OnlyWhoeverCanSwimGetsIntoABoatAtABankThatHasNoShore) {
  Empieza("PRESA");
  Bicho& bote = EmbarcaABrevane({292, 70, 0});
  for (const char* const quien : {"VIGIA", "PUENTE", "RONDA"}) mundo->EliminaBicho(Quien(quien));
  Manda("BREVANE", VerboOrden::SAL_DE_VEHICULO);
  ASSERT_TRUE(Hasta([] { return !Quien("BREVANE").GetTransporte(); }));
  Quien("BREVANE").MueveA(En({270, 150, 0}), 0);
  ASSERT_TRUE(bote.motor->SituaEn(En({620, 150, 0}), mates::DeGrados(90), true));
  Interfaz().SeleccionaLista({&Quien("ARTIFICIERO")});
  EXPECT_EQ(Sobre(bote.GetPosicion()), Cursor::NoMonta);
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  EXPECT_EQ(Sobre(bote.GetPosicion()), Cursor::Monta);
  Clic(Pixel(bote.GetPosicion()));
  EXPECT_TRUE(Hasta([&] { return Quien("BREVANE").GetTransporte() == &bote; }));
}

TEST_F(BombasYBotes, ABoatGetsToAPlaceFartherAlongABank) {
  Empieza("PRESA");
  Bicho& bote = EmbarcaConHedda();
  for (const char* const quien : {"VIGIA", "PUENTE", "RONDA"}) mundo->EliminaBicho(Quien(quien));
  const auto rema = [](const Vector3& a) {
    Manda("BREVANE", VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{En(a)});
  };
  struct Caso {
    Vector3 desde;
    int rumbo;
    Vector3 orilla;
  };
  for (const Caso& caso : {Caso{{585, 170, 0}, 0, {655, 250, 0}},
                           {{585, 170, 0}, 0, {635, 230, 0}},
                           {{585, 170, 0}, 0, {655, 60, 0}},
                           {{350, 60, 0}, 90, {551, 14, 0}}}) {  // by the lower wall
    ASSERT_TRUE(bote.motor->SituaEn(En(caso.desde), mates::DeGrados(caso.rumbo), true));
    rema(caso.orilla);
    EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", caso.orilla) < 60; })) << caso.orilla.y;
  }
  ASSERT_TRUE(bote.motor->SituaEn(En({585, 170, 0}), 0, true));
  rema({760, 90, 0});
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", {620, 90, 0}) < 50; })) << "far inland";
  ASSERT_TRUE(bote.motor->SituaEn(En({467, 201, 0}), 0, true));
  rema({611, 359, 0});
  EXPECT_TRUE(Hasta([&] { return Distancia("BREVANE", {611, 330, 0}) < 65; })) << "nearer to the other lake";
  ASSERT_TRUE(bote.motor->SituaEn(En({585, 170, 0}), 0, true));
  rema({655, 250, 0});
  ASSERT_TRUE(Hasta([&] { return bote.GetPosicion().y > 215; }));
  Manda("BREVANE", VerboOrden::DEJA_DE_CONDUCIR);
  Frames(60);
  EXPECT_LT(bote.GetPosicion().y, 225) << "it stops for good";

  const auto remaDeprisa = [](const Vector3& a) {
    partida->ordenes.Emite(Quien("BREVANE"), {VerboOrden::CONDUCE_A_PUNTO, true, 0, operandos::Punto{En(a)}});
  };
  const auto loMasLejosDelMuro = [&](const Vector3& casa) {
    float lejos = 0;
    remaDeprisa(casa);
    EXPECT_TRUE(Hasta([&] {
      lejos = std::max(lejos, bote.GetPosicion().y);
      return Distancia("BREVANE", casa) < 60;
    }));
    return lejos;
  };
  ASSERT_TRUE(bote.motor->SituaEn(En({590, 32, 0}), mates::DeGrados(178), true));
  EXPECT_LT(loMasLejosDelMuro({304, 54, 0}), 80) << "it keeps out of the tower's view";
  ASSERT_TRUE(bote.motor->SituaEn(En({319, 70, 0}), mates::DeGrados(90), true));
  remaDeprisa({590, 31, 0});
  Frames(200);  // now it lies along the wall, where its bow has no room to turn
  EXPECT_LT(loMasLejosDelMuro({324, 120, 0}), 140);
}

TEST_F(BombasYBotes, AMotorBoatGetsToAPlaceAlongItsQuay) {
  Empieza("MUELLE");
  Bicho& lancha = Quien("LANCHA");
  mundo->EliminaBicho(Quien("MUELLE1"));
  Quien("BREVANE").MueveA(En({460, 215, 0}), 0);
  Embarca("BREVANE", lancha);
  for (const Vector3& muelle : {Vector3{300, 215, 0}, Vector3{650, 215, 0}, Vector3{80, 215, 0}}) {
    Manda("BREVANE", VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{En(muelle)});
    EXPECT_TRUE(Hasta([&] { return Distancia("LANCHA", muelle) < 85; })) << muelle.x;
    Frames(60);
  }
  ASSERT_TRUE(lancha.motor->SituaEn(En({460, 180, 0}), mates::DeGrados(180), true));
  partida->ordenes.Emite(Quien("BREVANE"),
                         {VerboOrden::CONDUCE_A_PUNTO, true, 0, operandos::Punto{En({540, 110, 0})}});
  Frames(10);
  EXPECT_TRUE(Hasta([&] { return !lancha.motor->EnMovimientoLibre(); })) << "it circles round the place";
}

TEST_F(BombasYBotes, AMotorBoatGetsOffItsQuayAtOnceAndToItsPlace) {
  Empieza("MUELLE");
  Bicho& lancha = Quien("LANCHA");
  mundo->EliminaBicho(Quien("MUELLE1"));
  Quien("BREVANE").MueveA(En({460, 215, 0}), 0);
  Embarca("BREVANE", lancha);
  struct Caso {
    Punto2 desde;
    int rumbo;
    Vector3 meta;
    float cerca;
    int frames;
    bool deprisa = false;
  };
  for (const Caso& caso : {Caso{{462, 180}, 5, {396, 68, 0}, 50, 60},      // across the river
                           {{88, 179}, -17, {760, 190, 0}, 50, 230},       // its bow at an angle to the quay
                           {{771, 146}, 89, {396, 80, 0}, 50, 170},        // its bow touches it
                           {{56, 163}, -141, {701, 57, 0}, 50, 240},       // its stern in the landing
                           {{460, 178}, 9, {360, 68, 0}, 50, 120, true},   // it shoots past the place
                           {{150, 158}, -90, {600, 330, 0}, 195, 190}}) {  // a place far inland
    ASSERT_TRUE(
        lancha.motor->SituaEn(En({caso.desde.x, caso.desde.y, 0}), mates::DeGrados(caso.rumbo), false));
    partida->ordenes.Emite(Quien("BREVANE"),
                           {VerboOrden::CONDUCE_A_PUNTO, caso.deprisa, 0, operandos::Punto{En(caso.meta)}});
    EXPECT_TRUE(Hasta(
        [&] { return Distancia("LANCHA", caso.meta) < caso.cerca && !lancha.motor->EnMovimientoLibre(); },
        caso.frames))
        << "from " << caso.desde.x << ": " << Distancia("LANCHA", caso.meta);
    Frames(40);
  }
}

TEST_F(BombasYBotes, SentToItsQuayAMotorBoatComesSoNearThatNobodyHasToSwim) {
  Empieza("MUELLE");
  Bicho& lancha = Quien("LANCHA");
  mundo->EliminaBicho(Quien("MUELLE1"));
  for (const auto& [desde, rumbo, muelle] : {std::tuple{Punto2{525, 141}, 121, Vector3{541, 224, 0}},
                                             std::tuple{Punto2{300, 60}, 0, Vector3{435, 210, 0}}}) {
    Quien("BREVANE").MueveA(En({lancha.GetPosicion().x, 215, 0}), 0);
    Embarca("BREVANE", lancha);
    ASSERT_TRUE(lancha.motor->SituaEn(En({desde.x, desde.y, 0}), mates::DeGrados(rumbo), true));
    Manda("BREVANE", VerboOrden::CONDUCE_A_PUNTO, operandos::Punto{En(muelle)});
    Frames(100);
    Manda("BREVANE", VerboOrden::SAL_DE_VEHICULO);
    ASSERT_TRUE(Hasta([] { return !Quien("BREVANE").GetTransporte(); }));
    EXPECT_FALSE(Quien("BREVANE").GetSector()->EsMojado()) << desde.x;
  }
}

TEST_F(BombasYBotes, TheBoatsAdviceTellsTheWaterThatIsFarFromTheOneThatIsNarrow) {
  Empieza("PRESA");
  Bicho& quien = Quien("BREVANE");
  const Bicho& bote = *quien.BuscaObjetoDeTipo(TipoBicho::VEHICULO);
  for (const bool orilla : {false, true}) {
    quien.MueveA(En({orilla ? 290.f : 260.f, 340, 0}), 0);
    EXPECT_FALSE(BuscaPosLibreJuntoABicho(quien, bote));
    EXPECT_EQ(EnLaOrilla(quien, bote), orilla);
  }
  quien.MueveA(En({255, 450, 0}), 0);
  EXPECT_TRUE(BuscaPosLibreJuntoABicho(quien, bote)) << "from anywhere between the hedge and the lake";
}
