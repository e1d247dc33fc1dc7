// Cliffs, banks, walls to hide against, and poles, with the sample's own animations.
#include "Cuerpo/Peaton/EntornoPeaton.h"
#include "Mundo/Bicho/DatosPoste.h"

namespace {

class Bordes : public EntornoPeaton {
 protected:
  Bordes() { ani = "PROTA.ANI"; }

  static EscritorSEC::Suelo Agua(float x0, float x1) {
    auto suelo = Losa(x0, 0, x1, 200, 0);
    suelo.suelo = TipoSuelo::Agua;
    return suelo;
  }
  BordeSector& Entre(Punto2 a, Punto2 b) const {
    return *En(a.x, a.y).sector->BordeHacia(*En(b.x, b.y).sector);
  }
};

TEST_F(Bordes, LeapsOffACliffOntoWhateverLiesBelow) {
  const struct {
    EscritorSEC::Suelo abajo;
    float x;
    EstadoFisico postura;
  } casos[] = {{Losa(100, 0, 300, 200, 0), 113, EstadoFisico::Andando},
               {Losa(100, 0, 103, 200, 0), 102, EstadoFisico::Andando},
               {Agua(100, 300), 113, EstadoFisico::Nadando}};
  for (const auto& caso : casos) {
    Terreno({Losa(0, 0, 100, 200, 120), caso.abajo});
    MotorPeaton& motor = Peaton({90, 60}, 100);
    motor.SaltaPrecipicio(Entre({50, 50}, {101, 50}));
    const Recorrido salto = Espera(motor);
    EXPECT_EQ(salto.estados.contains(EP_CAIDA_AL_AGUA), caso.postura == EstadoFisico::Nadando);
    EXPECT_TRUE(HaLlegado(motor, {caso.x, 60}, 4));
    EXPECT_EQ(motor.Dueno()->GetPosicion().z, 0);
    EXPECT_EQ(motor.Dueno()->GetSector(), En(101, 60).sector);
    EXPECT_EQ(motor.Dueno()->estadoFisico, caso.postura);
  }
}

TEST_F(Bordes, EveryWayIntoTheWaterEndsSwimmingAtItsPoint) {
  Terreno({Losa(0, 0, 100, 200, 0), Agua(100, 300)});
  const std::function<void(MotorPeaton&)> entradas[] = {
      [this](auto& m) { m.Zambullete(En(99, 100), 0); },
      [this](auto& m) {
        m.EntraAlAgua(En(99, 100), Grados(90), {149, 100, 0}, 0, true);
      },
      [this](auto& m) {
        m.EntraAlAgua(En(99, 100), 0, {149, 100, 0}, 0, false);
      }};
  for (const auto& entra : entradas)
    for (const char* claves : {"", ".COMIENZAAGACHADO 1"}) {
      MotorPeaton& motor = Peaton({90, 100}, 0, claves);
      entra(motor);
      Espera(motor);
      EXPECT_TRUE(HaLlegado(motor, {149, 100}));
      EXPECT_EQ(motor.Dueno()->estadoFisico, EstadoFisico::Nadando);
      EXPECT_EQ(motor.Dueno()->forma->altura, 10);
    }
}

TEST_F(Bordes, SidlesAlongAWallAndRoundItsCorner) {
  auto casa = Losa(100, 100, 200, 200, 100);
  casa.opciones = Sector::kPlano;
  Terreno({Losa(0, 0, 100, 100, 0), Losa(100, 0, 200, 100, 0), Losa(0, 100, 100, 200, 0), casa});
  BordeSector& pared = Entre({150, 50}, {150, 150});
  MotorPeaton& motor = Peaton({150, 90});
  motor.PegateAPared(pared);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  patio->MarcaParedesSolidas(false, false);
  motor.PegateAPared(pared);
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {150, 99.9f}, 0.01f));
  EXPECT_EQ(motor.Dueno()->estadoFisico, EstadoFisico::PegadoPared);

  motor.AndaPegadoAPared({95, 150, 0});
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {99.9f, 150}, 1.5f));
  EXPECT_LT(ErrorRumbo(motor.Dueno()->GetAngulo(), kMediaVuelta), Grados(1));
  motor.SalDeEstadoFisico();
  motor.AndaAPunto({50, 150, 0}, kAndar, 0);
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {50, 150}));

  MotorPeaton& reptador = Peaton({150, 90}, 0, ".COMIENZAAGACHADO 1");
  reptador.PegateAPared(pared);
  Espera(reptador);
  EXPECT_EQ(reptador.Dueno()->forma->altura, 40) << "he stands there";
}

TEST_F(Bordes, SwingsOutOverAnEdgeAndBackToTheSameSpot) {
  Terreno({Losa(0, 0, 100, 200, 0), Losa(100, 0, 200, 200, 0)});
  MotorPeaton& motor = Peaton({90, 100});
  motor.ColocaEnBorde(Entre({50, 50}, {150, 50}),
                      {true, ANIM_COGER, ANIM_SOLTAR, ANIM_TIRAR_CABEZA_T2, ANIM_PEGADO_PARED});
  Espera(motor);
  const PosicionMundo puesto = motor.Dueno()->GetLugar();
  motor.SalvaBorde();
  Espera(motor);
  EXPECT_TRUE(HaLlegado(motor, {50, 100}, 4));
  EXPECT_LT(ErrorRumbo(motor.Dueno()->GetAngulo(), 0), Grados(15));
  motor.RetrocedeDeBorde();
  Espera(motor);
  EXPECT_EQ(motor.Dueno()->GetLugar(), puesto);
  motor.DejaBorde();
  Ticks(5);
  EXPECT_EQ(Estado(*motor.Dueno()), "QUIETO_DE_PIE");
}

TEST_F(Bordes, ClimbsAPoleAndComesDownOneWayOrAnother) {
  Terreno({Losa(0, 0, 200, 200, 0)});
  DatosPoste datos;
  datos.altura = 160;
  datos.posicionOclusor = {100, 100, 0};
  Bicho& poste = Obstaculo({100, 100}, "Cilindro [ .RADIO 3 .ALTURA 20 ]");
  poste.datosTipo = &datos;
  datos.bicho = &poste;
  const std::function<void(MotorPeaton&)> bajadas[] = {
      [](auto& m) { m.BajaPalo(); }, [](auto& m) { m.SalDeModo(); }, [](auto& m) { m.Inmoviliza(); },
      [](auto& m) {
        m.ApuntaEnPalo(), m.Gira(Grados(90), false), Espera(m), m.DejaDeApuntarEnPalo(), m.BajaPalo();
      }};
  for (const auto& baja : bajadas) {
    MotorPeaton& motor = Peaton({100, 130}, 90);  // at its side
    motor.AgarraPalo(poste);
    Espera(motor);
    EXPECT_EQ(motor.Dueno()->GetAngulo(), 0);  // from behind it, and facing it
    motor.SubePalo();
    EXPECT_TRUE(Espera(motor).animaciones.contains("SUBIR_PALO"));
    EXPECT_EQ(motor.Dueno()->GetPosicion().z, 100);
    baja(motor);
    Espera(motor);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho);
    EXPECT_EQ(motor.Dueno()->GetPosicion().z, 0);
    EXPECT_NE(motor.GetModo(), MODO_PALO);
  }
  poste.datosTipo = nullptr;
}

}  // namespace
