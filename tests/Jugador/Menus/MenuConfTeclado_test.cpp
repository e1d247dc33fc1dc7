#include <algorithm>

#include "EntornoMenus.h"
#include "Medios/Input/ConfiguracionTeclas.h"
#include "Medios/Input/MapeadorInput.h"

class Teclas : public EntornoMenus {
 protected:
  void Abre() {
    ASSERT_TRUE(Arranca());
    Frames(2);
    Clic({100, 328});  // options
    Clic({100, 204});
  }
  std::string De(OrdenJuego orden) { return gestorAplicacion->Mapeador().TextoTeclas(orden); }
  static constexpr PuntoEntero2 kAgacharse = {150, 115}, kDisparar = {150, 145};
};

TEST_F(Teclas, AGroupGetsALetterOrExchangesItAndTheRestOfTheMapStays) {
  using enum OrdenJuego;
  Abre();
  Clic(kAgacharse);
  Pulsa('7');  // is refused
  Pulsa(tecla::kEnter);
  Clic(kAgacharse);
  Pulsa('Y');
  Clic(kDisparar);
  Pulsa('Y');
  Pulsa(tecla::kIzquierda);
  Pulsa(tecla::kEnter);  // exchange
  Pulsa(tecla::kEsc);
  EXPECT_EQ(De(BOTON_ATACAR), "Y");
  EXPECT_EQ(De(BOTON_NOATACAR), "Y");

  Abre();
  EXPECT_EQ(De(BOTON_AGACHARSE), "A");
  EXPECT_EQ(De(BOTON_LEVANTARSEM), "A");
  EXPECT_EQ(De(BOTON_RIFLECORTO), "SHIFT R");  // a button without a letter of its own
  EXPECT_EQ(De(QUICK_SAVE), "F5");

  ASSERT_EQ(De(BOTON_MANO), "H");  // has no button, so the letter is shown as free
  Clic(kAgacharse);
  Pulsa('H');
  Pulsa(tecla::kEsc);
  EXPECT_EQ(De(BOTON_AGACHARSE), "H");
  EXPECT_EQ(De(BOTON_MANO), "");
  Clic({100, 204});
  Clic({450, 80});  // defaults
  Clic({300, 300}, 1);
  EXPECT_EQ(De(BOTON_ATACAR), "A");
  EXPECT_EQ(De(BOTON_AGACHARSE), "C");
}

// Also those that the page doesn't show: what takes off what the other has put on.
TEST_F(Teclas, WhatSharesALetterMovesTogether) {
  using enum OrdenJuego;
  ASSERT_TRUE(Arranca());
  ConfiguracionTeclas teclas;
  teclas.Carga();
  const auto traje = std::ranges::find(teclas.Botones(), "BOTON_PONER_TRAJE_BUZO", &BotonConfigurable::orden);
  ASSERT_NE(traje, teclas.Botones().end());
  teclas.Asigna(traje->grupo, 'Y');
  teclas.Guarda([](bool escritas) { EXPECT_TRUE(escritas); });
  gestorAplicacion->RecargaMapeoInput();
  for (const OrdenJuego orden :
       {BOTON_PONER_TRAJE_BUZO, BOTON_QUITAR_TRAJE_BUZO, BOTON_QUITAR_VESTIDOCANTORA})
    EXPECT_EQ(De(orden), "Y");
}
