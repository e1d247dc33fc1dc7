// From the request to the walker's feet.
#include <functional>
#include <random>

#include "Base/utils/FlujoMemoria.h"
#include "Mundo/Bicho/Comportamiento.h"
#include "Mundo/Bicho/DatosPuertaSector.h"
#include "Mundo/Bicho/DatosValla.h"
#include "Mundo/Caminos/EntornoCaminos.h"
#include "Mundo/Caminos/Medidas.h"
#include "Mundo/Geometria/GeometriaMundo.h"

using enum EstadoCamino;

namespace {

// Opens five ticks after it was asked to.
struct PuertaDePrueba : Comportamiento {
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override {
    if (codigo == CodigoMensaje::ABRE_PUERTA && !datos.bloqueada)
      datos.estadoPublico = DatosPuertaSector::Estado::Abriendo;
  }
  void Actualizar() override {
    if (datos.estadoPublico != DatosPuertaSector::Estado::Abriendo || ++ticks < 5) return;
    datos.estadoPublico = DatosPuertaSector::Estado::Abierta;
    datos.abierta = true;
    mundo->cambiosSectores.ActivaFlags(*dueno->GetSector(), Sector::kTransitable);
  }

  DatosPuertaSector datos;
  int ticks = 0;
};

}  // namespace

class Caminata : public EntornoCaminos {
 protected:
  static constexpr float kPaso = 3.5f;  // a walker stops when less than that is left

  void Empieza(const PosicionMundo& lugar) {
    quien = &Andarin(lugar);
    herramienta.AsignaBicho(*quien);
  }
  bool Pide(const PosicionMundo& destino, uint32_t flags = 0, Movilidad clase = Movilidad::Aliado) {
    return herramienta.BuscaCamino(destino,
                                   {.movilidad = clase, .flags = flags, .velocidad = kPaso, .holgura = 2});
  }
  EstadoCamino Corre(
      int ticks = 2000, const std::function<void()>& cadaTick = [] {}) {
    while (ticks-- && herramienta.GetEstado() == Siguiendo) {
      mundo->Actualiza();
      herramienta.Actualiza();
      cadaTick();
    }
    return herramienta.GetEstado();
  }
  testing::AssertionResult Llega(const PosicionMundo& destino, uint32_t flags = 0,
                                 Movilidad clase = Movilidad::Aliado) {
    if (!Pide(destino, flags, clase)) return testing::AssertionFailure() << "refused";
    const EstadoCamino estado = Corre();
    const Vector3& p = quien->GetPosicion();
    if (estado == Llegado && quien->GetSector() == destino.sector && Distancia(p, destino.punto) <= kPaso)
      return testing::AssertionSuccess();
    return testing::AssertionFailure() << "state " << static_cast<int>(estado) << " at " << p.x << ", " << p.y
                                       << " for " << destino.punto.x << ", " << destino.punto.y;
  }

  PuertaDePrueba& PonPuertaInterior() {
    Dibuja({"..#.."});
    Bicho& hoja = PonEn(En(2, 0));
    auto* puerta = new PuertaDePrueba;
    puerta->Activar();
    hoja.SetComportamiento(std::unique_ptr<Comportamiento>(puerta));
    hoja.datosTipo = &puerta->datos;
    puerta->datos.puntoLadoA = En(1, 0), puerta->datos.puntoLadoB = En(3, 0);
    hoja.GetSector()->opciones |= Sector::kPuertaInterior;
    mundo->AnadeBichoEscenario(hoja);
    mundo->RegistraBicho(hoja, EJEC);
    Empieza(En(0, 0));
    return *puerta;
  }

  PathTool herramienta;
  Bicho* quien = nullptr;
};

TEST_F(Caminata, ItWalksFromAnywhereToAnywhereInAMaze) {
  Dibuja({"......#.", ".####.#.", ".#....#.", ".#.####.", "........"});
  Empieza(En(0, 0));
  std::mt19937 azar(3);
  for (int i = 0; i < 60; ++i) {
    const PosicionMundo destino =
        EnPunto(0.5f + static_cast<float>(azar() % 399), 0.5f + static_cast<float>(azar() % 249));
    if (destino.sector->Es(Sector::kTransitable)) {
      ASSERT_TRUE(Llega(destino)) << i;
    }
  }
}

TEST_F(Caminata, ItGetsAroundBoxesAndBarrels) {
  Dibuja(std::vector<std::string>(6, "......"));
  Caja(EnPunto(103, 148), 12, 60);
  Caja(EnPunto(205, 47), 35, 15).PonPosicion(EnPunto(205, 47), mates::DeGrados(30));
  Obstaculo(EnPunto(198, 203), "Cilindro [ .RADIO 22 .ALTURA 40 ]");
  Empieza(En(0, 0));
  std::mt19937 azar(5);
  for (int i = 0; i < 200; ++i) {
    const PosicionMundo destino = En(static_cast<int>(azar() % 6), static_cast<int>(azar() % 6));
    if (destino.sector->GetObstaculoEnPunto(EnPlanta(destino.punto))) {
      EXPECT_FALSE(Pide(destino));
    } else {
      ASSERT_TRUE(Llega(destino)) << i;
    }
  }
}

// Side by side, around a corner, with a side on the border of two sectors, and in a row from wall to wall.
TEST_F(Caminata, ItGetsAroundThoseThatTouchOrStandOnAnEdge) {
  const std::vector<std::vector<Punto2>> sitios{{{110, 125}, {140, 125}},
                                                {{110, 125}, {140, 125}, {140, 155}, {140, 185}},
                                                {{135, 125}},
                                                {{115, 15}, {115, 45}, {115, 75}, {115, 105}, {115, 135}}};
  for (const auto& cajas : sitios) {
    Dibuja(std::vector<std::string>(5, "....."));
    for (const Punto2 p : cajas) Caja(EnPunto(p.x, p.y), 15, 15);
    Empieza(En(0, 0));
    std::mt19937 azar(9);
    for (int i = 0; i < 60; ++i) {
      const float x = 0.5f + static_cast<float>(azar() % 249), y = 0.5f + static_cast<float>(azar() % 249);
      const PosicionMundo destino = EnPunto(x, y);
      if (destino.sector->GetObstaculoEnPunto({x, y})) continue;
      EXPECT_TRUE(Llega(destino)) << i << " of " << cajas.size();
    }
  }
}

// They reach over edges and stand hard by walls, so that the side which looks nearer is often closed. A
// walker that others avoid cuts the edges that it passes, too.
TEST_F(Caminata, ItGetsAroundBarrelsAnywhereAlsoWhenItIsAnObstacleItself) {
  Dibuja({"......", ".#.##.", ".#....", "...#.#", ".#.#..", "......"});
  for (const auto& [x, y, radio] :
       {std::tuple{125.7f, 260.3f, 13}, {233.2f, 218.4f, 17}, {207.5f, 132.8f, 10}, {39.9f, 28.4f, 15}})
    Obstaculo(EnPunto(x, y), "Cilindro [ .RADIO " + std::to_string(radio) + " .ALTURA 40 ]");
  Empieza(En(2, 2));
  std::mt19937 azar(7);
  const auto coordenada = [&azar] { return 1 + static_cast<float>(azar() % 2980) / 10; };
  for (int i = 0; i < 160; ++i) {
    if (i == 80) mundo->RegistraBicho(*quien, ESQU);
    const float x = coordenada();
    const PosicionMundo destino = EnPunto(x, coordenada());
    if (destino.sector->Es(Sector::kTransitable) &&
        !destino.sector->GetObstaculoEnPunto(EnPlanta(destino.punto))) {
      ASSERT_TRUE(Llega(destino)) << i;
    }
  }
}

TEST_F(Caminata, WhatIsRefusedLeavesTheWalkAloneAndWhatFailsEndsIt) {
  Dibuja({"...#."});
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(En(2, 0)));
  EXPECT_FLOAT_EQ(herramienta.LongitudCamino(), 100);
  EXPECT_FALSE(Pide({En(1, 0).punto, En(2, 0).sector}));
  EXPECT_FALSE(herramienta.ExisteRuta(En(4, 0), Movilidad::Aliado, 0));
  EXPECT_FALSE(herramienta.BuscaCaminoSimple(En(4, 0), {}, false, false));
  EXPECT_EQ(Corre(5), Siguiendo);

  EXPECT_TRUE(Pide({En(2, 0).punto + Vector3{0, 0, 50}, En(2, 0).sector}));
  EXPECT_FALSE(Pide({En(2, 0).punto + Vector3{0, 0, 51}, En(2, 0).sector}));
  EXPECT_EQ(herramienta.GetEstado(), Fallo);
  EXPECT_TRUE(Pide(quien->GetLugar()));
  EXPECT_EQ(herramienta.GetEstado(), Llegado);

  ASSERT_TRUE(Pide(En(2, 0)));
  Corre(5);
  herramienta.Suspende();
  EXPECT_EQ(Corre(), Llegado);
  EXPECT_LT(quien->GetPosicion().x, 100);
}

TEST_F(Caminata, ItCrawlsOnlyWhereThereIsNoOtherWayAndGetsUpAgain) {
  constexpr uint32_t kAGatas = FL_USA_BUSQUEDA_ALTERNATIVA_SECTORES_SOLOAGACHADOS;
  Dibuja({".c..", "..#."});
  Empieza(En(0, 0));
  EXPECT_FALSE(Pide(En(3, 1)));
  ASSERT_TRUE(Pide(En(3, 1), kAGatas));
  EXPECT_EQ(Corre(2000,
                  [&] {
                    if (quien->GetSector()->Es(Sector::kSoloAgachado)) {
                      EXPECT_EQ(quien->estadoFisico, EstadoFisico::Agachado);
                    }
                  }),
            Llegado);
  EXPECT_EQ(quien->estadoFisico, EstadoFisico::Andando);

  Dibuja({".c.", "..."});
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(En(2, 0), kAGatas));
  EXPECT_GT(herramienta.LongitudCamino(), 110);
}

TEST_F(Caminata, ItClimbsALedgeAndJumpsAFence) {
  Dibuja({"..^^"});
  En(1, 0).sector->BordeHacia(*En(2, 0).sector)->opciones |= BordeSector::kEncaramable;
  Empieza(En(0, 0));
  EXPECT_FALSE(Pide(En(3, 0)));
  EXPECT_TRUE(Llega(En(3, 0), FL_USA_ENCARAMARSE));
  Caja(EnPunto(110, 25), 8, 8);
  quien->PonPosicion(En(0, 0), 0);
  EXPECT_TRUE(Llega(En(3, 0), FL_USA_ENCARAMARSE)) << "beside the crate";

  for (const char suelo : {'w', 'c'}) {  // nobody gets up onto these
    Dibuja({std::string("..") + suelo + "."});
    En(1, 0).sector->BordeHacia(*En(2, 0).sector)->opciones |= BordeSector::kEncaramable;
    Empieza(En(0, 0));
    EXPECT_FALSE(Pide(En(3, 0), FL_USA_ENCARAMARSE)) << suelo;
  }

  Dibuja({"..#.."});
  DatosValla datos;
  datos.posIni = {125, 0, 0}, datos.posFin = {125, 50, 0}, datos.altura = 20;
  Bicho& valla = PonEn(En(2, 0));
  valla.datosTipo = &datos;
  En(1, 0).sector->vallas.push_back({{98, 25, 0}, EnPunto(152, 25), &valla});
  Empieza(En(0, 0));
  EXPECT_TRUE(Llega(En(4, 0), FL_USA_VALLAS));

  Dibuja({"..#..", "..###"});  // a crate from wall to wall stands before it
  En(1, 0).sector->vallas.push_back({{98, 25, 0}, EnPunto(152, 25), &valla});
  Caja(EnPunto(70, 20), 4, 30);
  Empieza(En(0, 0));
  EXPECT_TRUE(Llega(En(4, 0), FL_USA_VALLAS)) << "round the crate";
}

TEST_F(Caminata, ItLeapsOffALedgeAndSwimsARiver) {
  Dibuja({"^^.."});
  Empieza(En(0, 0));
  EXPECT_FALSE(Pide(En(3, 0)));
  EXPECT_TRUE(Llega(En(3, 0), FL_USA_SALTO_DE_ACANTILADOS));

  Dibuja({".o~~o."});
  Empieza(En(0, 0));
  for (const int x : {5, 2, 0}) {
    EXPECT_TRUE(Llega(En(x, 0), 0, Movilidad::AliadoAnfibio));
    EXPECT_EQ(quien->estadoFisico, x == 2 ? EstadoFisico::Nadando : EstadoFisico::Andando);
  }

  Dibuja({"^^~~o.."});
  Empieza(En(0, 0));
  EXPECT_TRUE(Llega(En(6, 0), FL_USA_SALTO_DE_ACANTILADOS_A_AGUA, Movilidad::AliadoAnfibio));
  EXPECT_EQ(quien->estadoFisico, EstadoFisico::Andando);
}

TEST_F(Caminata, GroundThatClosesAheadInvalidatesThePath) {
  Dibuja({"....."});
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(En(4, 0)));
  Corre(28);
  ASSERT_EQ(quien->GetSector(), En(2, 0).sector);
  mundo->cambiosSectores.DesactivaFlags(*En(0, 0).sector, Sector::kTransitable);
  mundo->cambiosSectores.ActivaFlags(*En(3, 0).sector, Sector::kSombra);
  EXPECT_EQ(herramienta.GetEstado(), Siguiendo);
  mundo->cambiosSectores.DesactivaFlags(*En(3, 0).sector, Sector::kTransitable);
  EXPECT_EQ(herramienta.GetEstado(), Invalidado);
}

TEST_F(Caminata, ItOpensADoorBetweenRoomsUnlessThatIsBlocked) {
  PuertaDePrueba& puerta = PonPuertaInterior();
  EXPECT_FALSE(Pide(En(4, 0)));
  puerta.datos.bloqueada = true;
  ASSERT_TRUE(Pide(En(4, 0), FL_USA_PUERTAS_INTERIORES));
  EXPECT_EQ(Corre(), Fallo);
  puerta.datos.bloqueada = false;
  EXPECT_TRUE(Llega(En(4, 0), FL_USA_PUERTAS_INTERIORES));
  EXPECT_TRUE(puerta.datos.abierta);
}

TEST_F(Caminata, ARatSlipsUnderTheDoor) {
  PuertaDePrueba& puerta = PonPuertaInterior();
  EXPECT_TRUE(Llega(En(4, 0), FL_USA_PUERTAS_INTERIORES, Movilidad::Rata));
  EXPECT_FALSE(puerta.datos.abierta);
}

TEST_F(Caminata, ItFollowsItsPathIntoOtherScenarios) {
  Dibuja({"..."});
  const PosicionMundo sotano = En(2, 0);
  DatosPuerta puerta;
  puerta.inutilizada = false, puerta.acceso = En(0, 0);
  Dibuja({"..."});
  Bicho& hoja = PonEn(En(2, 0));
  hoja.datosTipo = &puerta;
  mundo->Geometria().transfers.Anade(hoja);
  Dibuja({"..."});
  mundo->Caminos().autotransfers.LeerAutotransfers(Lee("[ .L ( [ .ESC PLAN3 .POS ( 120 20 9 ) .ESCDEST PLAN2 "
                                                       ".POSDEST ( 20 20 0 ) ] [ .POS ( 1 1 0 ) ] ) ]")
                                                       .GetHijo("L")[0]);
  Empieza(En(0, 0));

  EXPECT_FALSE(Pide(sotano, FL_USA_TRANSFERS | FL_NO_USA_AUTOTRANSFERS));
  ASSERT_TRUE(Pide(sotano, FL_USA_TRANSFERS));
  EXPECT_EQ(quien->GetPuertaAsociada(), &hoja);
  mundo->Geometria().transfers.Quita(hoja);
  EXPECT_EQ(herramienta.GetEstado(), Invalidado);
  EXPECT_EQ(quien->GetPuertaAsociada(), nullptr);

  mundo->Geometria().transfers.Anade(hoja);
  Bicho& detenido = Andarin(puerta.acceso);
  mundo->RegistraBicho(detenido, CHOC);
  EXPECT_TRUE(Llega(sotano, FL_USA_TRANSFERS_O_AUTOTRANSFERS_SOLO_SI_NECESARIO));
  EXPECT_EQ(quien->GetPuertaAsociada(), nullptr);

  // To the doorway itself he comes out at its other end, and never in the one who stands there.
  Bicho& aguarda = Andarin({{20, 20, 0}, mundo->GetEscenario(2)->GetSectorEnPunto({20, 20})});
  mundo->RegistraBicho(aguarda, CHOC);
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(En(2, 0)));
  EXPECT_EQ(Corre(), Llegado);
  EXPECT_EQ(quien->GetSector(), aguarda.GetSector());
  EXPECT_GT(Distancia(quien->GetPosicion(), aguarda.GetPosicion()), 15);
  ASSERT_TRUE(Pide(puerta.acceso, FL_USA_TRANSFERS));
  while (herramienta.GetEstado() == Siguiendo &&
         quien->GetSector()->escenario != puerta.acceso.sector->escenario)
    Corre(1);
  EXPECT_GT(Distancia(quien->GetPosicion(), detenido.GetPosicion()), 15);
}

TEST_F(Caminata, OutOfADoorHighUpItFallsBeforeItWalksOn) {
  Dibuja({"..."});
  const PosicionMundo sotano = En(2, 0);
  DatosPuerta puerta;
  puerta.inutilizada = false, puerta.acceso = En(0, 0), puerta.acceso.punto.z = 70;
  Dibuja({".."});
  Bicho& hoja = PonEn(En(1, 0));
  hoja.datosTipo = &puerta;
  mundo->Geometria().transfers.Anade(hoja);
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(sotano, FL_USA_TRANSFERS));
  int enElAire = 0;
  EXPECT_EQ(Corre(2000, [&] { enElAire += quien->GetPosicion().z > 3; }), Llegado);
  EXPECT_GT(enElAire, 5);
  EXPECT_EQ(quien->GetSector(), sotano.sector);
}

TEST_F(Caminata, OfSeveralPlacesItChoosesByTheWayThere) {
  Dibuja({".#.#.", ".#.#.", "...#."});
  Empieza(En(0, 0));
  const PosicionMundo sitios[] = {En(4, 0), En(2, 0), En(2, 2), En(2, 2)};
  const auto mejor = herramienta.MejorCandidato(sitios, {});
  ASSERT_TRUE(mejor);
  EXPECT_EQ(mejor->indice, 2u);
  EXPECT_NEAR(mejor->anguloInicial, 70, 10);
  EXPECT_FALSE(herramienta.MejorCandidato({sitios, 1}, {}));

  const auto elige = [&](const PosicionMundo& a, const PosicionMundo& b) {
    return herramienta.BuscaCaminoAlternativo(a, b, Movilidad::Aliado, 0).value_or(-1);
  };
  EXPECT_EQ(elige(En(2, 0), En(0, 2)), 1);
  EXPECT_EQ(elige(En(4, 0), En(2, 0)), 1);
  EXPECT_EQ(elige(En(2, 0), En(2, 2)), 1);
  EXPECT_EQ(elige(En(2, 2), En(2, 0)), 0);
  EXPECT_EQ(elige(En(4, 0), En(4, 2)), -1);
}

TEST_F(Caminata, ALoadedToolGoesOnAndADamagedOneIsHarmless) {
  Dibuja({"...", "##.", "..."});
  Empieza(En(0, 0));
  ASSERT_TRUE(Pide(En(0, 2)));
  Corre(25);
  FlujoEscritura guardado, otraVez;
  herramienta.Serializa(guardado);
  const std::vector<uint8_t> bytes(guardado.Datos().begin(), guardado.Datos().end());

  herramienta.AsignaBicho(*quien);
  FlujoLectura lectura(bytes);
  herramienta.Serializa(lectura);
  herramienta.Serializa(otraVez);
  EXPECT_TRUE(std::ranges::equal(otraVez.Datos(), bytes)) << lectura.Motivo();
  EXPECT_EQ(Corre(), Llegado);
  EXPECT_EQ(quien->GetSector(), En(0, 2).sector);

  for (size_t i = 0; i < bytes.size(); ++i) {
    std::vector<uint8_t> rotos = bytes;
    rotos[i] ^= 5;
    FlujoLectura rota(rotos);
    herramienta.Serializa(rota);
    if (!rota.Fallo()) Corre(2);
  }
}

TEST_F(Caminata, ALoadedPathCannotBeginInsideADoor) {
  Dibuja({".."});
  for (const TipoPaso primero : {TipoPaso::Sector, TipoPaso::PuertaInterior}) {
    CaminoPathTool camino{{{.paso = {.tipo = primero, .sector = En(0, 0).sector}}}, En(1, 0)};
    FlujoEscritura guardado;
    camino.Serializa(guardado);
    const std::vector<uint8_t> bytes(guardado.Datos().begin(), guardado.Datos().end());
    FlujoLectura lectura(bytes);
    camino.Serializa(lectura);
    EXPECT_EQ(lectura.Fallo(), primero != TipoPaso::Sector);
  }
}

// A box from wall to wall cuts the ground, and a sector, in two.
TEST_F(Caminata, WhatIsNearestToAPlaceBeyondReachCanBeReached) {
  Dibuja({"....."});
  Caja(EnPunto(125, 25), 5, 40);
  Empieza(En(0, 0));
  const PosicionMundo destino = En(4, 0);
  ASSERT_FALSE(Pide(destino));
  const auto cerca = herramienta.LoMasCerca(destino, Movilidad::Aliado, 0);
  ASSERT_TRUE(cerca);
  EXPECT_GT(cerca->punto.x, 80);
  EXPECT_TRUE(Llega(*cerca)) << cerca->punto.x << ", " << cerca->punto.y;
}

TEST_F(Caminata, SentBeyondACornerOfItsGroundItGoesToThatCorner) {
  plano = &mundo->AnadeEscenario(
      HazEscenario("CORNER", {Losa(0, 0, 100, 100), {.puntos = {{200, 200}, {600, 250}, {400, 600}}}}));
  Empieza(EnPunto(400, 350));
  const auto cerca = herramienta.LoMasCerca(EnPunto(50, 50), Movilidad::Aliado, 0);
  ASSERT_TRUE(cerca);
  const Punto2 punto = EnPlanta(cerca->punto);
  EXPECT_LT(Distancia(punto, {200, 200}), 30);
  for (const BordeSector& borde : cerca->sector->bordes)
    EXPECT_GT(Distancia(borde.PuntoMasCercano(punto), punto), 8);
}
