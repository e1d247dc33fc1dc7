#include "Cuerpo/Ruidos/GestorSndFis.h"

#include <gmock/gmock.h>

#include "Base/utils/Configuracion.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/Ruidos.h"
#include "Cuerpo/Ruidos/SonidosAmbiente.h"
#include "Cuerpo/Ruidos/SonidosClima.h"
#include "Cuerpo/Ruidos/SonidosPasos.h"
#include "Cuerpo/Ruidos/TablaVoces.h"
#include "Gente/Equipo/EntornoPersonaje.h"
#include "comun/Altavoz.h"

namespace {

using testing::ElementsAre;

uint32_t ahora = 0;

// Sees the ground from above, a point for each unit.
OyenteSonido Oyente(float zoom = 1) {
  OyenteSonido oyente{.escenario = 0, .vista = {}, .centro = {}, .zoom = zoom};
  oyente.vista.c[0] = oyente.vista.c[7] = 1;
  return oyente;
}

struct SonidosMundo : EntornoPersonaje, Altavoz {
  SonidosMundo() {
    ajustes.Crea();
    Pon("DATA/SONIDOS/SONIDOS.LIS",
        "*PIST LARGO\n*MOTO LARGO\n*RIOS LARGO\n*LLV1 LARGO\n*PAJ1 CORTO\n*TRN1 CORTO\n*TRN2 CORTO\n*TRN3 "
        "CORTO\n");
    Pon("DATA/SONIDOS/CORTO.WAV", Llano(2));
    Pon("DATA/SONIDOS/LARGO.WAV", Llano(kSegundo));
    Inicia();
    Empieza(Personaje("BREVANE", 100, 100));
    Atiende();
  }
  ~SonidosMundo() override { Partida::Termina(); }

  static void Atiende() {
    mundo->Sonidos().oyentes[0] = Oyente();
    mundo->Sonidos().reloj = [] { return ahora; };
    Corre(1);
  }
  const ElementoNotacion& Notacion(std::string_view texto) {
    Pon("T.DAT", texto);
    return (arbol = notacion.CargaFichero("T.DAT"))->Raiz();
  }
  static bool Suena(std::string_view id) { return gestorSonidosStatic->SuenaMuestra(Id4(id)); }

  Unico<Configuracion, configuracion> ajustes;
  std::unique_ptr<ArbolNotacion> arbol;
};

}  // namespace

TEST(OyenteSonido, HearsByTheDistanceFromItsMiddle) {
  const struct {
    std::vector<Vector3> linea;
    float zoom, volumen, pan;
  } casos[] = {{{{400, 0, 0}}, 1, 0.5f, 0.5f},
               {{{0, 801, 0}}, 1, 0, 0},
               {{{400, 0, 0}}, 2, 0.35f, 1},
               {{{-400, 0, 0}}, 0.5f, 0.25f, -0.25f},
               {{{900, 900, 0}, {-900, 0, 0}, {900, 0, 0}}, 1, 1, 0},
               {{{200, 0, 0}, {200, 0, 0}, {600, 0, 0}}, 1, 0.75f, 0.25f}};
  for (const auto& c : casos) {
    const auto [volumen, pan] = Oyente(c.zoom).Oye(c.linea);
    EXPECT_NEAR(volumen, c.volumen, 1e-4) << &c - casos;
    EXPECT_NEAR(pan, c.pan, 1e-4) << &c - casos;
  }
}

TEST_F(SonidosMundo, AShotComesFromItsSideAndNotTooOften) {
  EXPECT_FALSE(LanzaSonidoFisico(TipoSonido::PIST, {790, 0, 0}, 0));
  EXPECT_FALSE(LanzaSonidoFisico(TipoSonido::PIST, {0, 0, 0}, 1));
  EXPECT_TRUE(LanzaSonidoFisico(TipoSonido::PIST, {400, 0, 0}, 0));
  const Oido oido = Escucha(2);
  EXPECT_NEAR(oido.derecha[1], 0.316 * kNivel, 20);  // ten decibels less, and twenty
  EXPECT_NEAR(oido.izquierda[1], 0.1 * kNivel, 20);
  ahora += 100;
  EXPECT_FALSE(LanzaSonidoFisicoGlobal(TipoSonido::PIST));
  ahora += 200;
  EXPECT_TRUE(LanzaSonidoFisicoGlobal(TipoSonido::PIST));
}

TEST_F(SonidosMundo, ALoopFollowsItsSourceAndOutlastsALoad) {
  const uint32_t motor = LanzaSonidoFisicoContinuo(TipoSonido::MOTO, {900, 0, 0}, 0);
  EXPECT_FALSE(SonidoFisicoSonando(LanzaSonidoFisicoContinuo(TipoSonido::MOTO, {900, 0, 0}, 0)));
  EXPECT_EQ(Nivel(), 0);
  MueveSonidoFisico(motor, {}, 0);
  Corre(1);
  EXPECT_EQ(Nivel(), kNivel);
  mundo->Sonidos().PausaTodo();
  EXPECT_EQ(Nivel(), 0);

  CompruebaGrabacion(1);
  Atiende();
  EXPECT_EQ(Nivel(), kNivel);
  ParaSonidoFisico(motor);
  EXPECT_EQ(Nivel(), 0);
}

TEST_F(SonidosMundo, TheWorldIsTheSameHeardOrNot) {
  const auto juega = [this](bool oido) {
    Empieza(Personaje("BREVANE", 100, 100));
    oido ? Atiende() : Corre(1);
    SonidosAmbiente ambiente;
    ambiente.Lee(&Notacion("( [ .ESC YARD .FLISONIDO RIOS .CONTINUO 1 .OMNIPRESENTE 1 ] )"));
    ambiente.Actualiza(oido ? 0 : -1);
    for (int i = 0; i < 2; ++i) LanzaSonidoFisicoGlobalContinuo(TipoSonido::MOTO);
    EmiteRuidoYSonido(TipoRuido::PIST, En(5, 5), nullptr);
    Escucha(100);
    Corre(3);
    return partida->GetSuma();
  };
  const uint32_t conSonido = juega(true);
  dispositivo.Cierra();
  EXPECT_EQ(juega(false), conSonido);
}

TEST_F(SonidosMundo, AmbienceKeepsItsCycleWhileItsScenarioIsSeen) {
  SonidosAmbiente ambiente;
  ambiente.Lee(&Notacion(R"(( [ .ESC YARD .FLISONIDO PAJ1 .OMNIPRESENTE 1 .RETARDOS ( 5 10 ) ]
                              [ .ESC YARD .FLISONIDO PAJ1 .OMNIPRESENTE 1 ]
                              [ .ESC YARD .FLISONIDO RIOS .CONTINUO 1 .XYZ ( ( 0 0 0 ) ) ] ))"));
  std::vector<int> cantos;
  for (int tick = 1; tick <= 25; ++tick, Nivel()) {
    ambiente.Actualiza(0);
    if (Suena("PAJ1")) cantos.push_back(tick);
  }
  EXPECT_THAT(cantos, ElementsAre(5, 15, 20));
  EXPECT_TRUE(Suena("RIOS"));
  ambiente.Actualiza(1);
  EXPECT_FALSE(Suena("RIOS"));
}

// The world may stand still meanwhile.
TEST_F(SonidosMundo, SilencedAmbienceIsSilentAtOnce) {
  SonidosAmbiente ambiente;
  ambiente.Lee(&Notacion("( [ .ESC YARD .FLISONIDO RIOS .CONTINUO 1 .OMNIPRESENTE 1 ] )"));
  ambiente.Actualiza(0);
  Corre(1);
  const int antes = Nivel();
  ASSERT_GT(antes, 0);
  ambiente.Silencia(true);
  EXPECT_EQ(Nivel(), 0);
  ambiente.Silencia(false);
  EXPECT_EQ(Nivel(), antes);
}

TEST_F(SonidosMundo, ManyStepsDrownNoShout) {
  Pon("DATA/SONIDOS/SONIDOS.LIS", "*PIST LARGO\n*PAT1 LARGO\n*PAT2 LARGO\n*PAT3 LARGO\n*PAT4 LARGO\n");
  Inicia();
  for (int i = 0; i < 60; ++i, ahora += 1000) LanzaSonidoPaso(En(5, 5), 1);
  EXPECT_TRUE(Suena("PAT1"));
  EXPECT_TRUE(LanzaSonidoFisico(TipoSonido::PIST, {}, 0));
}

TEST_F(SonidosMundo, ThunderComesBeforeTheRainAndWithIt) {
  auto& clima = mundo->Graficos().GetEscenarioGrafico(0)->clima.emplace(TipoClima::Lluvia, 3000);
  SonidosClima sonidos;
  std::vector<std::string> oidos;
  for (bool llueve = false; clima.Cuenta() < 6100; Nivel()) {
    clima.Actualiza();
    sonidos.Actualiza(0);
    for (const std::string id : {"TRN1", "TRN2", "TRN3", "LLV1"})
      if (Suena(id) && (id != "LLV1" || !std::exchange(llueve, true)))
        oidos.push_back(id + " " + std::to_string(clima.Cuenta()));
  }
  EXPECT_THAT(oidos, ElementsAre("TRN1 1500", "TRN2 2750", "LLV1 3000", "TRN2 5400", "TRN1 6000"));
  EXPECT_GT(Nivel(), 0);
  sonidos.Silencia(true);
  sonidos.Actualiza(0);
  EXPECT_EQ(Nivel(), 0);
  sonidos.Silencia(false);
  EXPECT_GT(Nivel(), 0);
  sonidos.Actualiza(-1);
  EXPECT_FALSE(Suena("LLV1"));
}

TEST_F(SonidosMundo, MusicIsTheScenariosUntilAnotherIsAskedFor) {
  Pon("DATA/SONIDOS/CALMA.WAV", EscritorWAV().Bytes(std::vector<int16_t>(50, 7)));
  GestorMusica musica;
  EXPECT_FALSE(musica.Lee(&Notacion("[ .MUSICA_POR_DEFECTO NONE ]")));
  ASSERT_TRUE(musica.Lee(
      &Notacion("[ .MUSICAS ( ( CALMA.WAV Calm ) ( LARGO INVASION ) ) .MUSICA_POR_DEFECTO CALM ]")));
  const auto nivel = [&] { return musica.Actualiza(0), Nivel(); };
  EXPECT_EQ(nivel(), 0);
  musica.Rearranca();
  EXPECT_EQ(nivel(), 7);
  configuracion->musicaJuego = false;
  musica.TocaMusica("invasion");
  EXPECT_EQ(nivel(), 0);
  configuracion->musicaJuego = true;
  EXPECT_EQ(nivel(), kNivel);
  musica.Para();  // a menu opens
  EXPECT_EQ(nivel(), 0);
  musica.Rearranca();
  EXPECT_EQ(nivel(), kNivel);
}

TEST_F(SonidosMundo, LinesTakeTurnsAndThePlainOneStandsIn) {
  for (const int16_t n : {1, 2, 3})
    Pon("DATA/SONIDOS/ESA/L" + std::to_string(n) + ".WAV", EscritorWAV().Bytes(std::vector(6, n)));
  Pon("DATA/SONIDOS/ESA/ESA.MSB",
      "[ .HE [ .SELECCION [ .NORMAL [ .SIMPLE ( ( L1 L2 ) ) ] .PRECAVIDO [ .SIMPLE ( ( L3 ) ) ] ] ] ]");
  TablaVoces voces;
  voces.Carga(std::array{TablaVoces::Personaje{"HE", 4}});
  const auto dice = [&](int ranura, bool precavido, bool otra) {
    for (int i = 0; i < 2; ++i) voces.Reproduce(Quien(), ranura, TipoVoz::Seleccion, precavido, otra, otra);
    return Escucha(10).izquierda[1];
  };
  EXPECT_THAT((std::array{dice(4, false, false), dice(4, false, true), dice(4, true, true),
                          dice(4, false, false), dice(3, false, false), dice(17, false, false)}),
              ElementsAre(1, 2, 3, 1, 0, 0));
  EXPECT_FALSE(voces.DebeReproducir(Quien(), TipoVoz::Seleccion, false));
  EXPECT_TRUE(voces.DebeReproducir(Quien(), TipoVoz::Herido, true));
}
