// The sample's mission of meshes: its scenarios turn, and a wall can be taken away.
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/Matematica.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "comun/Entorno.h"
#include "comun/Png.h"

namespace {

class Giro : public Entorno {
 protected:
  // The folder has to be set before the game starts, since the mission is read from it.
  Giro() {
    ficheros.Inicia(CarpetaMuestra());
    EXPECT_TRUE(Partida::Arranca({"GIRO", "IS"}));
  }
  ~Giro() override { Partida::Termina(); }

  // Paints a scenario in a view of its own and removes that view again, so calls don't affect each
  // other. The scenario must have a backdrop and a turning point, as both are used unchecked.
  static Superficie Mira(int escenario, float grados, float zoom) {
    const EscenarioGrafico& e = *gestorEscenarios->GetEscenarioGrafico(escenario);
    VistaFondo& vista = e.fondo->CreaVista();
    vista.PonTamano(400, 300);
    vista.PonAngulos(mates::DeGrados(grados), mates::DeGrados(40));
    vista.PonPosicion({}, zoom);
    vista.CentraEnPunto(*e.posGiro);
    Superficie s(400, 300);
    vista.Pinta(AreaDibujo(s), 1);
    e.fondo->DestruyeVista(vista);
    return s;
  }
};

TEST_F(Giro, TheWallOfTheStoreRoomFallsForGood) {
  ASSERT_EQ(gestorEscenarios->NumeroEscenarios(), 2);
  ASSERT_TRUE(gestorEscenarios->GetEscenarioGrafico(0)->fondo &&
              gestorEscenarios->GetEscenarioGrafico(1)->fondo);
  // Opposite directions must give different pictures, or the turn would have no effect.
  EXPECT_NE(Mira(0, 45, 0.5f), Mira(0, 225, 0.5f));

  const Superficie entera = Mira(1, 30, 1);
  EscenarioGrafico* cuarto = gestorEscenarios->GetEscenarioGrafico(1);
  cuarto->PonBloque("MURO", false);
  // Block names are found whatever their case: this one is RUINA further down.
  cuarto->PonBloque("ruina", true);
  const Superficie rota = Mira(1, 30, 1);
  EXPECT_TRUE(MuestraImagen(rota, "CUARTO_RUINA"));

  FlujoEscritura guarda;
  gestorEscenarios->Serializa(guarda);
  // The change is undone before loading, and the picture compared with the whole wall, so the ruin
  // seen at the end can only come from the saved bytes.
  cuarto->PonBloque("MURO", true);
  cuarto->PonBloque("RUINA", false);
  EXPECT_EQ(Mira(1, 30, 1), entera);
  FlujoLectura lee({guarda.Datos().begin(), guarda.Datos().end()});
  gestorEscenarios->Serializa(lee);
  EXPECT_EQ(Mira(1, 30, 1), rota);
}

}  // namespace
