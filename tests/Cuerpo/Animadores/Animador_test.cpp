#include "Base/utils/Matematica.h"
#include "Cuerpo/Animadores/AnimadorHumano.h"
#include "Cuerpo/Animadores/ModeloArticulado.h"
#include "EntornoAnimador.h"
#include "Medios/EngineGrafico/GEItemDibujo.h"
#include "Mundo/Bicho/Registros.h"

class Animadores : public EntornoAnimador {
 protected:
  static float Frame(const Bicho& bicho) { return bicho.animador->GetFrame(); }
  static std::string Nivel(const Bicho& bicho) {
    return static_cast<AnimadorHumano&>(*bicho.animador).NombreNivel();
  }

  // For how many ticks two animations are seen at once.
  static int TicksDeFundido(const Bicho& bicho) {
    int ticks = 0;
    for (Ticks(1); bicho.animador->GetParametros().pistas[1].canales && ticks < 99; Ticks(1)) ++ticks;
    return ticks;
  }
};

TEST_F(Animadores, TheStrongestRequestPlaysAndTheOthersWait) {
  Bicho& b = Anima();
  EXPECT_EQ(Estado(b), "QUIETO_DE_PIE");
  b.PideAnimAvance(AnimAvance::Andar);
  b.PideAnimQuieto(AnimQuieto::EnTierra);
  EXPECT_EQ(Estado(b), "ANDAR");
  b.PideAnimLibre(ANIM_COGER);
  b.PideAnimAvance(AnimAvance::Correr);
  Ticks(40);
  EXPECT_EQ(Estado(b), "COGER");
  EXPECT_TRUE(b.animador->EstaTerminada());

  b.QuitaAnimLibre();
  EXPECT_EQ(Nivel(b), "LIBRE  (Indef)");
  Ticks(1);
  EXPECT_EQ(Estado(b), "CORRER");
  b.PideAnimAvance(AnimAvance::Ninguno);
  Ticks(5);
  EXPECT_EQ(Estado(b), "QUIETO_EN_TIERRA");
  const float frame = Frame(b);
  b.PideAnimQuieto(AnimQuieto::EnTierra);
  EXPECT_EQ(Frame(b), frame);
  EXPECT_GT(frame, 0);
}

TEST_F(Animadores, StepsKeepToTheGround) {
  const struct {
    AnimAvance cual;
    Vector3 paso;
    float grados, frames;
  } casos[] = {
      {AnimAvance::Andar, {3, 4, 12}, 0, 16 * 5 / 26.0f},
      {AnimAvance::Andar, {}, -36, 16 * 5 / 26.0f},
      {AnimAvance::Correr, {3, 4, 12}, 0, 12 * 13 / 47.5f},
      {AnimAvance::Arrastrarse, {3, 4, 12}, 9, 32 * 5 / 50.0f},
      {AnimAvance::BajarEscala, {3, 4, -2}, 0, 16 * 2 / 16.0f},
  };
  for (const auto& c : casos) {
    Bicho& b = Anima();
    b.PideAnimAvance(c.cual);
    Mueve(b, c.paso);  // its first frame is shown
    EXPECT_EQ(Frame(b), 0);
    Mueve(b, c.paso, mates::DeGrados(c.grados));
    EXPECT_NEAR(Frame(b), c.frames, 1e-3) << Estado(b);
    EXPECT_EQ(b.animador->GetItem().posicion, b.GetPosicion());
  }
}

TEST_F(Animadores, WhoeverSaysMostDecidesTheCrossFade) {
  const struct {
    const char *deQuieto, *deNueva;
    AnimAvance cual;  // there is a row of 5 ticks for walking, and none for crawling
    int ticks;
  } casos[] = {
      {"", "", AnimAvance::Arrastrarse, 0},
      {".TICKSATODAS 2", "", AnimAvance::Arrastrarse, 2},
      {".TICKSATODAS 2", ".TICKSDETODAS 3", AnimAvance::Arrastrarse, 3},
      {".TICKSATODAS 2", ".TICKSDETODAS 3", AnimAvance::Andar, 5},
      {".APARTICULARES ( [ .SEC ANDAR .TICKS 8 ] )", "", AnimAvance::Andar, 8},
      {".APARTICULARES ( [ .SEC ANDAR .TICKS 8 ] )", ".DENINGUNO 1", AnimAvance::Andar, 0},
  };
  for (std::string nombre; const auto& c : casos) {
    const std::string nueva = std::string(" .TRANSICIONES [ ") + c.deNueva + " ] ]";
    PonAni(std::string("[ .SEC QUIETO_DE_PIE .TRANSICIONES [ ") + c.deQuieto + " ] ] [ .SEC ANDAR" + nueva +
               " [ .SEC ARRASTRARSE" + nueva,
           "", nombre += 'T');
    Bicho& b = Anima(nombre);
    b.PideAnimAvance(c.cual);
    EXPECT_EQ(TicksDeFundido(b), c.ticks) << nombre;
  }
}

TEST_F(Animadores, ASmallerTurnEndsItsAnimationAndLeavesTheModelWhereTheEntityFaces) {
  PonAni("[ .SEC QUIETO_DE_PIE ] [ .SEC QUIETO_GIRO_90_DRH .USAR GIRAR .FIJARANGULOVISUALDINAMICO 1 ]");
  Bicho& b = Anima("T");
  b.PideAnimGiro(AnimGiro::Quieto90, mates::DeGrados(-60));
  Ticks(1);
  EXPECT_EQ(Estado(b), "QUIETO_GIRO_90_DRH");
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(b.animador->EstaTerminada());
    Mueve(b, {}, mates::DeGrados(-20));
  }
  EXPECT_TRUE(b.animador->EstaTerminada());
  // Of which the keys take 90.
  EXPECT_NEAR(mates::ARadianes(b.animador->GetItem().angulo), mates::kPi / 6, 1e-4);
}

TEST_F(Animadores, AWoundShowsAsTheBodyAllows) {
  PonAni(R"([ .SEC QUIETO_DE_PIE ] [ .SEC HERIDO ] [ .SEC ANDAR ] [ .SEC CORRER ] [ .SEC SUBIR_ESCALA ]
            [ .SEC ANDAR_HERIDO .USAR ANDAR ] [ .SEC COGER .PON_FINAL_TRAS_HERIDO 1 ])");
  const std::pair<AnimAvance, const char*> casos[] = {{AnimAvance::Ninguno, "HERIDO"},
                                                      {AnimAvance::Andar, "ANDAR_HERIDO"},
                                                      {AnimAvance::Correr, "HERIDO"},
                                                      {AnimAvance::SubirEscala, "SUBIR_ESCALA"}};
  for (const auto& [avance, herido] : casos) {
    Bicho& b = Anima("T");
    b.PideAnimAvance(avance);
    const std::string_view antes = Estado(b);
    b.PideAnimHerido(true, ANIM_HERIDO);
    constexpr size_t kParteSangre = 2;  // none of these definitions bleeds by itself
    EXPECT_EQ(b.animador->GetItem().GetParte(kParteSangre) != nullptr, avance == AnimAvance::SubirEscala);
    Ticks(3);
    EXPECT_EQ(Estado(b), herido);
    Ticks(20);
    EXPECT_EQ(Estado(b), antes);
  }

  Bicho& b = Anima("T");
  b.PideAnimHerido(true, ANIM_HERIDO);
  b.PideAnimLibre(ANIM_COGER);
  EXPECT_EQ(Estado(b), "HERIDO");
  b.PideAnimHerido(false);
  Ticks(1);
  EXPECT_TRUE(b.animador->EsAnimacionEnFrame(ANIM_COGER, 18));
}

TEST_F(Animadores, AnAnimationSwitchesNodesHandsOverAndIsDrawnWhereItBegan) {
  PonAni(R"([ .SEC QUIETO_DE_PIE ] [ .SEC MUERTO_QUIETO .GEOMETRIA PISTOLA ]
            [ .SEC COGER .PONERYOLVIDAR 1 .PORTICK ( [ .TICK 4 .APAGA ( "Bip01 Head" ) ] ) ]
            [ .SEC MUERTO .ENCADENACON MUERTO_QUIETO .FIJARPOSREF 1 .ORDENACION_PREFERENTE 1 ])");
  Bicho& b = Anima("T");
  const auto seVe = [&](int nodo) { return b.animador->GetParametros().mascara >> nodo & 1; };
  b.OcultaNodoModelo("Bip01 L Hand");
  b.PideAnimLibre(ANIM_COGER, -1, 3);
  Ticks(2);
  EXPECT_TRUE(seVe(6));
  Ticks(1);
  EXPECT_FALSE(seVe(6));
  Ticks(6);
  EXPECT_EQ(Estado(b), "QUIETO_DE_PIE");
  EXPECT_TRUE(seVe(6));
  EXPECT_FALSE(seVe(9));

  const Vector3 inicio = b.GetPosicion();
  const GEItemDibujo& item = b.animador->GetItem();
  b.PideAnimLibre(ANIM_MUERTO);
  Ticks(1);
  Mueve(b, {9, 0, 0});
  EXPECT_EQ(item.posicion, inicio);
  EXPECT_EQ(item.capa, 1);
  Ticks(30);
  EXPECT_EQ(Estado(b), "MUERTO_QUIETO");
  EXPECT_EQ(item.posicion, b.GetPosicion());
  EXPECT_EQ(item.capa, 0);
  EXPECT_EQ(b.animador->GetParametros().fila, Ani()->IndiceGeometria("PISTOLA"));
}

TEST_F(Animadores, AnImposedGeometryOutlastsAnimationsAndAnAspectsGoesWithIt) {
  PonAni("[ .SEC QUIETO_DE_PIE ] [ .SEC COGER .ASPECTO Nieve ] [ .SEC ANDAR ]",
         ".ASPECTOS ( [ .NOMBRE Nieve .GEOMETRIA PISTOLA ] )");
  Bicho& b = Anima("T");
  const auto fila = [&](IdAnimacion id) { return b.PideAnimLibre(id), b.animador->GetParametros().fila; };
  EXPECT_EQ(fila(ANIM_COGER), 2);
  EXPECT_EQ(fila(ANIM_ANDAR), 0);
  EXPECT_TRUE(b.SetAspectoPorNombre("CUCHILLO"));
  EXPECT_FALSE(b.SetAspecto(2));
  for (const IdAnimacion id : {ANIM_COGER, ANIM_ANDAR})
    EXPECT_EQ(fila(id), Ani()->IndiceGeometria("CUCHILLO"));
  b.QuitaAspectoForzado();
  EXPECT_EQ(b.animador->GetParametros().fila, 0);
}

TEST_F(Animadores, WhoIsCarriedFollowsTheCarrierUntilThatOneIsGone) {
  PonAni(R"([ .SEC QUIETO_DE_PIE ] [ .SEC LLEVAR_MUERTO_ANDAR .USAR ANDAR ]
            [ .SEC LLEV_POR_BREVANE .USAR ARRASTRARSE .AVANZARCONANIMACIONENGANCHE 1 ])");
  Bicho &cuerpo = Anima("T", "AnimadorHumano", "BODY"), &b = Anima("T");
  cuerpo.EnganchaGrafico(b);
  cuerpo.animador->SetPortador(b);
  b.PideAnimAvance(AnimAvance::LlevarMuerto);
  for (int i = 0; i < 3; ++i) Mueve(b, {5, 0, 0}, 1000);
  EXPECT_EQ(Estado(cuerpo), "LLEV_POR_BREVANE");
  EXPECT_NEAR(Frame(cuerpo) / 31, Frame(b) / 15, 1e-5);
  EXPECT_EQ(cuerpo.animador->GetItem().angulo, b.GetAngulo());
  mundo->EliminaBicho(b);
  Ticks(2);
  EXPECT_EQ(cuerpo.animador->GetItem().angulo, cuerpo.GetAngulo());
}

TEST_F(Animadores, VehiclesAndAnimalsGoByTheWayCovered) {
  PonAni(
      "[ .SEC QUIETO .USAR ANDAR .CICLICA 1 ] [ .SEC COGER .PONERYOLVIDAR 1 ] [ .SEC ANDAR ] [ .SEC CORRER "
      "]");
  Bicho& coche = Anima("T", "AnimadorVehiculoCamion");
  Mueve(coche, {25, 0, 0});
  EXPECT_FLOAT_EQ(Frame(coche), 8);
  coche.PideAnimLibre(ANIM_COGER, -1, 6);
  Ticks(3);
  EXPECT_EQ(Estado(coche), "COGER");
  Ticks(1);
  EXPECT_EQ(Estado(coche), "QUIETO");

  Bicho& caballo = Anima("T", "AnimadorAnimalCaballo");
  caballo.animador->PideAvanceAnimal(AvanceAnimal::Andar1);
  for (int i = 0; i < 2; ++i) Mueve(caballo, {40, 0, 0});
  caballo.animador->PideAvanceAnimal(AvanceAnimal::Correr1);
  EXPECT_FLOAT_EQ(Frame(caballo), 6);  // half way, as the walk was
  EXPECT_EQ(TicksDeFundido(caballo), 5);
  caballo.animador->PideAvanceAnimal(AvanceAnimal::Ninguno);
  Ticks(2);
  EXPECT_EQ(Estado(caballo), "CORRER");
}

TEST_F(Animadores, ASoldiersTorsoTurnsAsFarAsItCanUnlessItIsHeld) {
  Bicho& b = Anima();
  const auto hombro = [&] {
    PosePartes3d pose;
    Ani("PROTA.ANI")->datos3D->modelo.Posa({}, pose, b.GetModelo()->GetArticulacion());
    return mates::ARadianes(mates::AnguloDe(pose.partes[7].posicion.y, -pose.partes[7].posicion.x));
  };
  b.SetGiroTorso(true, mates::DeGrados(30));
  EXPECT_NEAR(hombro(), mates::kPi / 6, 1e-4);
  b.SetGiroTorso(true, mates::DeGrados(-170));
  EXPECT_NEAR(hombro(), -mates::kPi * 3 / 4, 1e-4);
  b.BloqueaGiroTorso(true);
  b.SetGiroTorso(true, mates::DeGrados(30));
  EXPECT_FALSE(b.GetModelo()->GetArticulacion());
}

TEST_F(Animadores, ALoadedOneGoesOnLikeTheUnsavedOne) {
  Bicho &uno = Anima(), &otro = Anima("GUARDIA", "AnimadorSimple", "OTHER");
  const auto paso = [](Bicho& b, int i) {
    if (i == 1) b.PideAnimAvance(AnimAvance::Andar);
    if (i == 4) b.SetInclinacionesSuelo(0.1f, 0.3f), b.PideAnimAvance(AnimAvance::Correr);
    if (i == 9) b.PideAnimHerido(true, ANIM_HERIDO);
    if (i == 12) b.PideAnimLibre(ANIM_DISPARAR_PISTOLA, 2, 0.5f);
    if (i == 26) b.CambiaRepresentacion("GUARDIA.ANI"), b.QuitaAnimLibre();
    b.PonPosicion({b.GetPosicion() + Vector3{2, 0, 0}, b.GetSector()}, b.GetAngulo() + 999999);
  };
  for (int i = 0; i < 30; ++i) {
    paso(uno, i);
    otro.PonPosicion(uno.GetLugar(), uno.GetAngulo());
    FlujoLectura guardado(Guarda(*uno.animador));
    otro.animador = RegistroAnimadores::CreaPorNombre("AnimadorHumano");
    otro.animador->Serializa(guardado);
    ASSERT_FALSE(guardado.Fallo()) << guardado.Motivo();
    otro.animador->RestauraTrasCarga();
    Ticks(1);
    ASSERT_EQ(Guarda(*otro.animador), Guarda(*uno.animador)) << i;
    ASSERT_EQ(otro.animador->GetParametros(), uno.animador->GetParametros()) << i;
  }
}
