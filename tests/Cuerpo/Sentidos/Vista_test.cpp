// Who is seen, heard and smelled.
#include <map>

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Ruidos/GestorRuidos.h"
#include "Cuerpo/Sentidos/EntornoSentidos.h"
#include "Cuerpo/Sentidos/VigilanciaEstado.h"
#include "Mundo/Bicho/DummyBicho.h"
#include "Mundo/Bicho/Oido.h"
#include "Mundo/Bicho/Olfato.h"
#include "Mundo/Bicho/Transfer.h"
#include "Mundo/Suelo/Geometria.h"

namespace {

using Ver = EntornoSentidos;
using enum EstadoFisico;

struct Caso {
  float x, y;
  EstadoFisico postura;
  bool visto;
};

TEST_F(Ver, ByDayDistancePostureShadeAndWallsDecide) {
  Monta(Cosa("CRATE", 500, 420, ".LISTAS ( OCLU )"));
  for (const Caso c :
       std::initializer_list<Caso>{{799, 500, Andando, true},
                                   {801, 500, Andando, false},
                                   {449, 500, Tumbado, true},
                                   {451, 500, Tumbado, false},
                                   {451, 500, Agachado, false},
                                   {451, 500, Arrodillado, true},
                                   {200, 556, Andando, true},
                                   {200, 559, Andando, false},  // 30 degrees to the side
                                   {50, 500, Andando, false},
                                   {400, 390, Andando, true},
                                   {500, 390, Andando, false},  // in the shade
                                   {500, 680, Andando, false},
                                   {500, 600, Andando, true},      // behind the wall, and beside it
                                   {600, 401, Andando, false}}) {  // behind the crate
    Espia().estadoFisico = c.postura;
    EXPECT_EQ(VeEn(c.x, c.y), c.visto) << c.x << ' ' << c.y;
  }
  Espia().estadoFisico = Tumbado;
  Ojos().SetVisionPlena(true);
  EXPECT_TRUE(VeEn(790, 500));
  Ojos().SetModo(ModoVista::Circulo);
  EXPECT_TRUE(VeEn(50, 500));
  Ojos().SetModo(ModoVista::ConoConLados);
  EXPECT_TRUE(VeEn(200, 565));
  EXPECT_FALSE(VeEn(103, 510));
  Ojos().SetModo(ModoVista::Ciega);
  EXPECT_FALSE(VeEn(200, 500));
  Ojos().SetModo(ModoVista::Cono);
  Espia().marcas = kMarcaCadaver;
  EXPECT_FALSE(VeEn(200, 500));
}

// VeEn compares the search of the grid with the plain question.
TEST_F(Ver, ItsLooksMissNobodyWhereverItIsTurned) {
  Monta();
  Lleva(Quien("GUARD"), 1200, 500);
  Espia().SetBando(Bando::Neutral);
  Ojos().SetAlcance(450);
  Ojos().SetModo(ModoVista::ConoConLados);
  for (int grados = 0; grados < 360; grados += 25)
    for (const int mitad : {10, 55, 85})
      for (const int lado : {-1, 0, 1}) {
        Ojos().SetGiroCabeza(mates::DeGrados(grados));
        Ojos().SetAmplitud(mates::DeGrados(2 * mitad));
        Ojos().SetAmplitudLateral(mates::DeGrados(176));
        const Punto2 p =
            geometria::PuntoADistancia({1200, 500}, 448, mates::DeGrados(grados + lado * (mitad - 1)));
        EXPECT_TRUE(VeEn(p.x, p.y)) << grados << ' ' << mitad << ' ' << lado;
      }
}

TEST_F(Ver, AtNightTheShadeHidesHimAndALampGivesHimAway) {
  Monta("", ".DATOS_LUZAMBIENTE [ .NOCTURNA 1 ] .ESPECIAL_ESCENARIOS ( [ .NOMBRE YARD .NOCTURNO 1 ] )");
  ASSERT_TRUE(Ojos().EsNocturna());
  Lleva(Quien("GUARD"), 100, 300);  // where the shade is
  EXPECT_TRUE(VeEn(190, 300));
  EXPECT_FALSE(VeEn(196, 300));
  Espia().estadoFisico = Tumbado;
  EXPECT_FALSE(VeEn(150, 300)) << "not even from near while he lies still";
  Lleva(Quien("GUARD"), 100, 500);
  FuenteLuz& luz = mundo->Percepcion().luces.CreaLuz("LAMP", false);
  luz.Coloca(0, {700, 500, 100}, {700, 500, 0}, 50);
  luz.PonEncendida(true);
  for (const Caso c : std::initializer_list<Caso>{{330, 500, Andando, true},
                                                  {336, 500, Andando, false},
                                                  {190, 500, Tumbado, true},
                                                  {196, 500, Tumbado, false},
                                                  {700, 545, Andando, true},
                                                  {700, 555, Andando, false},
                                                  {700, 500, Tumbado, false}}) {
    Espia().estadoFisico = c.postura;
    Lleva(Espia(), c.x, c.y);
    Corre(1);
    EXPECT_EQ(VeEn(c.x, c.y), c.visto) << c.x << ' ' << c.y;
  }
  EXPECT_TRUE(luz.Contiene(Referencia(Espia())));

  // A level beam reaches five times its radius beyond its target.
  luz.Coloca(0, {0, 0, 10}, {300, 0, 10}, 50);
  EXPECT_TRUE(luz.EnZonaIluminada({549, 0, 0}));
  EXPECT_FALSE(luz.EnZonaIluminada({551, 0, 0}));
  EXPECT_TRUE(luz.EnPenumbra({589, 0, 0}));
  EXPECT_FALSE(luz.EnPenumbra({300, 0, 11}));
  EXPECT_EQ(luz.Sombra({300, 0, 0}, {90, 0.5f}).elongacion, 2);
  EXPECT_NEAR(luz.Sombra({590, 0, 0}, {90, 0.5f}).angulo, 90, 0.1);
  CompruebaGrabacion(5);
  EXPECT_TRUE(mundo->Percepcion().luces.PuntoIluminado({549, 0, 0}, 0));
}

TEST_F(Ver, WhoIsSeenStaysSoFurtherAndALittleLonger) {
  Monta();
  ASSERT_TRUE(VeEn(400, 500));
  EXPECT_TRUE(Ojos().BichosVistos()[0].cerca);
  Lleva(Espia(), 1140, 500);
  Corre(10);
  ASSERT_EQ(Ojos().BichosVistos().size(), 1u);
  EXPECT_EQ(Ojos().BichosVistos()[0].lugar.punto.x, 1140);
  EXPECT_TRUE(Espia().estado & Bicho::kVisto);
  CompruebaGrabacion(4);

  Hasta([] { return Ojos().BichosVistos()[0].ticksRestantes == 3; });
  Lleva(Espia(), 1160, 500);
  EXPECT_EQ(Hasta([] { return Ojos().BichosVistos().empty(); }), 4);

  ASSERT_TRUE(VeEn(400, 500));
  mundo->EliminaBicho(Espia());
  Corre(2);
  EXPECT_TRUE(Ojos().BichosVistos().empty());
}

TEST_F(Ver, FromAHighWindowOneSeesFurtherButNotTheFootOfTheWall) {
  Monta(Cosa("WINDOW", 20, 20));
  Transfer ventana;
  ventana.lugar = {{400, 500, 140}, En(400, 500).sector};
  ventana.nivel = 2;
  Quien("WINDOW").tipo = TipoBicho::VENTANA;
  Quien("WINDOW").datosTipo = &ventana;
  ASSERT_TRUE(Quien("GUARD").OcupaObjeto(Bicho::Uso::Ventana, Quien("WINDOW")));
  EXPECT_FALSE(VeEn(449, 500));
  EXPECT_TRUE(VeEn(451, 500));
  EXPECT_TRUE(VeEn(1440, 500));
  EXPECT_FALSE(VeEn(1460, 500));
}

TEST_F(Ver, AtNightAHighWindowShowsWhoIsLitAsFarAsItsConeIsDrawn) {
  Monta(Cosa("WINDOW", 20, 20),
        ".DATOS_LUZAMBIENTE [ .NOCTURNA 1 ] .ESPECIAL_ESCENARIOS ( [ .NOMBRE YARD .NOCTURNO 1 ] )");
  Transfer ventana;
  ventana.lugar = {{400, 500, 140}, En(400, 500).sector};
  ventana.nivel = 2;
  Quien("WINDOW").tipo = TipoBicho::VENTANA;
  Quien("WINDOW").datosTipo = &ventana;
  ASSERT_TRUE(Quien("GUARD").OcupaObjeto(Bicho::Uso::Ventana, Quien("WINDOW")));
  FuenteLuz& luz = mundo->Percepcion().luces.CreaLuz("LAMP", false);
  luz.Coloca(0, {1450, 500, 100}, {1450, 500, 0}, 50);
  luz.PonEncendida(true);
  for (const auto& [x, visto] : {std::pair{1440.f, true}, {1460.f, false}}) {
    Lleva(Espia(), x, 500);
    Corre(1);
    EXPECT_EQ(VeEn(x, 500), visto) << x;
  }
}

TEST_F(Ver, WhoStandsAtAWindowIsSeenByHisDummyFromInFront) {
  Monta(Cosa("WINDOW", 20, 20) + Cosa("OUTSIDE", 400, 500));
  Transfer ventana;
  ventana.lugar = {{400, 500, 30}, En(400, 500).sector};
  ventana.hermano = &Quien("OUTSIDE");
  Quien("WINDOW").tipo = TipoBicho::VENTANA;
  Quien("WINDOW").datosTipo = &ventana;
  ASSERT_TRUE(Espia().OcupaObjeto(Bicho::Uso::Ventana, Quien("WINDOW")));
  ASSERT_TRUE(ActivaDummyBicho(Espia(), Quien("WINDOW")));
  for (const auto& [grados, visto] : {std::pair{135, false}, {145, true}}) {
    Quien("OUTSIDE").SetAnguloMarcado(mates::DeGrados(grados));
    Corre(2);
    EXPECT_EQ(Ojos().TieneVisto(*Espia().dummy), visto);
  }
  EXPECT_FALSE(Ojos().TieneVisto(Espia()));
  ReferenciaPosicionBicho quien;
  quien.SetDesdeAvistamientoDummy(Ojos().DummiesVistos()[0]);
  EXPECT_EQ(quien.GetPosicion().punto.x, 400);
  EXPECT_EQ(quien.GetPosicionDueno().punto.x, 1900);
  EXPECT_FALSE(quien == Referencia(Espia()));

  Espia().DejaObjeto(Bicho::Uso::Ventana);
  EXPECT_FALSE(Espia().dummy->visible);
  Espia().dummy->visible = true;  // as one that is no window's
  CompruebaGrabacion(4);
  EXPECT_TRUE(Ojos().TieneVisto(*Espia().dummy));
  DesactivaDummyBicho(Espia());
  Corre(4);
  EXPECT_TRUE(Ojos().DummiesVistos().empty());
}

TEST_F(Ver, OthersNoisesAreHeardAsFarAsTheyCarry) {
  Monta();
  const auto oye = [](float x, Bicho& emisor) {
    mundo->Ruidos().EmiteRuido(TipoRuido::PIST, En(x, 500), &emisor);
    Corre(1);
    return Quien("GUARD").oido->Oidos().size();
  };
  EXPECT_EQ(oye(700, Espia()), 1u);
  CompruebaGrabacion(1);
  EXPECT_EQ(oye(701, Espia()), 0u);
  EXPECT_EQ(oye(100, Quien("GUARD")), 0u);
  Quien("GUARD").SetOidoActivo(false);
  EXPECT_EQ(oye(200, Espia()), 0u);
}

TEST_F(Ver, ATrailIsSmelledFromNearUntilItFades) {
  Monta();
  GestorRastros& rastros = mundo->Percepcion().rastros;
  rastros.DejaRastro(Espia(), En(150, 500), {}, 3);
  rastros.DejaRastro(Espia(), En(150.1f, 500), {}, Rastro::kEterno);
  rastros.DejaRastro(Espia(), En(100, 500), {}, 0);
  rastros.DejaRastroDeBicho(Quien("GUARD"), 3);
  for (const size_t olidos : {1, 1, 1, 0}) {
    Corre(1);
    EXPECT_EQ(Quien("GUARD").olfato->Olidos().size(), olidos);
  }
  CompruebaGrabacion(3);
  EXPECT_EQ(mundo->Percepcion().rastros.Activos().size(), 1u);
}

TEST_F(Ver, ATrackIsFollowedForwardsOnly) {
  Monta(Cosa("PRINT", 20, 20));
  DatosPisada pisada;
  pisada.dueno = &Espia();
  Quien("PRINT").datosTipo = &pisada;
  VigilanciaEstado vigilancia;
  const auto observa = [&](uint32_t numero) {
    return pisada.numero = numero, vigilancia.Observa(Quien("PRINT"));
  };
  EXPECT_TRUE(observa(0));
  EXPECT_FALSE(observa(0));
  EXPECT_TRUE(observa(4));
  vigilancia.Olvida();
  EXPECT_FALSE(observa(4));
  EXPECT_TRUE(observa(0));
  vigilancia.SetRequerido(&Quien("GUARD"));
  EXPECT_FALSE(observa(9));
}

// --- What the world keeps for them ---

TEST_F(Ver, OnlyTheNearestReactToTheSameThing) {
  Monta(Guardia("NEAR", 1800, 900) + Guardia("MIDDLE", 1000, 900));
  RepartoReacciones& reparto = mundo->Percepcion().reacciones;
  ClaveReaccion clave{1, Espia().GetLugar(), 7, 0, Referencia(Espia())};
  std::vector<RepartoReacciones::Plaza> plazas;
  for (const char* quien : {"GUARD", "NEAR", "MIDDLE"})
    plazas.push_back(reparto.Registra(Quien(quien), clave, 2));
  ++clave.tick;
  plazas.push_back(reparto.Registra(Quien("GUARD"), clave, 2));
  EXPECT_EQ(reparto.Consulta(plazas[1]), Veredicto::Pendiente);
  Corre(1);
  for (size_t i = 0; i < plazas.size(); ++i)
    EXPECT_EQ(reparto.Consulta(plazas[i]), i ? Veredicto::Reacciona : Veredicto::Cede);
  reparto.Baja(plazas[3]);
  ++clave.tick;
  EXPECT_EQ(reparto.Registra(Quien("NEAR"), clave, 1).turno, plazas[3].turno);
  CompruebaGrabacion(2);
}

TEST_F(Ver, OfTwoEquallyNearTheOneWhomANearerDisplacesStandsDown) {
  Monta(Guardia("WEST", 1700, 900) + Guardia("SOUTH", 1900, 700) + Guardia("NEAR", 1800, 900));
  RepartoReacciones& reparto = mundo->Percepcion().reacciones;
  const ClaveReaccion clave{1, Espia().GetLugar(), 7, 0, Referencia(Espia())};
  const auto oeste = reparto.Registra(Quien("WEST"), clave, 2),
             sur = reparto.Registra(Quien("SOUTH"), clave, 2);
  reparto.Registra(Quien("NEAR"), clave, 2);
  reparto.Actualiza();
  EXPECT_EQ(reparto.Consulta(oeste), Veredicto::Cede);
  EXPECT_EQ(reparto.Consulta(sur), Veredicto::Reacciona);
}

TEST_F(Ver, AlarmZonesLastTheirTimeAndLostZonesOutliveALoad) {
  Pon("DATA/PARGLOBAL.DAT", "[ .DATOS_POR_NOMBRE ( ( TICKS_DURACION_ZONA_ALARMA INT 3 ) ) ]");
  ParametrosGlobales parametros;
  parametros.Carga();
  parametrosGlobales = &parametros;
  Monta("",
        ".ZONAS_PERDIDAS_ALEMANES ( [ .ESC YARD .ZONA SHADE ] [ .ESC YARD .ZONA SHADE .PUNTOS ( ( 1 2 3 ) ) "
        "] )");
  mundo->Percepcion().zonasAlarma.Anade({}, 0, 800);
  CompruebaGrabacion(3);
  const PercepcionMundo& percepcion = mundo->Percepcion();
  EXPECT_TRUE(percepcion.zonasAlarma.Contiene({800, 0, 0}, 0));
  EXPECT_FALSE(percepcion.zonasAlarma.Contiene({800, 0, 1}, 0));
  EXPECT_FALSE(percepcion.zonasAlarma.Contiene({}, 1));
  Corre(1);
  EXPECT_FALSE(percepcion.zonasAlarma.Contiene({}, 0));
  parametrosGlobales = nullptr;

  EXPECT_EQ(percepcion.zonasPerdidas.BuscaZona(En(5, 5).sector), 1);
  EXPECT_FALSE(percepcion.zonasPerdidas.BuscaZona(En(5, 500).sector));
  EXPECT_EQ(percepcion.zonasPerdidas.Puntos(1).size(), 1u);
}

TEST_F(Ver, WhoSeesNobodyIsGivenTheTargetThatFewestHave) {
  Pon("DATA/PARAMETRICA/CHUSMA.DAT",
      "[ .TIPOS_VISTA ( [ .NOMBRE KEEN ] ) .TIPOS_ARMA ( [ .NOMBRE GUN .SHOOT fusil ] )"
      "  .TIPOS_CHUSMA ( [ .NOMBRE REBEL .VISTA keen .ARMA GUN ] ) ]");
  Monta(Guardia("A", 1800, 800) + Guardia("B", 1800, 820) + Guardia("FAR", 100, 900) +
        Cosa("OTHER", 1500, 900));
  const TiposChusma& tipos = mundo->Percepcion().tiposChusma;
  const TipoChusma* tipo = tipos.BuscaChusma("rebel");
  ASSERT_TRUE(tipo);
  VistaCompartida& grupo = mundo->Percepcion().vistaCompartida;
  for (const char* quien : {"GUARD", "A", "B", "FAR"})
    grupo.AnadirMiembro(1, Quien(quien), tipos.BuscaArma(tipo->arma)->disparo,
                        tipos.BuscaVista(tipo->vista)->rangoLargo);
  for (const char* visto : {"OTHER", "SPY"})
    grupo.CompartirAvistamiento(Quien("GUARD"), Referencia(Quien(visto)));
  grupo.Actualizar();
  const auto objetivo = [](const char* de) -> std::string_view {
    const auto* dado = mundo->Percepcion().vistaCompartida.ObjetivoCompartido(Quien(de));
    return dado ? dado->GetBicho()->token.Vista() : "";
  };
  CompruebaGrabacion(1);
  EXPECT_EQ(objetivo("A"), "SPY");
  EXPECT_EQ(objetivo("B"), "OTHER");
  EXPECT_EQ(objetivo("FAR"), "");
  EXPECT_EQ(objetivo("GUARD"), "");
  Corre(1);
  EXPECT_EQ(objetivo("A"), "");
}

TEST_F(Ver, ThoseWhoSeeTheMarkedSpotTakeTurnsAndTheGameIsNoneTheWiser) {
  Monta(Guardia("SECOND", 100, 450) + Guardia("AWAY", 900, 500));
  ASSERT_TRUE(partida->Graba("OUTPUT\\S.SAV"));
  Corre(400);
  const uint32_t sinMirar = partida->GetSuma();
  ASSERT_TRUE(Partida::Carga("OUTPUT\\S.SAV"));
  mundo->Percepcion().PonTestigo(En(500, 480));
  Corre(100);  // the first to notice it may have two turns
  std::map<std::string, int> ticks;
  for (int i = 0; i < 300; ++i) {
    Corre(1);
    if (const Bicho* bicho = mundo->Percepcion().GetVigilado()) ++ticks[bicho->token.c_str()];
  }
  EXPECT_EQ(ticks.size(), 2u);
  EXPECT_NEAR(ticks["GUARD"], ticks["SECOND"], 2);
  EXPECT_EQ(partida->GetSuma(), sinMirar);
  const Bicho& mostrado = *mundo->Percepcion().GetVigilado();
  EnviaImpacto(Quien(mostrado.token), {Impacto(TipoImpacto::Mortal)});
  Corre(3);
  EXPECT_NE(mundo->Percepcion().GetVigilado(), &mostrado) << "the dead don't finish their turn";
  mundo->Percepcion().Vigila(Quien("AWAY"));
  CompruebaGrabacion(60);
  EXPECT_EQ(mundo->Percepcion().GetVigilado(), &Quien("AWAY"));
}

TEST_F(Ver, WhoeverAttacksIsShownUnlessAnotherWhoDidStillLooks) {
  Monta(Guardia("SECOND", 100, 450));
  PercepcionMundo& percepcion = mundo->Percepcion();
  percepcion.VigilaPorSuceso(Quien("GUARD"));
  percepcion.VigilaPorSuceso(Quien("SECOND"));
  EXPECT_EQ(percepcion.GetVigilado(), &Quien("GUARD"));
  Quien("GUARD").estado |= Bicho::kMuerto;
  percepcion.VigilaPorSuceso(Quien("SECOND"));
  EXPECT_EQ(percepcion.GetVigilado(), &Quien("SECOND"));
}

}  // namespace
