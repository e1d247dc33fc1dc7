// The sample's yard and its people, as a player sees them.
#include <gtest/gtest.h>

#include "EngineGrafico/ControlClima.h"
#include "comun/PatioVivo.h"
#include "comun/Png.h"

TEST(Escena, PeopleInTheYardInAnyWeather) {
  PatioVivo patio;
  patio.Anade("PROTA", "ANDAR", {594, 22}, 0);       // behind the wall
  patio.Anade("GUARDIA", "ANDAR", {648, -14}, 180);  // before it
  patio.Anade("PERSONA", "QUIETO_DE_PIE", {560, 60}, -60);
  patio.Anade("PROTA", "CORRER", {480, 128}, 20);  // past a tree
  patio.Anade("GUARDIA", "CORRER", {530, 34}, 10);
  for (int i = 0; i < 5; ++i) patio.Avanza();

  constexpr int kAncho = 260, kAlto = 200;
  Superficie hoja(3 * kAncho, 2 * kAlto), vista(kAncho, kAlto);
  int sitio = 0;
  const auto pinta = [&](Punto2 donde, float zoom) {
    patio.Pinta(vista, donde, zoom);
    hoja.Copia(sitio % 3 * kAncho, sitio / 3 * kAlto, vista, 0, 0, kAncho, kAlto);
    ++sitio;
  };
  pinta({590, 50}, 1);
  pinta({602, 15}, 2.8f);
  pinta({430, 250}, 0.5f);
  pinta({430, 250}, 0.25f);
  for (const TipoClima tipo : {TipoClima::Lluvia, TipoClima::Nieve}) {
    ControlClima clima(tipo, 0);
    patio.fondo.clima = &clima;
    patio.Pinta(vista, {590, 50}, 1);
    for (int i = 0; i < 4000; ++i) patio.fondo.Actualiza();
    pinta({590, 50}, 1.4f);
    patio.fondo.clima = nullptr;
  }
  EXPECT_TRUE(MuestraImagen(hoja, "Patio", hoja.Ancho() * hoja.Alto() / 100));
}

TEST(Escena, DevelopersSeeTheRoomThatThingsTakeUp) {
  PatioVivo patio;
  patio.Anade("PROTA", "QUIETO_DE_PIE", {594, 22}, 0);
  patio.Anade("GUARDIA", "ANDAR", {648, -14}, 180);
  patio.gente[0]->item.PonQuieto(true);
  Superficie hoja(520, 200), vista(260, 200);
  for (const bool mascaras : {false, true}) {
    for (int i = 0; i < 2; ++i) patio.Pinta(vista, {620, 50}, 1.4f, 0, {.sinImagen = true});
    if (mascaras) {
      patio.Vista().TrazaMascaras(AreaDibujo(vista));
    } else {
      patio.Vista().TrazaElementos(AreaDibujo(vista));
      patio.Vista().TrazaOrden(AreaDibujo(vista));
    }
    hoja.Copia(mascaras ? 260 : 0, 0, vista, 0, 0, 260, 200);
  }
  EXPECT_TRUE(MuestraImagen(hoja, "Trazas", 100));
}
