// The sample's traps and fires, played with the mouse.
#include "Cosas/Armas/ArmasMundo.h"
#include "Cosas/Armas/ComporTrampas.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Suelo/Escenario.h"

namespace {

struct TrampasEnPantalla : EntornoInterfaz {
  void Usa(std::string_view quien, std::string_view boton) {
    Interfaz().SeleccionaLista({&Quien(quien)});
    Frames(2);
    ASSERT_TRUE(Boton(boton)) << boton;
    Clic(*Boton(boton));
  }
  void Mira(const std::string& nombre) {
    gestorAplicacion->dibujar = true;
    Frames(1);
    Foto(nombre);
    gestorAplicacion->dibujar = false;
  }
};

TEST_F(TrampasEnPantalla, AWireIsLaidAndLoadedAndTheFlameBurnsWhileTheButtonIsHeld) {
  ASSERT_NO_FATAL_FAILURE(Juega("TRAMPAS"));

  Usa("CONDUCTOR", "IT_CEPO_S");
  Clic(Pixel(Vector3{190, 170, 0}));
  Usa("ARTIFICIERO", "IT_CABLETRAMPA_S");
  Clic(Pixel(Vector3{240, 230, 0}));
  Senala(Pixel(Vector3{240, 225, 0}));
  Frames(2);
  EXPECT_EQ(CursorActual(), Cursor::NoCable);
  Clic(Pixel(Vector3{260, 150, 0}));
  ASSERT_TRUE(Hasta([] { return Distancia("ARTIFICIERO", {260, 150, 0}) < 18; }));
  Frames(30);
  Usa("ARTIFICIERO", "IT_GRANADA_S");
  Clic(Pixel(Vector3{248, 200, 17}));
  ASSERT_TRUE(Hasta([] { return Quien("TRAMPACABLE").Datos<DatosTrampaCable>()->explosivo.Get(); }));

  Usa("CONDUCTOR", "IT_BOMBA_HUMO_S");
  Clic(Pixel(Vector3{200, 300, 0}));
  Frames(130);
  Usa("ARTIFICIERO", "IT_LANZALLAMAS_S");
  const PuntoEntero2 blanco = Pixel(Vector3{380, 240, 0});
  Senala(blanco);
  Raton(Suceso::Boton, blanco);
  ASSERT_TRUE(Hasta([] { return mundo->BuscaBichoPorToken("ARTIFICIERO_L"); }));
  Frames(8);
  mundo->Armas().CreaExplosion({{25, 300, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({25, 300})},
                               TipoExplosion::MinaAntipersonal, nullptr);
  Frames(3);
  Mira("trampas");
  Senala(*Boton("OJO"));
  Raton(Suceso::SueltaBoton, *Boton("OJO"));
  Frames(2);
  EXPECT_FALSE(mundo->BuscaBichoPorToken("ARTIFICIERO_L")) << "wherever the button is let go";

  partida->GetVentanas()->Visores().Activo()->camara.CentraEn(Vector3{700, 500, 0});
  mundo->Armas().CreaExplosion(Quien("DEPOSITO").GetLugar(), TipoExplosion::Bomba, nullptr);
  Frames(20);
  Mira("deposito");
  EXPECT_TRUE(partida->GetVentanas()->Visores().SeVe(Quien("DEPOSITO"))) << "its script takes the view there";
}

}  // namespace
