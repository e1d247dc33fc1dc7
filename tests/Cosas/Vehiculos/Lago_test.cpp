#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Gente/Soldados/ComporAlemanScript.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Escenario.h"

// The sample's lake, played with the mouse.
class Lago : public EntornoInterfaz {
 protected:
  void SetUp() override {
    EntornoInterfaz::SetUp();
    Juega("LAGO");
  }

  void Monta(std::string_view vehiculo) {
    Senala(Pixel(vehiculo));
    ASSERT_EQ(CursorActual(), Cursor::Monta);
    Clic(Pixel(vehiculo));
    ASSERT_TRUE(Hasta([&] { return Quien("BREVANE").GetTransporte() == &Quien(vehiculo); }));
    Frames(2);
  }
  void Baja() {
    const auto boton = Boton("IT_SALIR_S");
    ASSERT_TRUE(boton);
    Clic(*boton);
    Frames(3);
    ASSERT_FALSE(Quien("BREVANE").GetTransporte());
  }
  static void Lleva(Punto2 p) {
    Quien("BREVANE").MueveA({{p.x, p.y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto(p)}, 0);
  }
  static ComporAlemanScript& Tirador() {
    return dynamic_cast<ComporAlemanScript&>(*Quien("TIRADOR").GetComportamiento());
  }
};

TEST_F(Lago, TheBoatsRockTheSameAtAnyLevelOfDetail) {
  Frames(20);
  ASSERT_TRUE(partida->Graba("LAGO.SAV"));
  const auto tick = partida->GetTick() + 40;
  const auto suma = [&](int32_t nivel) {
    configuracion->SetNivel(nivel);
    gestorAplicacion->PideCargaPartida("LAGO.SAV");
    Frames(2);
    EXPECT_LT(partida->GetTick(), tick);
    EXPECT_TRUE(Hasta([&] { return partida->GetTick() == tick; }));
    return partida->GetSuma();
  };
  EXPECT_EQ(suma(0), suma(2));
}

TEST_F(Lago, HeCrossesByBoatAndShellsTheNest) {
  ASSERT_NO_FATAL_FAILURE(Monta("LANCHA"));
  const Vector3 orilla{610, 290, 0};
  Senala(Pixel(orilla));
  EXPECT_EQ(CursorActual(), Cursor::Atraca);
  Clic(Pixel(orilla));
  Frames(45);
  Foto("lago_lancha");
  ASSERT_TRUE(Hasta([] { return Quien("LANCHA").motor->GetEstado() != EstadoMotor::EnMarcha; }));
  EXPECT_NEAR(Quien("LANCHA").GetPosicion().x, 505, 10);
  ASSERT_NO_FATAL_FAILURE(Baja());
  EXPECT_FALSE(Quien("BREVANE").GetSector()->EsAgua());

  ASSERT_NO_FATAL_FAILURE(Monta("CANION"));
  const Vector3 blanco{750, 590, 0};
  partida->ordenes.Emite(Quien("BREVANE"), {VerboOrden::ARMA_ESTATICA_DISPARA_POSICION, false, 0,
                                            operandos::Punto{{blanco, Quien("NIDO").GetSector()}}});
  EXPECT_TRUE(Hasta([] { return Quien("NIDO").estado & Bicho::kMuerto; }));
  Foto("lago_canion");
  EXPECT_TRUE(Hasta([] { return Quien("TIRADOR").estado & Bicho::kMuerto; }));

  Senala(Pixel(Vector3{400, 200, 0}));
  EXPECT_EQ(CursorActual(), Cursor::Canon);
  ASSERT_NO_FATAL_FAILURE(Baja());
  EXPECT_TRUE(Quien("BREVANE").categorias & CHOC);
}

TEST_F(Lago, BothKeysForSpeedMakeTheBoatFaster) {
  ASSERT_NO_FATAL_FAILURE(Monta("LANCHA"));
  Motor& motor = *Quien("LANCHA").motor;
  Quien("LANCHA").Mensaje(CodigoMensaje::EMPIEZA_CONTROL_TECLADO);
  const auto velocidad = [&](uint32_t marcha) {
    for (int i = 0; i < 25; ++i) {
      motor.AplicaControles(Motor::kAvanza | marcha);
      Frames(1);
    }
    return motor.GetVelocidad();
  };
  const float despacio = velocidad(0);
  EXPECT_GT(despacio, 0.5f);
  EXPECT_GT(velocidad(Motor::kExtra), despacio * 1.2f);
}

TEST_F(Lago, ABoatGetsAwayWhereABankLetsItNotTurn) {
  Motor& motor = *Quien("LANCHA").motor;
  struct {
    const char* donde;
    Vector3 aqui;
    float grados;
    Vector3 meta;
  } constexpr kAtascos[]{
      {"in an inlet, a corner on the bank", {519.009f, 153.073f, 0}, 24.318f, {360, 260, 0}},
      {"its side along the bank", {300, 438.6f, 0}, 8, {470, 380, 0}}};
  for (const auto& a : kAtascos) {
    SCOPED_TRACE(a.donde);
    Sector* const agua = Quien("LANCHA").GetSector()->escenario->GetSectorEnPunto(EnPlanta(a.aqui));
    ASSERT_TRUE(motor.SituaEn({a.aqui, agua}, mates::DeGrados(a.grados), true));
    motor.IrConVelocidad({a.meta, agua}, 4);
    EXPECT_TRUE(Hasta([&] { return motor.GetEstado() == EstadoMotor::Hecho; }));
  }
}

TEST_F(Lago, WhoSwimsClimbsIntoTheBoat) {
  Clic(Pixel(Vector3{300, 160, 0}));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").estadoFisico == EstadoFisico::Nadando; }));
  Frames(40);
  EXPECT_NO_FATAL_FAILURE(Monta("LANCHA"));
}

TEST_F(Lago, TheInflatableBoatGoesIntoTheBackpackAndOutOfItOnlyAtTheWater) {
  Bicho &bote = Quien("ZODIAC"), &el = Quien("BREVANE");
  Tecla('Z');
  Clic(Pixel("ZODIAC"));
  ASSERT_TRUE(Hasta([&] { return bote.GetPortador() == &el; }));
  Frames(30);
  gestorAplicacion->PideJuego();  // from the notebook's page about boats
  Frames(2);
  Lleva({80, 600});
  Tecla('Z');
  Frames(60);
  EXPECT_EQ(bote.GetPortador(), &el) << "it would lie on dry land for good";

  Lleva({145, 360});
  Tecla('Z');
  ASSERT_TRUE(Hasta([&] { return !bote.GetPortador(); }));
  Frames(60);
  ASSERT_NO_FATAL_FAILURE(Monta("ZODIAC"));
  Foto("lago_zodiac");
  Clic(Pixel(Vector3{360, 300, 0}));
  EXPECT_TRUE(Hasta([&] { return bote.GetPosicion().x > 250; }));
  Tecla('Z');
  EXPECT_TRUE(Hasta([&] { return !el.GetTransporte(); }));
}

TEST_F(Lago, TheMachineGunnerFiresFromAfarAlsoAfterALoad) {
  Tirador().Alertarse();
  Lleva({520, 600});
  Frames(6);
  ASSERT_TRUE(partida->Graba("LAGO.SAV"));
  gestorAplicacion->PideCargaPartida("LAGO.SAV");
  Frames(2);
  EXPECT_TRUE(Hasta([] { return Quien("BREVANE").vida < Quien("BREVANE").vidaMaxima; }));
  EXPECT_EQ(Quien("TIRADOR").GetTransporte(), &Quien("NIDO"));
  Foto("lago_nido");
}

TEST_F(Lago, TheMachineGunnerGetsOutForWhoIsTooNearAndThenGoesBack) {
  Tirador().Alertarse();
  Lleva({660, 620});
  ASSERT_TRUE(Hasta([] { return !Quien("TIRADOR").GetTransporte(); }));
  EXPECT_FALSE(Tirador().Hace(IdActividad::ArmaEstatica));
  Lleva({100, 100});
  Tirador().FinDeRutina();
  EXPECT_TRUE(Hasta([] { return Quien("TIRADOR").GetTransporte(); }));
}
