#include "Medios/Ventanas/PantallaVentanas.h"

#include <gtest/gtest.h>

#include <memory>

#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

struct Ventana : V_Ventana {
  Ventana(std::string& d, char l, const Rect& r, int n = 0) : V_Ventana(r, n), diario(d), letra(l) {}
  void RatonEntra() override { diario += std::string("+") + letra; }
  void RatonSale() override { diario += std::string("-") + letra; }
  void ProcesaRaton(const EventoInput& e) override {
    if (HijaEnPunto(e.x, e.y)) return V_Ventana::ProcesaRaton(e);
    diario += letra + std::to_string(e.x) + "," + std::to_string(e.y);
  }
  bool PierdeCaptura() override { return true; }
  std::string GetTextoAyuda(int x, int y) const override {
    return HijaEnPunto(x, y) ? V_Ventana::GetTextoAyuda(x, y) : std::string(1, letra);
  }
  std::string& diario;
  char letra;
};

EventoInput En(int x, int y) { return {.tipo = TipoInput::PunteroMovido, .x = x, .y = y}; }

struct Ventanas : testing::Test {
  Ventanas() {
    raiz.AnadeHija(*alta);
    raiz.AnadeHija(baja);
    baja.AnadeHija(nieta);
    pantalla.SetRaiz(&raiz);
  }
  std::string Diario() { return std::exchange(diario, {}); }

  std::string diario;
  Ventana raiz{diario, 'r', {0, 0, 100, 100}}, baja{diario, 'b', {10, 10, 50, 50}, 1},
      nieta{diario, 'n', {5, 5, 10, 10}};
  std::unique_ptr<Ventana> alta = std::make_unique<Ventana>(diario, 'a', Rect{40, 40, 50, 50}, 2);
  PantallaVentanas pantalla;
};

}  // namespace

TEST_F(Ventanas, TheTopMostWindowGetsTheMouseInItsOwnCoordinates) {
  pantalla.ProcesaRaton(En(50, 50));
  EXPECT_EQ(Diario(), "+aa10,10");
  pantalla.ProcesaRaton(En(16, 17));
  EXPECT_EQ(Diario(), "-a+nn1,2");
  pantalla.PunteroFuera();
  EXPECT_EQ(Diario(), "-n");
}

TEST_F(Ventanas, TheCapturingWindowKeepsTheMouseUntilItIsLost) {
  pantalla.Captura(baja);
  pantalla.ProcesaRaton(En(90, 90));
  EXPECT_EQ(Diario(), "b80,80");
  EXPECT_TRUE(pantalla.AvisaPerdidaCaptura());
  EXPECT_FALSE(pantalla.AvisaPerdidaCaptura());
}

TEST_F(Ventanas, AWindowThatEndsLeavesTheTree) {
  pantalla.ProcesaRaton(En(50, 50));
  pantalla.Captura(*alta);
  alta.reset();
  Diario();
  pantalla.ProcesaRaton(En(50, 50));
  EXPECT_EQ(Diario(), "+bb40,40");
}

TEST_F(Ventanas, HelpComesWhenThePointerRests) {
  pantalla.ProcesaRaton(En(50, 50));
  for (int i = 0; i < 19; ++i) pantalla.Actualiza();
  EXPECT_EQ(pantalla.TextoAyuda(), "");
  pantalla.Actualiza();
  EXPECT_EQ(pantalla.TextoAyuda(), "a");
  pantalla.PunteroFuera();
  for (int i = 0; i < 5; ++i) pantalla.Actualiza();
  EXPECT_EQ(pantalla.TextoAyuda(), "");
}
