// People in the sample's yard, with all that goes with them.
#include <gtest/gtest.h>

#include "Base/utils/Configuracion.h"
#include "Base/utils/FlujoMemoria.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"
#include "Cuerpo/Escena/GestorEscenarios.h"
#include "Medios/EngineGrafico/VistaFondo.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/PaletasEfectos.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"
#include "Mundo/Mundo.h"
#include "Mundo/SeccionMundo.h"
#include "comun/Png.h"

namespace {

std::string Entidad(const std::string& token, int x, int y, const std::string& claves) {
  return "[ .TOKEN " + token + " .POS [ .ESC EXTERIOR .XYZ ( " + std::to_string(x) + " " + std::to_string(y) +
         " 0 ) ] .LISTAS ( EJEC ) " + claves + " ] ";
}

std::string Humano(const std::string& ani) {
  return ".ANIMADOR ( AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM " + ani + ".ANI ] )";
}

class Patio : public testing::Test {
 protected:
  Patio() {
    ficheros.Inicia(CarpetaMuestra());
    sistemaFicheros = &ficheros;
    gestorNotacion = &notacion;
    ajustes.cargaDinamica = false;
    configuracion = &ajustes;
    efectos.Carga("DATA\\FX\\FX.GRL");
    paletasEfectos = &efectos;
  }
  ~Patio() override {
    sistemaFicheros = nullptr, gestorNotacion = nullptr, configuracion = nullptr, paletasEfectos = nullptr;
  }

  // Thirty ticks of a new world, each of them painted if there is a surface. Answers its saved game.
  std::vector<uint8_t> Juega(Superficie* pantalla) {
    const auto arbol = notacion.LeeTexto(
        "[ .ESCENARIOS ( [ .NOMBRE EXTERIOR .SECTORES PATIO.SEC .TIPO 2D .FICHERO PATIO.CAM ] ) .BICHOS ( " +
        Entidad("WALKS", 230, 270, Humano("PROTA")) + Entidad("BLEEDS", 330, 250, Humano("GUARDIA")) +
        Entidad("BURNS", 370, 270, Humano("GUARDIA")) + Entidad("SWIMS", 250, 225, Humano("PROTA")) +
        Entidad("SPOT", 320, 310, ".ZONASELECCION ( Cilindro [ .RADIO 10 .ALTURA 20 ] )") + ") ]");
    SeccionMundo seccion("DATA\\MISIONES\\IS\\T.MIS", arbol->Raiz(), nullptr);
    mundo = new Mundo;
    EXPECT_TRUE(mundo->Carga(seccion));
    GestorEscenarios& graficos = mundo->Graficos();
    coloresMision = &graficos.Colores();
    VistaFondo* vista = pantalla ? &graficos.GetEscenarioGrafico(0)->fondo->CreaVista() : nullptr;

    const auto quien = [](const char* token) -> Bicho& { return *mundo->BuscaBichoPorToken(token); };
    Bicho& anda = quien("WALKS");
    anda.PideAnimAvance(AnimAvance::Andar);
    quien("SWIMS").PideAnimLibre(ANIM_NADAR, 0, 0.3f);
    quien("SWIMS").FijaPosicionAnim({250, 225, 2});
    quien("BURNS").PonQuemandose(true);
    if (pantalla) anda.ActivaResaltado(Bicho::kResalteSeleccionado);
    if (pantalla) quien("SPOT").ActivaResaltado(Bicho::kResalteObjetivo);
    for (int tick = 1; tick <= 30; ++tick) {
      anda.PonPosicion({anda.GetPosicion() + Vector3{1.6f, 0, 0}, anda.GetSector()}, 0);
      if (tick == 26) quien("BLEEDS").PideAnimHerido(true, ANIM_HERIDO);
      mundo->Actualiza();
      if (!vista) continue;
      if (tick == 1) vista->PonCamara(0);
      vista->PonTamano(pantalla->Ancho(), pantalla->Alto());
      vista->PonPosicion({}, 2);
      vista->CentraEnPunto({305, 275, 10});
      graficos.PreparaFrame();
      graficos.ActualizaFrame();
      vista->Pinta(AreaDibujo(*pantalla), tick, {});
      graficos.TerminaFrame(tick);
    }
    FlujoEscritura guardado;
    mundo->Serializa(guardado, nullptr);
    delete mundo;
    mundo = nullptr, coloresMision = nullptr;
    return {guardado.Datos().begin(), guardado.Datos().end()};
  }

  SistemaFicheros ficheros;
  GestorNotacion notacion;
  Configuracion ajustes;
  PaletasEfectos efectos;
};

}  // namespace

TEST_F(Patio, IsSeenAsItWasAndIsTheSameGameUnseen) {
  Superficie pantalla(400, 240);
  EXPECT_EQ(Juega(&pantalla), Juega(nullptr));
  EXPECT_TRUE(MuestraImagen(pantalla, "patio", 50));
}
