// The cone that the player is shown.
#include "Base/utils/Poligono.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Cuerpo/Sentidos/AreaConoVision.h"
#include "Cuerpo/Sentidos/EntornoSentidos.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Mundo/Geometria/GeometriaMundo.h"
#include "Mundo/Suelo/VolumenEspecial.h"
#include "comun/Png.h"

namespace {

using ConoVision = EntornoSentidos;

bool Pintado(std::span<const PoligonoVision> poligonos, Punto2 punto) {
  return std::ranges::any_of(poligonos, [punto](const PoligonoVision& p) {
    std::vector<Punto2> planta;
    for (const Vector3& v : p.vertices) planta.push_back(EnPlanta(v));
    return poligono::Contiene(planta, punto);
  });
}

TEST_F(ConoVision, WhatIsPaintedIsWhereOneIsSeen) {
  Monta();
  Espia().SetBando(Bando::Neutral);
  Espia().forma->altura = 50;
  Ojos().SetModo(ModoVista::ConoConLados);
  auto planta = std::make_unique<FormaPoligono>();
  planta->Inicia(60, std::to_array<Punto2>({{-100, -20}, {-100, 20}, {100, 20}, {100, -20}}));
  VolumenEspecial humo{.opciones = VolumenEspecial::kOclusor,
                       .lugar = En(300, 470),
                       .referencia = {},
                       .forma = std::move(planta)};
  mundo->Geometria().AnadeVolumenEspecial(humo);
  AreaConoVision area;
  for (const auto& [giro, altura] : {std::pair(20, 40.0f), std::pair(-15, 40.0f), std::pair(-5, 150.0f)}) {
    SCOPED_TRACE(giro);
    Ojos().alturaOjos = altura;
    Ojos().SetGiroCabeza(mates::DeGrados(giro));
    const auto poligonos = area.Reconstruye(Ojos());
    int vistos = 0, distintos = 0;
    for (float x = 3.3f; x < 900; x += 19)
      for (float y = 3.7f; y < 1000; y += 19) {
        if (En(x, y).sector->c > 0) continue;
        int lejos = 0, cerca = 0;
        for (const PoligonoVision& p : poligonos) {
          std::vector<Punto2> planta;
          for (const Vector3& v : p.vertices) planta.push_back(EnPlanta(v));
          (p.zona == ZonaVision::Cerca ? cerca : lejos) += poligono::Contiene(planta, {x, y});
        }
        ASSERT_LE(lejos + cerca, 1) << x << ' ' << y;
        Lleva(Espia(), x, y);
        Espia().estadoFisico = EstadoFisico::Tumbado;
        const bool tumbado = Ojos().VeBicho(Espia());
        Espia().estadoFisico = EstadoFisico::Andando;
        const bool dePie = Ojos().VeBicho(Espia());
        vistos += dePie;
        distintos += dePie != (lejos || cerca) || tumbado != (cerca > 0);
      }
    EXPECT_GT(vistos, 300);
    EXPECT_LT(distintos, vistos / 50);  // its arcs are chords
  }
  mundo->Geometria().QuitaVolumenEspecial(humo);
}

TEST_F(ConoVision, ARestingGazeIsPaintedAnewWhenAWallIsGone) {
  Monta();
  Ojos().SetGiroCabeza(mates::DeGrados(25));
  AreaConoVision area;
  EXPECT_FALSE(Pintado(area.Reconstruye(Ojos()), {400, 640}));
  En(310, 600).sector->c = 0;
  EXPECT_TRUE(Pintado(area.Reconstruye(Ojos()), {400, 640}));
}

// The middle of that ground and all its corners are hidden.
TEST_F(ConoVision, GroundSeenThroughAGapIsPainted) {
  EscritorSEC patio("YARD");
  EscritorSEC::Suelo muros[] = {Losa(300, 0, 320, 470, 100), Losa(300, 530, 320, 1000, 100)};
  for (auto& muro : muros) {
    muro.opciones = Sector::kPlano;
    patio.Anade(muro);
  }
  for (const auto& losa :
       {Losa(0, 0, 300, 1000), Losa(300, 470, 320, 530), Losa(320, 0, 400, 1000), Losa(400, 0, 2000, 1000)})
    patio.Anade(losa);
  Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  Monta();
  Lleva(Quien("GUARD"), 100, 300);
  Ojos().SetAlcance(900);
  Ojos().SetGiroCabeza(mates::DeGrados(43));
  ASSERT_TRUE(VeEn(500, 680));
  AreaConoVision area;
  EXPECT_TRUE(Pintado(area.Reconstruye(Ojos()), {500, 680}));
}

TEST_F(ConoVision, InTheSamplesYard) {
  constexpr int kAncho = 520, kAlto = 340;
  ficheros.Inicia(CarpetaMuestra());
  Superficie hoja(2 * kAncho, 2 * kAlto);
  int sello = 0;
  for (int i = 0; const char* mision : {"IS", "IS", "LLUVIA", "GIRO"}) {
    ASSERT_TRUE(Partida::Arranca({mision, "IS"}));
    for (Bicho* soldado : mundo->Alemanes()) mundo->EliminaBicho(*soldado);
    EscenarioGrafico& patio = *gestorEscenarios->GetEscenarioGrafico(0);
    patio.fondo->clima = nullptr;
    VistaFondo& vista = patio.fondo->CreaVista();
    vista.PonTamano(kAncho, kAlto);
    vista.PonCamara(patio.camaraDefecto);
    vista.PonPosicion({}, 1);
    vista.CentraEnPunto({300, 340, 0});

    // Somebody unseen looks from beside the well.
    auto nuevo = std::make_unique<Bicho>();
    ASSERT_TRUE(
        nuevo->Carga(notacion
                         .LeeTexto("[ .TOKEN EYES .BANDO ALEMAN .ANGULO 180 .POS [ .ESC EXTERIOR .XYZ ( 480 "
                                   "330 0 ) ] .VISTA ( VistaTriangular [ .AMPLITUD 50 ] ) ]")
                         ->Raiz()));
    Bicho& guardia = mundo->AnadeBicho(std::move(nuevo));
    mundo->RegistraBicho(guardia, EJEC);
    guardia.vista->alturaOjos = 40;
    guardia.vista->SetModo(ModoVista::ConoConLados);
    guardia.vista->SetAlcance(400);
    guardia.vista->SetGiroCabeza(mates::DeGrados(i % 2 ? -25 : 20));
    guardia.vista->categorias = Quien().marcas |= kMarcaIntruso;
    i % 2 ? mundo->Percepcion().Vigila(guardia) : mundo->Percepcion().PonTestigo(En(380, 270));
    Corre(4);

    Superficie s(kAncho, kAlto);
    for (const Superficie nada = s; s == nada;) {  // until its tiles are there
      gestorEscenarios->PreparaFrame();
      gestorEscenarios->ActualizaFrame();
      vista.Pinta(AreaDibujo(s), ++sello);
    }
    for (int y = 0; y < kAlto; ++y)
      std::copy_n(s.Fila(y), kAncho, hoja.Fila(i / 2 * kAlto + y) + i % 2 * kAncho);
    ++i;
  }
  EXPECT_TRUE(MuestraImagen(hoja, "Conos", 200));
}

}  // namespace
