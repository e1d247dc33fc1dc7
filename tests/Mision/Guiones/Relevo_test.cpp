// The sample's mission with scripts, played with the mouse.
#include "Gente/Aliados/ComporAliadoScript.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Geometria/PosicionNombrada.h"

class Relevo : public EntornoInterfaz {
 protected:
  static bool Ocupa(std::string_view token, std::string_view nombre) {
    const PosicionNombrada* suya = Quien(token).GetPosicionAsignada();
    return suya && !suya->Reservada() && suya->nombre == nombre;
  }
  static bool Ticks(const auto& condicion) {
    for (int i = 0; i < 1500 && !condicion(); ++i) partida->Actualiza(true);
    return condicion();
  }
};

TEST_F(Relevo, TheGuardsChangePlacesAndTheRiflemanCoversTheRescue) {
  ASSERT_NO_FATAL_FAILURE(Juega("RELEVO"));
  EXPECT_TRUE(Ticks([] {
    return Ocupa("FUSILERO", "ESQUINA") && Ocupa("PRIMERO", "HUERTO") && Ocupa("SEGUNDO", "PORTON");
  }));

  Clic(Pixel("FUSILERO", 12));
  ASSERT_EQ(Seleccion(), "FUSILERO");
  ASSERT_TRUE(Boton("IT_AP_ARRODILLADO_S"));
  Clic(*Boton("IT_AP_ARRODILLADO_S"));
  Frames(20);
  Foto("relevo");

  Interfaz().SeleccionaLista({&Quien("BREVANE")});
  Clic(Pixel("PRESO", 10));
  EXPECT_TRUE(Ticks([] { return Quien("PRIMERO").estado & Quien("SEGUNDO").estado & Bicho::kMuerto; }));
}
