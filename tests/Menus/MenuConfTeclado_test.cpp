#include "EntornoMenus.h"
#include "Input/MapeadorInput.h"

class Teclas : public EntornoMenus {
 protected:
  void Abre() {
    ASSERT_TRUE(Arranca());
    Frames(2);
    Clic({100, 328});  // options
    Clic({100, 204});
  }
  std::string De(OrdenJuego orden) { return gestorAplicacion->Mapeador().TextoTeclas(orden); }
  static constexpr PuntoEntero2 kAgacharse = {150, 115}, kPistola = {150, 145};
};

TEST_F(Teclas, AGroupGetsALetterOrExchangesItAndTheRestOfTheMapStays) {
  using enum OrdenJuego;
  Abre();
  Clic(kAgacharse);
  Pulsa('7');  // is refused
  Pulsa(tecla::kEnter);
  Clic(kAgacharse);
  Pulsa('Y');
  Clic(kPistola);
  Pulsa('Y');
  Pulsa(tecla::kIzquierda);
  Pulsa(tecla::kEnter);  // exchange
  Pulsa(tecla::kEsc);
  EXPECT_EQ(De(BOTON_PISTOLA), "Y");

  Abre();
  EXPECT_EQ(De(BOTON_AGACHARSE), "P");
  EXPECT_EQ(De(BOTON_LEVANTARSEM), "P");
  EXPECT_EQ(De(BOTON_RIFLECORTO), "SHIFT R");  // a button without a letter of its own
  EXPECT_EQ(De(QUICK_SAVE), "F5");
  Clic({450, 80});  // defaults
  Clic({300, 300}, 1);
  EXPECT_EQ(De(BOTON_PISTOLA), "P");
  EXPECT_EQ(De(BOTON_AGACHARSE), "C");
}
