#include "Mundo/Bicho/Motor.h"

#include <gmock/gmock.h>

#include "Base/utils/ElementoNotacion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Jugador/Partida/EntornoPartida.h"
#include "Mundo/Bicho/Bicho.h"

namespace {

// Tells which of its controls were called.
struct Conducido final : Motor {
  bool ActivaControlDirecto(const VelocidadesControl&) override { return IniciaControlDirecto(); }
  void SetVelocidadGiro(Angulo a) override { giro = a; }
  void ControlAvanza() override { diario += "forward "; }
  void ControlRetrocede() override { diario += "back "; }
  void ControlGiraIzquierda() override { diario += pestilloGiro ? "left as before " : "left "; }
  void ControlGiraDerecha() override { diario += pestilloGiro ? "right as before " : "right "; }
  void ControlAccion1() override { diario += "one "; }
  void ControlAccion2() override { diario += "two "; }
  void ControlCorrer() override { diario += "run "; }
  void ControlExtra() override { diario += "extra "; }
  bool EnPestillo() const { return pestilloGiro; }

  std::string Aplica(uint32_t controles) {
    diario.clear();
    AplicaControles(controles);
    return diario;
  }
  std::string diario;
  Angulo giro = 0;
};

}  // namespace

class MotorTest : public EntornoPartida {
 protected:
  MotorTest() {
    EXPECT_TRUE(
        Arranca(".BICHOS ( [ .TOKEN CAR .TIPOCOLISION VEHICULO .POS [ .ESC YARD .XYZ ( 100 200 50 ) ] ]"
                " [ .TOKEN MAN .TIPOCOLISION PEATON .POS [ .ESC YARD .XYZ ( 300 200 50 ) ] ] )"));
    coche = mundo->BuscaBichoPorToken("CAR");
    hombre = mundo->BuscaBichoPorToken("MAN");
  }
  Bicho *coche, *hombre;
};

TEST_F(MotorTest, KeysBecomeControls) {
  Conducido motor;
  EXPECT_TRUE(motor.ActivaControlDirecto({}));
  EXPECT_FALSE(motor.ActivaControlDirecto({})) << "it is on already";
  EXPECT_EQ(motor.Aplica(Motor::kAvanza | Motor::kDerecha | Motor::kCorrer | Motor::kExtra),
            "run extra forward right ");
  EXPECT_EQ(motor.Aplica(Motor::kRetrocede | Motor::kIzquierda | Motor::kAccion1), "back left one ");
  EXPECT_EQ(motor.Aplica(0x3F), "") << "opposite keys cancel each other";
  EXPECT_EQ(motor.Aplica(Motor::kAccion2), "two ");
  EXPECT_TRUE(motor.DesactivaControlDirecto());
  EXPECT_FALSE(motor.DesactivaControlDirecto());
  motor.SetVelocidadGiroGrados(2);
  EXPECT_EQ(motor.giro, 23860929u);
}

TEST_F(MotorTest, ATurnRightAfterReversingGoesOnAsWhenReversing) {
  for (const auto& [ticks, texto] : {std::pair{1, "left as before "}, {2, "left "}}) {
    Conducido motor;
    motor.ActivaControlDirecto({});
    motor.Aplica(Motor::kRetrocede);
    for (int i = 0; i < ticks; ++i) partida->Actualiza(true);
    EXPECT_EQ(motor.Aplica(Motor::kIzquierda), texto) << ticks;
  }

  Conducido motor;
  motor.ActivaControlDirecto({});
  motor.Aplica(Motor::kRetrocede);
  motor.Aplica(Motor::kDerecha);
  motor.Actualiza();
  EXPECT_TRUE(motor.EnPestillo());
  motor.Actualiza();
  EXPECT_FALSE(motor.EnPestillo()) << "two ticks after the last control";
  motor.Aplica(Motor::kRetrocede);
  motor.Aplica(Motor::kDerecha);
  motor.Aplica(0);
  EXPECT_FALSE(motor.EnPestillo()) << "the turn has ended";
}

TEST_F(MotorTest, KeepsTheContactsOfOneTick) {
  for (Bicho* bicho : {coche, hombre}) {
    bicho->motor = std::make_unique<Motor>();
    bicho->motor->AsignaBicho(*bicho);
  }
  coche->motor->AnotaContacto(*hombre);
  hombre->motor->AnotaContacto(*coche);
  coche->motor->AnotaContactoSolido(*hombre);
  EXPECT_TRUE(coche->motor->Contactos().empty()) << "a man is nothing to a car";
  EXPECT_EQ(hombre->motor->Contactos().size(), 1u);
  coche->motor->Actualiza();
  EXPECT_TRUE(coche->motor->ContactosSolidos().empty());

  mundo->EliminaBicho(*coche);
  partida->Actualiza(true);
  EXPECT_EQ(hombre->motor->Contactos()[0].Get(), nullptr) << "it has died since";
}

TEST_F(MotorTest, ASavedGameGivesItBack) {
  const auto arbol = notacion.LeeTexto("[ .DESTRUYE_POR_COLISION 1 .DESTRUIBLE_POR_COLISION 2 ]");
  Conducido motor, cargado;
  ASSERT_TRUE(motor.LeerDefinicion(arbol->Raiz(), *hombre));
  motor.ActivaControlDirecto({});
  motor.Aplica(Motor::kRetrocede);
  motor.AnotaContacto(*coche);
  motor.AnotaContactoSolido(*coche);
  motor.AnotaExplosion({.radio = 3, .semialtura = 4, .lugar = coche->GetLugar(), .enDummy = true});

  FlujoEscritura antes, despues;
  motor.Serializa(antes);
  FlujoLectura lectura({antes.Datos().begin(), antes.Datos().end()});
  cargado.Serializa(lectura);
  ASSERT_FALSE(lectura.Fallo()) << lectura.Motivo();
  EXPECT_EQ(lectura.Restan(), 0u);
  EXPECT_EQ(cargado.Contactos()[0].Get(), coche);
  EXPECT_EQ(cargado.Explosiones()[0].lugar, coche->GetLugar());
  EXPECT_EQ(cargado.Aplica(Motor::kDerecha), "right as before ");
  EXPECT_EQ(motor.Aplica(Motor::kDerecha), "right as before ");
  cargado.Serializa(despues);
  antes = {};
  motor.Serializa(antes);
  EXPECT_TRUE(std::ranges::equal(antes.Datos(), despues.Datos()));
}
