// The game in a window that somebody works with a mouse and a keyboard. Run by itself under a virtual
// display.
#include <cstdlib>

#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Ventana.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Programa/EntornoPrograma.h"

class JuegoReal : public EntornoPrograma {
 protected:
  // Real input takes its time to arrive.
  testing::AssertionResult Hasta(const std::function<bool()>& llega) {
    const int64_t fin = plataforma::Cuenta() + 5 * plataforma::kFrecuencia;
    for (; plataforma::Cuenta() < fin; Frames(1))
      if (llega()) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "nothing happened";
  }
  void Haz(const std::string& que) {
    ASSERT_EQ(std::system(("xdotool search --name '^Brevantos 2$' " + que).c_str()), 0) << que;
  }

  void Tamano(int w, int h) {
    Haz("windowsize --sync %1 " + std::to_string(w) + " " + std::to_string(h));
    ancho = w;
    alto = h;
  }
  // At a point of the game's picture, which is as large as the window lets it be.
  void Clic(PuntoEntero2 p) {
    const double escala = std::min(ancho / 640.0, alto / 480.0);
    const auto donde = [escala](int v, int lado, int picture) {
      return std::to_string(static_cast<int>((v - picture / 2) * escala + lado / 2.0));
    };
    const std::string sitio = donde(p.x, ancho, 640) + " " + donde(p.y, alto, 480);
    Haz("mousemove --sync --window %1 " + sitio + " click 1");
  }

  int ancho = 0, alto = 0;
};

TEST_F(JuegoReal, IsWorkedByMouseAndKeysInAWindowOfAnySize) {
  ASSERT_TRUE(Arranca());
  if (!plataforma::HayPantalla()) GTEST_SKIP() << "no display";
  Frames(3);
  Tamano(960, 720);
  Clic({100, 328});  // options
  Clic({100, 132});  // video
  Clic({100, 156});  // the size of the picture
  EXPECT_TRUE(Hasta([] { return configuracion->modoVideo == 1; }));
  Tamano(900, 500);  // wider than the picture
  Clic({100, 156});
  EXPECT_TRUE(Hasta([] { return configuracion->modoVideo == 2; }));

  Haz("key Escape Escape");
  Clic({100, 136});  // missions
  Clic({100, 180});  // the first one
  const auto muestra = [](TipoPantalla tipo) {
    return [tipo] { return gestorAplicacion->GetTipoPantalla() == tipo; };
  };
  EXPECT_TRUE(Hasta(muestra(TipoPantalla::Briefing)));
  Frames(5);  // in which the mission sets itself up
  Haz("key Escape");
  ASSERT_TRUE(Hasta(muestra(TipoPantalla::Juego)));
  // A drag is followed out of the window.
  Haz("mousemove --sync --window %1 450 250 mousedown 3");
  EXPECT_TRUE(Hasta([] { return plataforma::BotonAbajo(1); }));
  Haz("mousemove --sync --window %1 500 300");
  EXPECT_TRUE(Hasta([] { return partida->GetVentanas()->Arbol().Capturada(); }));
  Haz("mousemove --sync --window %1 500 600");
  EXPECT_TRUE(Hasta([] { return dispositivoRaton->Puntero().value_or(PuntoEntero2{}).y > 768; }));
  Haz("mouseup 3");
  EXPECT_TRUE(Hasta([] { return !partida->GetVentanas()->Arbol().Capturada(); }));

  Haz("key Escape");
  EXPECT_TRUE(Hasta(muestra(TipoPantalla::MenuEnJuego)));
  Haz("key Up Return Left Return");  // leave
  EXPECT_TRUE(Hasta(muestra(TipoPantalla::Menus)));

  Haz("mousemove 3 3");  // nothing holds the pointer back
  EXPECT_TRUE(Hasta([] {
    int x, y;
    return !plataforma::Puntero(x, y);
  }));
  Clic({100, 392});  // quit
  EXPECT_TRUE(Hasta([this] { return !Frames(1); }));
}
