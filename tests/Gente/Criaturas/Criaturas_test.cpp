// The components of a behaviour, on a creature that has nothing else.
#include "Base/utils/Matematica.h"
#include "Gente/Criaturas/MetaManejo.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "Mundo/Bicho/Marcas.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

struct Criatura final : Comportamiento {
  bool AsignarDueno(Bicho& bicho) override {
    movimiento.AsignarDueno(bicho);
    muerte.LeerDefinicion(true);
    muerte.AsignarDueno(bicho, &movimiento);
    return Comportamiento::AsignarDueno(bicho);
  }
  void QuitarDueno() override { movimiento.QuitarDueno(); }
  void Actualizar() override {
    muerte.Actualizar();
    movimiento.Actualizar();
  }

  GestorMovimiento movimiento;
  GestorMuerte muerte;
};

constexpr Marcha kAndando{{.movilidad = Movilidad::Aleman, .velocidad = 3}};

}  // namespace

class Criaturas : public EntornoPersonaje {
 protected:
  void Prepara(const std::string& otros = "") {
    ASSERT_TRUE(Empieza(Peaton("GUARDIA", 200, 200, ".BANDO ALEMAN") + otros));
    guardia = &Quien("GUARDIA");
    auto criatura = std::make_unique<Criatura>();
    movimiento = &criatura->movimiento;
    muerte = &criatura->muerte;
    guardia->SetComportamiento(std::move(criatura));
  }
  int HastaQueLlegue() {
    const int ticks = Hasta([this] { return movimiento->HaTerminado(); });
    EXPECT_EQ(movimiento->GetEstado(), EstadoMovimiento::Completado);
    return ticks;
  }

  Bicho* guardia = nullptr;
  GestorMovimiento* movimiento = nullptr;
  GestorMuerte* muerte = nullptr;
};

TEST_F(Criaturas, ItWaitsExactlySoLong) {
  Prepara();
  for (int ticks : {0, 1, 7}) {
    movimiento->EsperarTiempo(ticks);
    EXPECT_EQ(HastaQueLlegue(), ticks);
  }
}

TEST_F(Criaturas, ItTakesItsPostureWalksAndTurns) {
  Prepara();
  Marcha aRastras = kAndando;
  aRastras.postura = Postura::Agachado;
  ASSERT_TRUE(movimiento->IrAPosYGirar(En(260, 200), mates::DeGrados(90), aRastras));
  HastaQueLlegue();
  EXPECT_LT(DistanciaA(*guardia, 260, 200), 3);
  EXPECT_NEAR(mates::ARadianes(guardia->GetAngulo()), mates::kPi / 2, 0.02);
  EXPECT_EQ(guardia->estadoFisico, EstadoFisico::Agachado);
  EXPECT_FALSE(movimiento->IrAPos({}, aRastras));
  EXPECT_EQ(movimiento->GetEstado(), EstadoMovimiento::Fallido);
}

TEST_F(Criaturas, AWindowIsOneCreaturesWhileItStandsAtIt) {
  Prepara(Cosa("VENTANA", 200, 230));
  Bicho& ventana = Quien("VENTANA");
  Transfer datos;
  datos.bicho = &ventana;
  ventana.tipo = TipoBicho::VENTANA;
  ventana.datosTipo = &datos;

  for (const Postura postura : {Postura::VentanaAbajo, Postura::BuscandoEnVentana}) {
    datos.Ocupa();
    EXPECT_FALSE(movimiento->CambiarPostura(postura, &ventana));
    datos.Libera();
    movimiento->CambiarPostura(postura, &ventana);
    HastaQueLlegue();
    EXPECT_TRUE(datos.EstaOcupado());
    movimiento->IrAPos(En(260, 200), kAndando);
    EXPECT_FALSE(datos.EstaOcupado());
    HastaQueLlegue();
  }
  ventana.datosTipo = nullptr;
}

TEST_F(Criaturas, SuspendedItStandsUntilItIsResumed) {
  Prepara();
  movimiento->IrAPos(En(400, 200), kAndando);
  Corre(20);
  movimiento->Suspender();
  const Vector3 donde = guardia->GetPosicion();
  Corre(20);
  EXPECT_EQ(guardia->GetPosicion(), donde);
  movimiento->Reanudar();
  HastaQueLlegue();
  EXPECT_LT(DistanciaA(*guardia, 400, 200), 3);
}

TEST_F(Criaturas, TheNearestIsTheOneWithTheShortestWay) {
  Prepara();
  const PosicionMundo candidatos[]{En(530, 200), En(200, 700)};
  EXPECT_EQ(movimiento->IrAPosPorCamino(candidatos, kAndando), 1u);
  EXPECT_EQ(movimiento->LongitudCamino(En(500, 200), Movilidad::Aleman, 0), GestorMovimiento::kSinCamino);
  HastaQueLlegue();
  EXPECT_LT(DistanciaA(*guardia, 200, 700), 3);
}

TEST_F(Criaturas, ItFollowsAtSomebodysBackUntilHeIsGone) {
  Prepara(Personaje("BREVANE", 260, 200));
  movimiento->PegarseACulo(Quien(), Movilidad::Aleman, 0);
  VeA(260, 500);
  Corre(200);
  EXPECT_LT(DistanciaA(*guardia, 260, 475), 8);
  EXPECT_TRUE(movimiento->EnMarcha());
  mundo->EliminaBicho(Quien());
  Corre(2);
  EXPECT_EQ(movimiento->GetEstado(), EstadoMovimiento::Fallido);
}

TEST_F(Criaturas, TheHandlingPointDecidesWhereItGoes) {
  const struct {
    const char* manejo;
    ModoAproximacion modo;
    std::optional<Punto2> meta;
  } casos[]{
      {"", ModoAproximacion::General, {{292, 200}}},
      {"", ModoAproximacion::Montar, {{300, 200}}},
      {".PUNTOMANEJO [ .TIPO SOLIDO_SIMPLE ]", ModoAproximacion::Montar, {{284, 200}}},
      {".PUNTOMANEJO [ .TIPO SOLIDO_SIMPLE_ASEGURA_LLEGADA ]", ModoAproximacion::Coger, {{300, 200}}},
      {".PUNTOMANEJO [ .TIPO APROXIMACION ]", ModoAproximacion::Configurado, {}},
  };
  for (const auto& caso : casos) {
    SCOPED_TRACE(caso.manejo);
    Prepara(Cosa("CAJA", 300, 200, std::string(".ANGULO 40 ") + caso.manejo));
    const auto meta = CalculaMetaManejo(*guardia, Quien("CAJA"), caso.modo, Movilidad::Aleman);
    ASSERT_EQ(meta.has_value(), caso.meta.has_value());
    EXPECT_EQ(movimiento->IrAPuntoManejo(Quien("CAJA"), caso.modo, kAndando), meta.has_value());
    if (!meta) continue;
    EXPECT_LT(LongitudCuadrada(EnPlanta(meta->punto) - *caso.meta), 0.01);
    HastaQueLlegue();
    EXPECT_TRUE(guardia->EstaAlAlcanceDeManejo(Quien("CAJA")));
  }
}

TEST_F(Criaturas, WhoTouchesTwoBoatsSideBySideReachesBoth) {
  const auto barca = [](const std::string& token, int y) {
    return "[ .TOKEN " + token + " .POS [ .ESC YARD .XYZ ( 268 " + std::to_string(y) +
           " 0 ) ] .TIPOCOLISION VEHICULO .MOTOR ( MotorRuedas [ ] ) .LISTAS ( CHOC ESQU ) .VOLCOLISION ( "
           "Poligono [ .ALTURA 24 .VERTICES ( ( 60 10 ) ( 60 -10 ) ( -60 -10 ) ( -60 10 ) ) ] ) ] ";
  };
  Prepara(barca("UNA", 196) + barca("OTRA", 216));
  Corre(1);
  guardia->PonPosicion(En(203, 204), 0);
  for (const char* token : {"UNA", "OTRA"})
    EXPECT_TRUE(guardia->EstaAlAlcanceDeManejo(Quien(token))) << token;
}

TEST_F(Criaturas, TheKindOfDeathComesFromTheHitOrFromTheBody) {
  Prepara();
  const struct {
    TipoImpacto impacto;
    EstadoFisico fisico;
    TipoMuerte tipo;
    int vida;
  } casos[]{
      {TipoImpacto::Pistola, EstadoFisico::Andando, TipoMuerte::Normal, 66},
      {TipoImpacto::Pistola, EstadoFisico::PasandoCable, TipoMuerte::EnCable, 0},
      {TipoImpacto::Ametralladora, EstadoFisico::EnGancho, TipoMuerte::EnEscala, 25},
      {TipoImpacto::Frio, EstadoFisico::Andando, TipoMuerte::Congelado, 95},
      {TipoImpacto::Frio, EstadoFisico::Nadando, TipoMuerte::Nadando, 95},
      {TipoImpacto::Caida, EstadoFisico::Nadando, TipoMuerte::Explosion, 0},
      {TipoImpacto::Cocodrilo, EstadoFisico::Buceando, TipoMuerte::Buceando, 0},
  };
  for (const auto& caso : casos) {
    guardia->estadoFisico = caso.fisico;
    const GestorMuerte::Efecto efecto = muerte->CalcularEfectoImpacto({Impacto(caso.impacto)});
    EXPECT_EQ(efecto.tipo, caso.tipo);
    EXPECT_EQ(efecto.vida, caso.vida);
  }
}

TEST_F(Criaturas, HitsOnTheirWayAddUpAndADeadlyOneStands) {
  Prepara();
  for (int i = 0; i < 2; ++i)
    muerte->RecibirImpacto({.impacto = Impacto(TipoImpacto::Pistola), .retardo = 3});
  Corre(3);
  EXPECT_EQ(guardia->vida, 100);
  Corre(1);
  EXPECT_EQ(guardia->vida, 32);
  Corre(5);
  EXPECT_EQ(muerte->LeerMarca(), GestorMuerte::Marca::Acabado);
  EXPECT_EQ(muerte->LeerMarca(), GestorMuerte::Marca::Nada);

  muerte->RecibirImpacto({.impacto = Impacto(TipoImpacto::Cuchillo), .retardo = 3});
  muerte->RecibirImpacto({Impacto(TipoImpacto::Leve)});
  Corre(70);
  EXPECT_EQ(guardia->estado & Bicho::kFueraDeJuego, Bicho::kMuerto);
  EXPECT_TRUE(guardia->marcas & kMarcaCadaver);
}

TEST_F(Criaturas, WhoCatchesFireRunsFromItAndFallsThere) {
  Prepara(Cosa("LLAMA", 200, 180));
  muerte->RecibirImpacto({Impacto(TipoImpacto::Fuego), &Quien("LLAMA"), nullptr, Quien("LLAMA").GetLugar()});
  Hasta([this] { return guardia->estado & Bicho::kMuerto; });
  EXPECT_LT(DistanciaA(*guardia, 200, 350), 10);
  EXPECT_TRUE(guardia->estado & Bicho::kQuemado);
}

TEST_F(Criaturas, ThePostureChoosesTheWeaponsAnimations) {
  const struct {
    Postura postura;
    int arma;
    std::string_view saca, dispara;
  } casos[]{
      {Postura::Arrodillado, 7, "ARROD_APUNTAR_FUSIL", "ARROD_DISPARAR_FUSIL"},
      {Postura::Arrodillado, 5, "DESENFUNDAR_FUSIL", "DISPARAR_FUSIL"},
      {Postura::Arrodillado, 20, "ARROD_DESENFUNDAR_BAZOOKA", "DISPARAR_BAZOOKA"},
      {Postura::Arrodillado, 12, "", ""},
      {Postura::Tumbado, 10, "DESENFUNDAR_BAZOOKA_EN_TIERRA", "DISPARAR_BAZOOKA_EN_TIERRA"},
      {Postura::Agachado, 4, "TUMBADO_APUNTAR_PISTOLA", "DISPARAR_PISTOLA"},
      {Postura::ParapetadoDePie, 17, "APO_ALT_APUNTAR_Z", "DISPARAR_Z"},
      {Postura::MediaAltura, 11, "BUCEANDO_DESENFUNDAR_ARPON", "BUCEANDO_DISPARAR_ARPON"},
      {Postura::Normal, 21, "", "LANZA_GRANADA"},
      {Postura::Normal, 0, "", ""},
  };
  Bicho bicho;
  for (const auto& caso : casos) {
    bicho.estadoLogico.CambiaEstado(caso.postura);
    bicho.estadoLogico.arma = caso.arma;
    EXPECT_EQ(NombreAnimacion(bicho.estadoLogico.FilaArma().desenfundar), caso.saca);
    EXPECT_EQ(NombreAnimacion(bicho.estadoLogico.FilaArma().disparar), caso.dispara);
  }
}
