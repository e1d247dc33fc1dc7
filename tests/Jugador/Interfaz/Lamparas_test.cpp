// Lamps with a part of the scenery's picture that shows only while they burn.
#include "EntornoInterfaz.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "Mundo/Bicho/Impacto.h"

namespace {

class Lamparas : public EntornoInterfaz {
 protected:
  Superficie Mira(const Vector3& donde) {
    GestorVisores& visores = partida->GetVentanas()->Visores();
    visores.Activo()->camara.CentraEn(donde, 0);
    gestorAplicacion->dibujar = true;
    Frames(3);
    EXPECT_TRUE(Hasta([&] { return !visores.EsperaImagen(); }));
    gestorAplicacion->dibujar = false;
    constexpr int kLado = 60;
    const PuntoEntero2 centro = Pixel(donde);
    Superficie s(kLado, kLado);
    s.Copia(0, 0, Foto("lampara"), centro.x - kLado / 2, centro.y - kLado / 2, kLado, kLado);
    return s;
  }
};

}  // namespace

TEST_F(Lamparas, WhoeverPutsItOutChangesAStreamedPictureToo) {
  Juega("IS", {{"[ .TOKEN BREVANE", R"([ .TOKEN LUZ .POS [ .ESC EXTERIOR .XYZ ( 288 490 60 ) ] .FLOTANDO 1
                  .COMPORTAMIENTO ( ComporBombilla [ .POS_TARGET_LUZ ( 288 490 0 ) .ROMPIBLE 1 .DESTROZO_ASOCIADO CAJON ] ) ]
                [ .TOKEN BREVANE)"}});
  constexpr Vector3 kCajon{288, 490, 45};
  const Superficie encendida = Mira(kCajon);
  Quien("LUZ").Mensaje(CodigoMensaje::APAGAR);
  const Superficie apagada = Mira(kCajon);
  EXPECT_FALSE(apagada == encendida);
  Quien("LUZ").Mensaje(CodigoMensaje::ENCENDER);
  EXPECT_TRUE(Mira(kCajon) == encendida);
  EnviaImpacto(Quien("LUZ"),
               {.impacto = Impacto(TipoImpacto::Pistola, 10), .lugar = Quien("LUZ").GetLugar()});
  EXPECT_TRUE(Mira(kCajon) == apagada);
  ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV") && Partida::Carga("OUTPUT\\T.SAV"));
  EXPECT_TRUE(Mira(kCajon) == apagada);
}
