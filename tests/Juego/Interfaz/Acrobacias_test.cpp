// The sample's tower, cable and pond, played with the mouse.
#include "EntornoInterfaz.h"
#include "Juego/Comportamientos/ComporUsuario.h"
#include "Juego/Comportamientos/DatosEscala.h"
#include "Juego/Escenario.h"
#include "Juego/Peaton/MotorPeaton.h"

class Acrobacias : public EntornoInterfaz {
 protected:
  void SetUp() override {
    EntornoInterfaz::SetUp();
    ASSERT_TRUE(Arranca());
    gestorAplicacion->PideArrancaMision({.nombre = "TORRE", .carpeta = "IS"});
    Frames(4);
    ASSERT_NE(partida, nullptr);
    gestorAplicacion->dibujar = false;
    if (Seleccion().empty()) Clic(Pixel("BREVANE"));
  }

  static Bicho& El() { return Quien("BREVANE"); }
  static MotorPeaton& Piernas() { return *El().motor->Peaton(); }
  static bool Ocioso() { return !dynamic_cast<ComporUsuario&>(*El().GetComportamiento()).GetAccionEnCurso(); }
  static bool Quieto() { return Piernas().GetEstado() != EstadoMotor::EnMarcha; }
  static PosicionMundo En(float x, float y) {
    Sector* sector = El().GetSector()->escenario->GetSectorEnPunto({x, y});
    return {sector->EnSuelo({x, y}), sector};
  }
  static void Ordena(VerboOrden verbo, Operandos operandos = {}) {
    partida->ordenes.Emite(El(), {verbo, false, 0, operandos});
  }

  template <class F>
  testing::AssertionResult Llega(const F& condicion) {
    Frames(2);
    for (int i = 0; i < 1500 && !condicion(); ++i) partida->Actualiza(true);
    Frames(2);
    if (condicion()) return testing::AssertionSuccess();
    const Vector3& p = El().GetPosicion();
    return testing::AssertionFailure()
           << "state " << Piernas().GetEstadoPeaton() << " at " << p.x << " " << p.y << " " << p.z;
  }
  testing::AssertionResult DePieA(float z) {
    return Llega(
        [z] { return Ocioso() && El().estadoFisico == EstadoFisico::Andando && El().GetPosicion().z == z; });
  }
  static void GrabaYCarga() {
    ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
    for (int i = 0; i < 20; ++i) partida->Actualiza(true);
    const Vector3 despues = El().GetPosicion();
    ASSERT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
    for (int i = 0; i < 20; ++i) partida->Actualiza(true);
    EXPECT_EQ(El().GetPosicion(), despues);
  }
};

TEST_F(Acrobacias, AFacadeIsClimbedRoundItsCornerToTheRoofAndDownAgain) {
  Clic(Pixel(Vector3{200, 300, 60}));
  ASSERT_TRUE(Llega([] { return El().GetPosicion().z > 40; }));
  Clic(Pixel(Vector3{260, 360, 50}));
  ASSERT_TRUE(Llega([] { return El().personaje->fachada == 2 && Quieto(); }));
  EXPECT_NEAR(El().GetPosicion().x, 272, 0.5);
  Foto("fachada");
  Ordena(VerboOrden::SUBE_POR_PARED);
  ASSERT_TRUE(DePieA(120));
  Clic(Pixel(Vector3{180, 300, 60}));
  ASSERT_TRUE(Llega([] { return Piernas().GetFachada() != nullptr; }));
  GrabaYCarga();
  ASSERT_TRUE(DePieA(0));
  Clic(Pixel(Vector3{180, 300, 60}));
  EXPECT_TRUE(DePieA(120)) << "in one go";
}

TEST_F(Acrobacias, TheCableLeadsFromOnePoleToTheOther) {
  Clic(Pixel("POSTE1"));
  ASSERT_TRUE(Llega([] { return Piernas().GetCable() && Quieto(); }));
  Clic(Pixel("POSTE2"));
  ASSERT_TRUE(Llega([] { return El().GetPosicion().x > 320; }));
  Foto("cable");
  GrabaYCarga();
  ASSERT_TRUE(Llega([] { return Piernas().GetModo() == MODO_PALO && Quieto(); }));
  Ordena(VerboOrden::BAJA_POSTE);
  EXPECT_TRUE(DePieA(0));
  EXPECT_LT(Distancia("BREVANE", {460, 100, 0}), 30);
}

TEST_F(Acrobacias, WhoIsKilledOnTheCableFalls) {
  Clic(Pixel("POSTE1"));
  ASSERT_TRUE(Llega([] { return Piernas().GetCable() && Quieto(); }));
  Piernas().Inmoviliza();
  EXPECT_TRUE(Llega([] { return Piernas().GetEstadoPeaton() == EP_TENDIDO && El().GetPosicion().z == 0; }));
}

TEST_F(Acrobacias, TheHookIsThrownAndClimbed) {
  Clic(Boton("IT_GARFIO_S").value());
  Clic(Pixel(Vector3{170, 300, 90}));
  ASSERT_TRUE(Llega([] { return !El().TieneObjetoDeTipo(TipoBicho::GANCHO) && Ocioso(); }));
  ASSERT_TRUE(Quien("GARFIO").Datos<DatosEscala>()->usable);
  Clic(Pixel("GARFIO", 60));
  ASSERT_TRUE(Llega([] { return Piernas().GetGancho() && El().GetPosicion().z > 30; }));
  Foto("garfio");
  GrabaYCarga();
  ASSERT_TRUE(DePieA(120));
}

TEST_F(Acrobacias, OffTheBoardDownPastTheRockAndUpAgain) {
  Clic(Pixel("TRAMPOLIN", 2));
  ASSERT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Nadando && Ocioso(); }));
  Clic(Boton("IT_SUMERGIR_S").value());
  ASSERT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Buceando && El().GetEscenario() == 1; }));
  Ordena(VerboOrden::BUCEA_A_PUNTO, operandos::Punto{En(630, 370)});
  ASSERT_TRUE(Llega([] { return Distancia("BREVANE", {630, 370, 0}) < 30; }));
  Foto("buceo");
  Clic(Boton("IT_EMERGER_S").value());
  EXPECT_TRUE(Llega([] { return El().estadoFisico == EstadoFisico::Nadando && El().GetEscenario() == 0; }));
}

TEST_F(Acrobacias, TheWallIsLeantOnAndTheParachuteSetsHimDown) {
  BordeSector* pared = En(180, 290).sector->SalidaRayo({180, 290}, {0, 1}).borde;
  Ordena(VerboOrden::PEGATE_A_PARED, operandos::Borde{{{180, 300, 0}, pared->sector}, pared});
  ASSERT_TRUE(Llega([pared] { return El().personaje->paredActual == pared; }));
  Ordena(VerboOrden::DESPEGATE_DE_PARED, operandos::Punto{En(180, 200)});
  ASSERT_TRUE(Llega([] { return Ocioso() && Distancia("BREVANE", {180, 200, 0}) < 3; }));
  Ordena(VerboOrden::VE_A_PUNTO_EN_PARACAIDAS, operandos::Punto{En(180, 370)});
  EXPECT_TRUE(DePieA(120));
}
