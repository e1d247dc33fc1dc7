// Knife, firearms and grenades, and what is done with the body afterwards.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/Blancos.h"
#include "Cosas/Armas/Disparador.h"
#include "Cosas/Armas/EntornoArmas.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/ReferenciaPosicionBicho.h"
#include "Mundo/Bicho/Vista.h"

using Combate = EntornoArmas;
using enum VerboOrden;

TEST_F(Combate, ThePistolIsDrawnOnceFiredShotByShotAndPutAwayBeforeHeWalks) {
  const int32_t vida = Quien("PELELE").vida;
  Sobre(DISPARA_PISTOLA_A_BICHO, "PELELE");
  CompruebaGrabacion(5);
  Hasta([&] { return Quien("PELELE").vida < vida; });
  Corre(40);
  EXPECT_EQ(Quien("PELELE").vida, vida - 34);
  EXPECT_TRUE(Quien().personaje->accion & EstadoPersonaje::kApuntando);
  EXPECT_EQ(Quien().personaje->tienePistola, DatosArma::kSinFin);

  VeA(300, 200);
  Corre(4);
  EXPECT_LT(DistanciaA(Quien(), 300, 270), 1);
  HastaQueAcabe();
  EXPECT_LT(DistanciaA(Quien(), 300, 200), 4);
  EXPECT_EQ(Quien().personaje->armaDesenfundada, 0);
}

TEST_F(Combate, NoCartridgeIsSpentOutOfRangeAndAnEmptyRifleIsPutAway) {
  Coge("RIFLE");
  Ordena(DISPARA_RIFLECORTO_A_POSICION, operandos::Punto{En(840, 270)});
  Corre(100);
  EXPECT_EQ(Balas("RIFLE"), 5);
  for (int32_t quedan = 4; quedan >= 0; --quedan) {
    Ordena(DISPARA_RIFLECORTO_A_POSICION, operandos::Punto{En(400, 220)});
    const int ticks = Hasta([&] { return Balas("RIFLE") == quedan; });
    EXPECT_GE(ticks, quedan == 4 ? 0 : 24) << "it reloads first";
  }
  HastaQueAcabe();
  Ordena(DESENFUNDA_RIFLECORTO);
  EXPECT_FALSE(Compor().GetAccionEnCurso());
}

TEST_F(Combate, AnEmptiedRifleIsLoadedAlsoFromSeveralMagazines) {
  Coge("RIFLE");
  for (const int balas : {2, 2}) {
    Bicho* cargador = PartirCargador(Quien("RIFLE"));
    ASSERT_TRUE(cargador);
    cargador->Datos<DatosMunicion>()->balas = balas;
    Quien().MeteObjeto(*cargador);
  }
  Quien("RIFLE").Datos<DatosMunicion>()->balas = 1;
  Ordena(DISPARA_RIFLECORTO_A_POSICION, operandos::Punto{En(400, 220)});
  Corre(60);
  EXPECT_EQ(Balas("RIFLE"), 4);
}

TEST_F(Combate, AStabbedManIsCarriedOffAndPutDown) {
  Sobre(ACUCHILLA, "PELELE");
  HastaQueAcabe();
  Corre(60);
  ASSERT_TRUE(Muerto("PELELE"));
  Quien("PELELE").clasesRecogida |= kRecogidaCuerpo;  // as a soldier's behaviour would

  Sobre(COGE_CADAVER, "PELELE");
  Hasta([] { return Quien().estadoFisico == EstadoFisico::LlevandoAlgo; });
  VeA(300, 230, true);
  CompruebaGrabacion(90);
  EXPECT_LT(DistanciaA(Quien("PELELE"), 300, 230), 5);
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::LlevandoAlgo);
  EXPECT_EQ(Quien().personaje->bichoCargado.Get(), &Quien("PELELE"));

  Ordena(AGACHATE);
  HastaQueAcabe();
  EXPECT_EQ(Quien().estadoFisico, EstadoFisico::Agachado);
  Ordena(LEVANTATE);
  VeA(380, 270);
  HastaQueAcabe();
  EXPECT_FALSE(Quien("PELELE").GetRemolcador());
  EXPECT_LT(DistanciaA(Quien("PELELE"), 300, 230), 40);
}

TEST_F(Combate, WithoutTheKnifeHeCannotStab) {
  EXPECT_TRUE(Quien().personaje->Sabe(Habilidad::Cuchillo));
  Quien().DejaObjetoEnSuelo(Quien("CUCHILLO"));
  Corre(1);
  EXPECT_FALSE(Quien().personaje->Sabe(Habilidad::Cuchillo));
  Sobre(ACUCHILLA, "PELELE");
  EXPECT_FALSE(Compor().GetAccionEnCurso());
}

TEST_F(Combate, AGrenadeKillsWhereItLandsAndIsGone) {
  Coge("GRANADA");
  Ordena(LANZA_GRANADA, operandos::Punto{En(480, 270)});
  Hasta([] { return !mundo->Armas().explosiones.empty(); });
  CompruebaGrabacion(10);
  EXPECT_TRUE(Muerto("PELELE"));
  EXPECT_FALSE(Muerto("BREVANE"));
  EXPECT_FALSE(mundo->BuscaBichoPorToken("OBJETO00000"));
  EXPECT_EQ(Quien("GRANADA").Datos<DatosCantidad>()->unidades, 2);
}

TEST_F(Combate, ABombWaitsUntilHeSetsItOff) {
  Coge("BOMBA");
  Ordena(PON_BOMBA_ACT_EN_POSICION, operandos::Punto{En(400, 270)});
  HastaQueAcabe();
  VeA(150, 270, true);
  CompruebaGrabacion(60);
  EXPECT_FALSE(Muerto("PELELE"));
  Ordena(ACTIVA_BOMBA_1);
  CompruebaGrabacion(15);
  EXPECT_TRUE(Muerto("PELELE"));
  EXPECT_FALSE(Muerto("BREVANE") || Quien("BOMBA").EsVisible());
}

TEST_F(Combate, TheEnemysMineGoesOffUnderHim) {
  EXPECT_FALSE(Quien("MINA").EsVisible());
  CompruebaGrabacion(1);
  EXPECT_EQ(Quien("MINA").GetSector()->minas, 1);
  VeA(200, 100, true);
  Hasta([] { return Muerto("BREVANE"); });
  EXPECT_EQ(Quien("MINA").GetSector()->minas, 0);
}

TEST_F(Combate, DisarmedAndLaidAgainTheMineWaitsForTheEnemy) {
  Quien("MINA").Mensaje(CodigoMensaje::MINA_OLFATEADA);
  Sobre(DESACTIVA_EXPLOSIVO, "MINA");
  Corre(2);
  Quien("MINA").Mensaje(CodigoMensaje::MINA_NO_OLFATEADA);  // the dog runs off meanwhile
  HastaQueAcabe();
  Coge("MINA");
  ASSERT_EQ(Quien("MINA").GetPortador(), &Quien());
  Ordena(PON_MINA_EN_POSICION, operandos::Punto{En(400, 270)});
  HastaQueAcabe();
  Quien("MINA").Mensaje(CodigoMensaje::ATROPELLADO, Quien());
  VeA(300, 270);
  HastaQueAcabe();
  EXPECT_TRUE(Quien("MINA").EsVisible());
  Quien("MINA").Mensaje(CodigoMensaje::ATROPELLADO, Quien("PELELE"));
  Corre(1);
  EXPECT_FALSE(Quien("MINA").EsVisible());
}

TEST_F(Combate, ABulletHitsOneOfTheOtherSideATickLater) {
  const Buzon &aliado = PonBuzon("BREVANE"), &enemigo = PonBuzon("PELELE");
  LanzaProyectil(Quien(), En(302, 270), Impacto(TipoImpacto::Pistola));
  LanzaProyectil(Quien(), En(440, 287), Impacto(TipoImpacto::Pistola));
  LanzaProyectil(Quien(), En(440, 289), Impacto(TipoImpacto::Pistola));
  Corre(1);
  EXPECT_TRUE(enemigo.codigos.empty());
  Corre(5);
  EXPECT_EQ(enemigo.codigos, std::vector{CodigoMensaje::IMPACTO});
  EXPECT_TRUE(aliado.codigos.empty());
}

TEST_F(Combate, InTheEnemysUniformHeStillShootsTheEnemy) {
  const Buzon& enemigo = PonBuzon("PELELE");
  Quien().SetBando(Bando::Aleman);
  LanzaProyectil(Quien(), En(440, 270), Impacto(TipoImpacto::Pistola));
  Corre(3);
  EXPECT_EQ(enemigo.codigos, std::vector{CodigoMensaje::IMPACTO});
}

static DummyBicho& Asoma(Bicho& bicho, const PosicionMundo& donde) {
  bicho.dummy = std::make_unique<DummyBicho>(bicho);
  bicho.dummy->ColocaEnLugar(donde, 0);
  bicho.dummy->Activa();
  return *bicho.dummy;
}

TEST_F(Combate, ABlastReachesHimOnceThroughHisDummy) {
  const Buzon& buzon = PonBuzon("BREVANE");
  Asoma(Quien(), En(470, 270));
  mundo->Armas().CreaExplosion(En(480, 270), TipoExplosion::MinaAntipersonal, nullptr);
  Corre(12);
  EXPECT_EQ(buzon.codigos, std::vector{CodigoMensaje::IMPACTO});
}

TEST_F(Combate, OnlyAHidingPlaceWithAFoeInItStopsABullet) {
  Bicho* tonel = CreaBichoDeTexto(Nombre32("TONEL"),
                                  ".BANDO NEUTRAL .VOLCOLISION ( Cilindro [ .RADIO 10 .ALTURA 30 ] ) "
                                  ".COMPORTAMIENTO ( ComporEscondite [ ] )",
                                  Quien(), En(300, 200));
  ASSERT_TRUE(tonel);
  Bicho* tras =
      CreaBichoDeTexto(Nombre32("TRAS"), ".BANDO NEUTRAL .VOLCOLISION ( Cilindro [ .RADIO 10 .ALTURA 30 ] )",
                       Quien(), En(305, 200));
  ASSERT_TRUE(tras);
  const Buzon& buzon = PonBuzon("TRAS");
  const auto impactosTras = [&](Bicho& tirador) {
    LanzaProyectil(tirador, En(300, 200), Impacto(TipoImpacto::Pistola));
    Corre(3);
    return std::ranges::count(buzon.codigos, CodigoMensaje::IMPACTO);
  };
  Corre(1);
  EXPECT_EQ(impactosTras(Quien("PELELE")), 1);
  tonel->Mensaje(CodigoMensaje::ESCONDE_EN, Quien());
  ASSERT_TRUE(Quien().escondite);
  EXPECT_EQ(impactosTras(Quien("PELELE")), 1);
}

TEST_F(Combate, AShotOutOfAWindowComesFromTheDouble) {
  struct Herido final : Comportamiento {
    void ProcesarMensaje(CodigoMensaje, ParametroMensaje parametro) override {
      if (const auto* golpe = parametro.Como<const Golpe>()) golpes.push_back(*golpe);
    }
    std::vector<Golpe> golpes;
  };
  Quien().SetComportamiento(std::make_unique<Herido>());
  const auto& golpes = static_cast<Herido&>(*Quien().GetComportamiento()).golpes;
  Escenario& casa = mundo->AnadeEscenario(HazEscenario("HOUSE", {Losa(0, 0, 100, 100)}));
  Bicho& tirador = Quien("PELELE");
  tirador.PonPosicion({{50, 50, 0}, casa.GetSectorEnPunto({50, 50})}, 0);
  Asoma(tirador, En(400, 220));
  const auto fusil = Disparo::Crea(TipoArma::AlemanFusil, tirador);
  fusil->Dispara({ObjetivoDisparo::Tipo::Entidad, Quien().GetLugar(), &Quien()});
  fusil->Dispara({ObjetivoDisparo::Tipo::Punto, Quien().GetLugar()});
  for (int i = 0; i < 2; ++i) mundo->Armas().ActualizaDisparos();
  ASSERT_EQ(golpes.size(), 2u);
  EXPECT_EQ(golpes[0].lugar.sector, En(400, 220).sector);
  EXPECT_EQ(golpes[1].atacante, nullptr);
  EXPECT_EQ(golpes[1].duenoDoble, &tirador);
  tirador.PonPosicion(En(440, 270), 0);
}

// The straw man with a trigger, but without eyes.
class Tirador : public EntornoArmas {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(EntornoArmas::SetUp());
    blanco = &PonBuzon("BREVANE");
    disparador.AsignarDueno(Quien("PELELE"));
  }
  int TicksHastaImpacto() {
    const size_t antes = blanco->codigos.size();
    int ticks = 0;
    for (; blanco->codigos.size() == antes && ticks < kNunca; ++ticks) disparador.Actualizar(), Corre(1);
    return ticks;
  }

  static constexpr int kNunca = 100;
  Disparador disparador;
  const Buzon* blanco = nullptr;
};

TEST_F(Tirador, AShotLeavesAfterTheAimingAndTheNextAfterTheReload) {
  EXPECT_EQ(disparador.NombreArmaSeleccionada(), "ALEMAN_FUSIL");
  ASSERT_TRUE(disparador.DispararAPunto(Quien().GetLugar()));
  EXPECT_EQ(TicksHastaImpacto(), 12);
  while (disparador.GetEstado() == Disparador::Estado::Disparando) disparador.Actualizar();
  ASSERT_TRUE(disparador.DispararAPunto(Quien().GetLugar()));
  EXPECT_EQ(TicksHastaImpacto(), 23);
  EXPECT_EQ(TicksHastaImpacto(), kNunca) << "one order, one shot";
}

TEST_F(Tirador, ItPrefersTheBetterWeaponAndMissesWhomItDoesNotSee) {
  disparador.SetArmaPropia(TipoBicho::PISTOLA);
  EXPECT_TRUE(disparador.SeleccionarMejorArma());
  EXPECT_EQ(disparador.GetTipoArma(), TipoArma::AlemanFusil);
  ASSERT_TRUE(disparador.DispararACriatura(Quien()));
  EXPECT_EQ(TicksHastaImpacto(), kNunca);

  Quien("PELELE").DejaObjetoEnSuelo(Quien("RIFLE2"));
  EXPECT_FALSE(disparador.DispararACriatura(Quien()));
  EXPECT_TRUE(disparador.SeleccionarArmaDisponible());
  EXPECT_EQ(disparador.NombreArmaVisible(), "pistola");
}

TEST_F(Tirador, AnAllyTakesHisPistolWhenHisMarksmansRifleIsEmpty) {
  Bicho& aliado = Quien("PELELE");
  aliado.DejaObjetoEnSuelo(Quien("RIFLE2"));
  aliado.SetBando(Bando::Aliado);
  Bicho& rifle = *CreaObjetoPorNombre("RIFLEFRANCOAL", aliado);
  ASSERT_TRUE(aliado.MeteObjeto(rifle));
  disparador.AsignarDueno(aliado, TipoBicho::PISTOLA);
  EXPECT_EQ(disparador.NombreArmaSeleccionada(), "ALIADO_FUSIL");
  rifle.Datos<DatosArma>()->balas = 0;
  EXPECT_TRUE(disparador.DispararAPunto(Quien().GetLugar()));
  EXPECT_EQ(disparador.NombreArmaSeleccionada(), "ALIADOSCRIPT_PISTOLA");
  disparador.AsignarDueno(aliado, TipoBicho::PISTOLA);
  EXPECT_EQ(disparador.NombreArmaSeleccionada(), "ALIADOSCRIPT_PISTOLA");
  disparador.AsignarDueno(aliado, TipoBicho::RIFLE_FRANCO);
  EXPECT_EQ(disparador.NombreArmaSeleccionada(), "ALIADO_FUSIL") << "one that is a part of him";
  EXPECT_TRUE(disparador.DispararAPunto(Quien().GetLugar()));
}

TEST_F(Tirador, ABurstFansOutSoThatOnlySomeOfItHits) {
  disparador.SetArmaPropia(TipoBicho::METRALLETA);
  ASSERT_TRUE(disparador.SeleccionarMejorArma() && disparador.DispararAPunto(Quien().GetLugar()));
  while (TicksHastaImpacto() < kNunca) continue;
  EXPECT_EQ(blanco->codigos.size(), 3u);
}

TEST_F(Tirador, OfAGrenadiersShotsFromAfarNoneIsLost) {
  disparador.SetArmaPropia(TipoBicho::GRANADA_GRANADERO);
  ASSERT_TRUE(disparador.SeleccionarArma(TipoArma::AlemanGranada));
  Quien("PELELE").PonPosicion(En(60, 270), 0);
  Quien().PonPosicion(En(560, 270), 0);  // his grenades fly for 50 ticks, and he fires every 40
  for (int i = 0; i < 250; ++i) {
    if (disparador.GetEstado() != Disparador::Estado::Disparando) disparador.DispararACriatura(Quien());
    disparador.Actualizar(), Corre(1);
  }
  EXPECT_EQ(blanco->codigos.size(), 5u);
}

TEST_F(Tirador, AMarksmanNeedsNoEyesButAFreeLine) {
  disparador.SetArmaPropia(TipoBicho::RIFLE_FRANCO);
  ASSERT_TRUE(disparador.SeleccionarMejorArma() && disparador.DispararACriatura(Quien()));
  EXPECT_EQ(blanco->codigos, std::vector{CodigoMensaje::IMPACTO});
}

TEST_F(Tirador, WhoIsSeenThroughHisDummyIsShotThroughItUnlessHeDrawsBack) {
  struct SoloDummies final : Vista {
    bool VeDummy(const DummyBicho&) const override { return true; }
  };
  Quien("PELELE").vista = std::make_unique<SoloDummies>();
  Quien("PELELE").vista->RecuperaDueno(Quien("PELELE"));
  ReferenciaPosicionBicho visto;
  visto.SetContenedor(&Asoma(Quien(), En(400, 220)));
  ASSERT_TRUE(disparador.DispararABicho(visto));
  EXPECT_LT(TicksHastaImpacto(), kNunca);

  ASSERT_TRUE(disparador.DispararABicho(visto));
  Quien().dummy->Desactiva();
  EXPECT_EQ(TicksHastaImpacto(), kNunca);
}

struct CombateDeEspia : EntornoArmas {
  CombateDeEspia() : EntornoArmas("ESPIA") {}
};

TEST_F(CombateDeEspia, WhoHidesHasNothingToShootAt) {
  Quien("ESPIA").MueveA(En(290, 180), 0);
  const auto puede = [] {
    return PuedeAccionarSobreBicho(Quien("GUARDIA"), Quien("ESPIA"), TipoArmaPersonaje::Pistola);
  };
  Corre(2);
  EXPECT_TRUE(puede());
  Ordena(ESCONDETE, operandos::Objetivo{&Quien("TONEL")}, false, "ESPIA");
  Hasta([] { return Quien("ESPIA").escondite != nullptr; });
  Corre(2);
  EXPECT_FALSE(puede());
}
