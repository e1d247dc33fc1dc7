#include "EntornoGeometria.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/Impacto.h"
#include "Mundo/Bicho/Motor.h"
#include "Mundo/Suelo/Geometria.h"
#include "Mundo/Suelo/HuellaForma.h"
#include "Mundo/Suelo/LineaRoce.h"
#include "Mundo/Suelo/RejillaSectores.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Goes where it is put, and gives way when it is pushed.
struct Carro final : Motor {
  Carro() {
    solido = true;
    escalonMaximo = bajadaMaxima = 10;
  }
  using Motor::CorrigeContraParedes;
  using Motor::ResuelveMovimiento;

  float GetFactorVelocidad() const override { return marcha; }
  bool EnMovimientoLibre() const override { return marcha != 0; }
  float GetVelocidad() const override { return marcha; }
  Punto2 GetVectorVelocidad() const override { return {marcha, 0}; }
  bool FormaCabe(const FormaSimple& forma, const PosicionMundo& lugar, Angulo a) const override {
    return SectoresBajoForma(forma, lugar, a, filtroSector, escalonMaximo, false);
  }
  bool PoseValida(const PoseMotor& p) const override { return FormaCabe(*dueno->forma, p.lugar, p.angulo); }
  bool PuedeOcupar(PoseMotor& p) override { return PoseValida(p); }
  bool ChocaConForma(const PoseMotor& p, const Bicho& otro, const Vector3& donde, Angulo a) const override {
    return ChocanFormas(*dueno->forma, {p.lugar.punto, p.angulo}, *otro.forma, {donde, a});
  }
  bool ChocaConBicho(const PoseMotor& p, const Bicho& otro) const override {
    return ChocaConForma(p, otro, otro.GetPosicion(), otro.GetAngulo());
  }
  void RecibeEmpuje(const RegistroEmpuje& e) override {
    pose.lugar = {dueno->GetPosicion() + Vector3{e.velocidad.x, e.velocidad.y, 0}, dueno->GetSector()};
  }
  const PoseMotor* GetPose() const override { return &pose; }
  void AplicaPosicion(const PoseMotor& p) override { dueno->PonPosicion(p.lugar, p.angulo); }

  float marcha = 0;
  PoseMotor pose;
};

struct Testigo final : Comportamiento {
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override {
    if (codigo == CodigoMensaje::ATROPELLADO) tocados.push_back(parametro.Como<Bicho>());
    if (codigo == CodigoMensaje::AVISO_ATROPELLO) escapes.push_back(parametro.Como<PosicionMundo>()->punto);
    golpes += codigo == CodigoMensaje::IMPACTO;
  }
  std::vector<Bicho*> tocados;
  std::vector<Vector3> escapes;
  int golpes = 0;
};

class Contactos : public EntornoGeometria {
 protected:
  struct Movil {
    Bicho* bicho;
    Carro* motor;
    Testigo* oye;
  };
  Movil Mueve(const std::string& cuerpo, float x, float y, TipoColision clase = TipoColision::Peaton,
              std::string_view motor = "[ ]") {
    Movil m{&Planta(cuerpo, x, y, CHOC), new Carro, new Testigo};
    m.bicho->tipoColision = clase;
    m.bicho->motor.reset(m.motor);
    m.motor->LeerDefinicion(Lee(motor), *m.bicho);
    m.bicho->SetComportamiento(std::unique_ptr<Comportamiento>(m.oye));
    return m;
  }
  PoseMotor Pose(float x, float y, double grados = 0, Punto2 velocidad = {}) const {
    return {mates::DeGrados(grados), 0, En(x, y), velocidad};
  }
};

}  // namespace

TEST_F(Contactos, EachPairIsToldOnce) {
  Pavimenta({Losa(0, 0, 400, 400)});
  // The first two are in different cells, and the first is far from their border.
  const Movil a = Mueve(Cilindro(8), 42, 30), b = Mueve(Cilindro(8), 66, 30),
              c = Mueve(Cilindro(8), 90.1f, 30);
  Bicho& caja = Planta(Caja(10, 10), 105, 30, CHOC);
  const ZonaDeteccion& puerta = mundo->Geometria().CreaZonaEscena(*calle, {10, 30, 0}, 30, 1);
  mundo->Actualiza();
  EXPECT_THAT(a.oye->tocados, ElementsAre(b.bicho));
  EXPECT_THAT(b.oye->tocados, ElementsAre(a.bicho));
  EXPECT_THAT(c.oye->tocados, ElementsAre(&caja));
  EXPECT_THAT(c.motor->ContactosSolidos(), ElementsAre(&caja));
  EXPECT_THAT(puerta.bichos, ElementsAre(a.bicho));
  a.bicho->PonPosicion(En(200, 200), 0);
  mundo->Actualiza();
  EXPECT_THAT(puerta.bichos, IsEmpty());
}

TEST_F(Contactos, AVehicleWarnsThoseInItsWay) {
  for (const float cuesta : {0.0f, 0.5f}) {
    auto suelo = Losa(0, 0, 400, 400, 5);
    suelo.opciones = Sector::kTransitable;
    suelo.a = cuesta;
    Pavimenta({suelo});
    const Movil coche = Mueve(Caja(20, 10), 200, 200, TipoColision::Vehiculo, R"([
      .ZONA_AVISO_ATROPELLO_DELANTE ( ( 20 -20 ) ( 120 -20 ) ( 120 20 ) ( 20 20 ) ) .ARISTAS_ESCAPE_DELANTE ( ( 0 1 ) ( 3 2 ) )
      .ZONA_AVISO_ATROPELLO_DETRAS ( ( -20 -20 ) ( -120 -20 ) ( -120 20 ) ( -20 20 ) ) .ARISTAS_ESCAPE_DETRAS ( ( 0 1 ) ( 3 2 ) ) ])");
    const Movil delante = Mueve(Cilindro(8), 318, 205), detras = Mueve(Cilindro(8), 150, 195);
    for (const float marcha : {0.0f, 3.0f, -3.0f}) {
      coche.motor->marcha = marcha;
      coche.bicho->estado |= Bicho::kMovido;
      mundo->Actualiza();
    }
    EXPECT_THAT(delante.oye->escapes, ElementsAre(CercaDe(310, 220, 310 * cuesta + 5)));
    EXPECT_THAT(detras.oye->escapes, ElementsAre(CercaDe(150, 180, 150 * cuesta + 5)));
  }
}

TEST_F(Contactos, AMoverPushesOneWeakerAndDestroysWhatItRunsInto) {
  Pavimenta({Losa(0, 0, 400, 400)});
  const Movil tanque =
      Mueve(Cilindro(20), 100, 100, TipoColision::VehiculoPesado, "[ .DESTRUYE_POR_COLISION 1 ]");
  const Movil coche = Mueve(Cilindro(10), 131, 100, TipoColision::Vehiculo, "[ .DESTRUIBLE_POR_COLISION 1 ]");
  tanque.motor->marcha = 4;
  Motor::NuevaConsultaColision();
  EXPECT_FALSE(tanque.motor->ChocaConAlguien(Pose(104, 100, 0, {4, 0})));
  EXPECT_THAT(coche.bicho->GetPosicion(), CercaDe(135.4, 100, 0));
  EXPECT_EQ(coche.oye->golpes, 1);
  EXPECT_TRUE(tanque.motor->ChocaConAlguien(Pose(108, 100, 0, {4, 0}))) << "once in a query";
  Motor::NuevaConsultaColision();
  EXPECT_TRUE(coche.motor->ChocaConAlguien(Pose(129, 100, 0, {-9, 0})));
}

TEST_F(Contactos, BlockedStepsSlideAlongTheWall) {
  Pavimenta({Losa(0, 0, 400, 100), Losa(0, 100, 400, 200, 60)});
  const Movil punto = Mueve(".VOLCOLISION ( Punto [ .ALTURA 50 ] )", 197, 99);
  PoseMotor pose = Pose(200, 102);
  ASSERT_TRUE(punto.motor->ResuelveMovimiento(pose));
  EXPECT_THAT(pose.lugar.punto, CercaDe(200, 99.8, 0));
  EXPECT_EQ(pose.lugar.sector, S(0));
  EXPECT_EQ(pose.angulo, mates::DeGrados(1));

  const Movil rueda = Mueve(Cilindro(10), 197, 89);
  pose = Pose(200, 92);
  ASSERT_TRUE(rueda.motor->ResuelveMovimiento(pose));
  EXPECT_THAT(pose.lugar.punto, CercaDe(200, 89.9, 0));

  const Movil coche = Mueve(Caja(30, 10), 197, 80);
  coche.bicho->PonPosicion(En(197, 80), mates::DeGrados(18));
  pose = Pose(200, 82, 18);
  ASSERT_FALSE(coche.motor->PoseValida(pose));
  ASSERT_TRUE(coche.motor->ResuelveMovimiento(pose));
  EXPECT_TRUE(coche.motor->PoseValida(pose));
  EXPECT_LT(pose.angulo, mates::DeGrados(18));
  pose = Pose(200, 89, 18);
  EXPECT_FALSE(coche.motor->ResuelveMovimiento(pose)) << "too much of a turn";

  const LineaRoce linea{{400, 50, 0}, {0, 50, 0}};
  calle->RejillaDeSectores().AnadeLinea(linea);
  pose = Pose(200, 32, 18);
  Angulo objetivo = 0;
  coche.motor->CorrigeContraParedes(pose, pose.angulo, objetivo);
  EXPECT_NEAR(objetivo / mates::kUnidadesPorGrado, 15.26, 0.02);
  EXPECT_EQ(pose.angulo, objetivo);
}
