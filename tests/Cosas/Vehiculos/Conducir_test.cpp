#include "Base/utils/GestorNotacion.h"
#include "Cosas/Vehiculos/ComporVehiculo.h"
#include "Cosas/Vehiculos/GiroProgresivo.h"
#include "Cuerpo/Animadores/Animador.h"
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mision/Intendencia/Operaciones.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Escenario.h"

// The sample's drill ground, played with the mouse and the keys.
class Conducir : public EntornoInterfaz {
 protected:
  void SetUp() override {
    EntornoInterfaz::SetUp();
    Juega("COCHES");
  }

  void Monta(std::string_view vehiculo) {
    Senala(Pixel(vehiculo));
    ASSERT_EQ(CursorActual(), Cursor::Monta);
    Clic(Pixel(vehiculo));
    for (const Bicho* quien : Interfaz().GetSeleccion())
      ASSERT_TRUE(Hasta([&] { return quien->GetTransporte() == &Quien(vehiculo); }));
    Frames(2);
  }
  void Pulsa(std::string_view elemento) {
    const auto boton = Boton(elemento);
    ASSERT_TRUE(boton) << elemento;
    Clic(*boton);
    Frames(3);
  }
  static EstadoVehiculo Estado(std::string_view token) {
    return dynamic_cast<ComporVehiculo&>(*Quien(token).GetComportamiento()).Estados().GetEstado();
  }
  static bool Muerto(std::string_view token) { return Quien(token).estado & Bicho::kMuerto; }
};

TEST_F(Conducir, TwoBoardALorryRunAGuardOverAndGetOut) {
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("CONDUCTOR")});
  ASSERT_NO_FATAL_FAILURE(Monta("CAMION"));
  EXPECT_NE(Estado("CAMION"), ST_INACTIVO);

  const Vector3 meta{640, 180, 0};
  Senala(Pixel(meta));
  EXPECT_EQ(CursorActual(), Cursor::Conduce);
  Clic(Pixel(meta), kIzquierdo, 2);
  Frames(20);
  Foto("coches_camion");
  EXPECT_TRUE(Hasta([&] { return Distancia("CAMION", meta) < 10 && Estado("CAMION") == ST_RALENTI; }));
  EXPECT_TRUE(Hasta([] { return Muerto("GUARDIA"); }));
  EXPECT_LT(Distancia("CONDUCTOR", meta), 50);

  ASSERT_NO_FATAL_FAILURE(Pulsa("IT_SALIR_M"));
  for (const char* token : {"BREVANE", "CONDUCTOR"}) {
    EXPECT_FALSE(Quien(token).GetTransporte());
    EXPECT_TRUE(Quien(token).EsVisible() && Quien(token).GetSector());
  }
  EXPECT_TRUE(Hasta([] { return Estado("CAMION") == ST_INACTIVO; }));
  Foto("coches_fuera");
}

TEST_F(Conducir, TheMissionAlsoTakesWhoIsJustGettingOut) {
  for (int i = 0; PlazaHabitaculo* const plaza = Quien("CAMION").habitaculo->GetPlaza(i); ++i) {
    plaza->salidas.filas[static_cast<size_t>(EstadoFisico::Andando)] = ANIM_ANDAR;
    plaza->posDentro.z = 0;
  }
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  ASSERT_NO_FATAL_FAILURE(Monta("CAMION"));
  UsaHabitaculo& asiento = *Quien("BREVANE").usaHabitaculo;
  const PlazaHabitaculo& plaza = *asiento.GetPasajero()->plaza;
  ASSERT_TRUE(asiento.HacerAccionPredefinida(SalidaPredefinida::Andando));
  Frames(2);
  ASSERT_TRUE(asiento.Saliendo());

  OperTeletransporta teletransporta;
  Oper& manda = teletransporta;
  ASSERT_TRUE(manda.Lee(gestorNotacion->LeeTexto("[ .BICHO BREVANE .POS ( 500 400 0 ) ]")->Raiz()));
  manda.Ejecuta();
  Frames(60);
  EXPECT_LT(Distancia("BREVANE", {500, 400, 0}), 1);
  EXPECT_FALSE(plaza.ocupada || Quien("BREVANE").GetTransporte());
}

TEST_F(Conducir, TheKeysSteerToTheSideTheyNameAndASavedGameGoesOnTheSame) {
  ASSERT_NO_FATAL_FAILURE(Monta("CAMION"));
  ASSERT_NO_FATAL_FAILURE(Pulsa("IT_TECLADOOFF_S"));
  for (const int tecla : {tecla::kArriba, tecla::kIzquierda}) plataforma::Inyecta({Suceso::Tecla, tecla});
  Frames(15);
  EXPECT_GT(Quien("CAMION").GetPosicion().x, 320);
  EXPECT_GT(static_cast<int32_t>(Quien("CAMION").GetAngulo()), static_cast<int32_t>(mates::DeGrados(15)));
  for (const int tecla : {tecla::kArriba, tecla::kIzquierda})
    plataforma::Inyecta({Suceso::SueltaTecla, tecla});
  Frames(1);

  ASSERT_TRUE(partida->Graba("COCHES.SAV"));
  const auto tick = partida->GetTick() + 20;
  const auto suma = [&] {
    EXPECT_TRUE(Hasta([&] { return partida->GetTick() == tick; }));
    return partida->GetSuma();
  };
  const uint32_t seguida = suma();
  gestorAplicacion->PideCargaPartida("COCHES.SAV");
  Frames(2);
  ASSERT_LT(partida->GetTick(), tick);
  EXPECT_EQ(suma(), seguida);
}

TEST_F(Conducir, WhoHasBackedInOneGearSteersAsEverInAnother) {
  ASSERT_NO_FATAL_FAILURE(Monta("CAMION"));
  ASSERT_NO_FATAL_FAILURE(Pulsa("IT_TECLADOOFF_S"));
  Motor& motor = *Quien("CAMION").motor;
  const auto gira = [&](uint32_t controles) {
    const Angulo antes = Quien("CAMION").GetAngulo();
    for (int i = 0; i < 12; ++i) {
      motor.AplicaControles(controles);
      Frames(1);
    }
    return static_cast<int32_t>(Quien("CAMION").GetAngulo() - antes);
  };
  EXPECT_LT(gira(Motor::kRetrocede | Motor::kIzquierda), 0);
  EXPECT_GT(gira(Motor::kAvanza | Motor::kExtra | Motor::kIzquierda), 0);
  EXPECT_LT(gira(Motor::kRetrocede | Motor::kExtra | Motor::kIzquierda), 0);
}

TEST_F(Conducir, ATankTurnsToItsGoalAndItsGunnerWrecksALorry) {
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("CONDUCTOR")});
  ASSERT_NO_FATAL_FAILURE(Monta("TANQUE"));
  const Vector3 meta{380, 330, 0};
  Clic(Pixel(meta));
  EXPECT_TRUE(Hasta([&] { return Distancia("TANQUE", meta) < 10; }));

  Bicho& artillero = *Quien("TANQUE").habitaculo->GetPlaza(1)->pasajero->bicho;
  Interfaz().SeleccionaLista({&artillero});
  Frames(2);
  ASSERT_NO_FATAL_FAILURE(Pulsa("IT_INT_EXT_VEHICULO_S"));
  EXPECT_TRUE(artillero.EsVisible());
  EXPECT_EQ(artillero.animador->GetAnimacionActual(), ANIM_QUIETO_DE_PIE) << "he came walking";
  CamaraVisor& camara = partida->GetVentanas()->Visores().Activo()->camara;
  const Punto2 centro = camara.Centro(), lejos{940, 640};
  Quien("GUARDIA").MueveA({{lejos.x, lejos.y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto(lejos)}, 0);
  camara.CentraEn(Quien("GUARDIA").GetPosicion());
  Frames(2);
  Senala(Pixel("GUARDIA"));
  EXPECT_EQ(CursorActual(), Cursor::NoCanon) << "out of range";
  camara.CentraEn(centro);
  Frames(2);

  const Vector3 blanco{580, 480, 0};
  Senala(Pixel(blanco));
  EXPECT_EQ(CursorActual(), Cursor::Canon);
  Clic(Pixel(blanco));
  const auto& tanque = *Quien("TANQUE").Datos<DescriptorVehiculo>();
  Frames(3);
  ASSERT_TRUE(Hasta([&] { return !tanque.apuntando; }));
  Frames(2);
  Foto("coches_disparo");
  EXPECT_TRUE(Hasta([] { return Muerto("AVERIADO"); }, 40));
  Frames(3);
  mundo->Reglas().flags.Pon("FL_LOGRADO", false);  // that was the lesson's aim: here it goes on
  EXPECT_TRUE(Hasta([&] { return tanque.torreta->GetAngulo() == 0; }));
  Foto("coches_restos");

  EnviaImpacto(Quien("TANQUE"),
               {Impacto(TipoImpacto::Explosion, 3), nullptr, nullptr, Quien("TANQUE").GetLugar()});
  EXPECT_TRUE(Hasta([] { return Muerto("BREVANE") && Muerto("CONDUCTOR"); }));
  EXPECT_EQ(Quien("TANQUE").habitaculo->NumPasajeros(), 0);
}

TEST_F(Conducir, ATankTakenOutOfPlayStillSeatsWhoGetsInButDoesntStart) {
  Bicho& conductor = Quien("CONDUCTOR");
  Quien("TANQUE").Mensaje(CodigoMensaje::RETIRADO_DEL_JUEGO);
  ASSERT_TRUE(conductor.usaHabitaculo->EntrarEn(Quien("TANQUE"), true));
  EXPECT_EQ(conductor.estadoFisico, EstadoFisico::EnHabitaculo);
  EXPECT_EQ(Estado("TANQUE"), ST_INACTIVO);
}

TEST_F(Conducir, ABrokenLorryMovesOnceRepairedAndAWalkTakesItsDriverOut) {
  Bicho& mecanico = Quien("CONDUCTOR");
  Bicho& camion = Quien("AVERIADO");
  const auto ordena = [&](VerboOrden verbo, Operandos operandos, int frames) {
    partida->ordenes.Emite(mecanico, {verbo, true, 0, operandos});
    Frames(frames);
  };
  const Vector3 origen = camion.GetPosicion();
  const operandos::Punto meta{{{590, 640, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({590, 640})}};
  mecanico.MueveA({{540, 480, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({540, 480})}, 0);
  for (const bool reparado : {false, true}) {
    ordena(VerboOrden::MONTA_VEHICULO, operandos::Objetivo{&camion}, 40);
    ASSERT_EQ(mecanico.GetTransporte(), &camion);
    ordena(VerboOrden::CONDUCE_A_PUNTO, meta, 10);
    EXPECT_EQ(camion.GetPosicion() != origen, reparado);
    if (!reparado) ordena(VerboOrden::REPARA_VEHICULO, operandos::Objetivo{&camion}, 80);
  }
  ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{Quien("BREVANE").GetLugar()}, 2);
  const Vector3 parado = camion.GetPosicion();
  EXPECT_TRUE(Hasta([] { return Distancia("CONDUCTOR", Quien("BREVANE").GetPosicion()) < 40; }));
  EXPECT_EQ(camion.GetPosicion(), parado);
}

// A tank takes an order to a place close by for done, and so has to make room for itself farther off. And a
// wall that it grazes turns it aside. A lorry can't turn where it stands.
TEST_F(Conducir, ATankAndALorryGetPastWallsToTheirGoals) {
  const auto en = [](Punto2 p) {
    return PosicionMundo{{p.x, p.y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto(p)};
  };
  ASSERT_TRUE(Quien("CONDUCTOR").usaHabitaculo->EntrarEn(Quien("TANQUE"), true));
  ASSERT_TRUE(Quien("BREVANE").usaHabitaculo->EntrarEn(Quien("CAMION"), true));
  Frames(2);
  const struct {
    const char *conductor, *vehiculo;
    Punto2 desde;
    double grados;
    Punto2 meta;
    float cerca;
  } kCasos[] = {{"CONDUCTOR", "TANQUE", {499, 65.2f}, 91, {290, 57}, 50},
                {"CONDUCTOR", "TANQUE", {380, 604}, 75, {740, 210}, 50},
                {"BREVANE", "CAMION", {944, 184}, 95, {286, 641}, 10}};
  for (const auto& caso : kCasos) {
    ASSERT_TRUE(Quien(caso.vehiculo).MueveA(en(caso.desde), mates::DeGrados(caso.grados)));
    const PosicionMundo meta = en(caso.meta);
    partida->ordenes.Emite(Quien(caso.conductor),
                           {VerboOrden::CONDUCE_A_PUNTO, false, 0, operandos::Punto{meta}});
    EXPECT_TRUE(Hasta([&] { return Distancia(caso.vehiculo, meta.punto) < caso.cerca; })) << caso.desde.x;
  }
}

struct Cabalgar : EntornoInterfaz {};

TEST_F(Cabalgar, AHorseGoesByTheKeysAloneAndTheLineOfAdviceSaysSo) {
  Empieza(R"(MACRO PERSONAJE TOKEN BREVANE X 340 Y 270 CONDUCE ( CABALLO ) ENDMACRO
      MACRO PERSONAJE TOKEN ESPIA X 500 Y 330 ENDMACRO
      [ .TOKEN HORSE .POS [ .ESC EXTERIOR .XYZ ( 380 270 0 ) ] .VOLCOLISION ( Cilindro [ .RADIO 20 .ALTURA 70 ] )
        .ZONASELECCION ( Cilindro [ .RADIO 20 .ALTURA 60 ] ) .PUNTOMANEJO [ .TIPO APROXIMACION ]
        .TIPOCOLISION VEHICULO .MOTOR ( MotorRuedas [ ] )
        .HABITACULO [ .TIPO CABALLO .DATOS ( [ .FLAGS ( COND PINT ) ] ) ]
        .COMPORTAMIENTO ( ComporCaballo [ .VEL [ .NORMAL 3 .GIRO 3 ] .TIPO_RECEPCION_IMPACTO ENERGIA
          .GESTOR_PASAJEROS [ .TIPO CAMION ] .GESTOR_ANIMACIONES [ .TIPO CABALLO ] ] )
        .LISTAS ( SELE VISI CHOC EJEC ) ])");
  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Frames(2);
  Clic(Pixel("HORSE"));
  ASSERT_TRUE(Hasta([] { return Quien("BREVANE").GetTransporte() == &Quien("HORSE"); }));
  Frames(5);

  const Vector3 cuadra = Quien("HORSE").GetPosicion(), fuera{480, 400, 0};
  Clic(Pixel(fuera));
  EXPECT_EQ(CursorActual(), Cursor::SoloTeclas);
  EXPECT_NE(Interfaz().Consejo().find("arrow keys"), std::string::npos) << Interfaz().Consejo();
  Frames(40);
  EXPECT_LT(Distancia("HORSE", cuadra), 1);
  Foto("caballo");
  Tecla('V');
  plataforma::Inyecta({Suceso::Tecla, tecla::kArriba});
  EXPECT_TRUE(Hasta([&] { return Distancia("HORSE", cuadra) > 50; }));
  plataforma::Inyecta({Suceso::SueltaTecla, tecla::kArriba});
  Senala(Pixel("ESPIA"));
  EXPECT_EQ(CursorActual(), Cursor::Selecciona);
  Interfaz().SeleccionaLista({&Quien("BREVANE"), &Quien("ESPIA")});
  Senala(Pixel(fuera));
  EXPECT_EQ(CursorActual(), Cursor::Suelo) << "whoever is on foot walks there";
}
