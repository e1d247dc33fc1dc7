#include "Jugador/Partida/VentanasPartida.h"

#include "EntornoInterfaz.h"

namespace {

class Contadora final : public V_Ventana {
 public:
  Contadora() : V_Ventana(Rect{0, 0, 640, 480}) {}
  void ProcesaRaton(const EventoInput& evento) override { tipos.push_back(evento.tipo); }
  std::vector<TipoInput> tipos;
};

}  // namespace

using VentanasPartidaTest = EntornoInterfaz;

TEST_F(VentanasPartidaTest, APressSoonAfterADoubleClickBelongsToIt) {
  using enum TipoInput;
  Empieza("");
  VentanasPartida ventanas({640, 480});
  Contadora hija;
  ventanas.Raiz().AnadeHija(hija);
  const auto pulsa = [&](TipoInput tipo) {
    hija.tipos.clear();
    ventanas.RecibeEvento({.tipo = tipo, .x = 10, .y = 10});
    return !hija.tipos.empty();
  };
  EXPECT_TRUE(pulsa(IzquierdoPulsado));
  EXPECT_TRUE(pulsa(IzquierdoDoble));
  for (int frame = 0; frame < 5; ++frame) {
    EXPECT_FALSE(pulsa(IzquierdoPulsado)) << frame;
    EXPECT_TRUE(pulsa(DerechoPulsado)) << "the other button is free";
    ventanas.Actualiza();
  }
  EXPECT_TRUE(pulsa(IzquierdoPulsado));

  EXPECT_TRUE(pulsa(DerechoDoble));
  EXPECT_FALSE(pulsa(DerechoPulsado));
  pulsa(PunteroMovido);
  EXPECT_TRUE(pulsa(DerechoPulsado)) << "the pointer has moved on";
}
