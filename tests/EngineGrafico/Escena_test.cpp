// The sample's yard and its people, as a player sees them.
#include <gtest/gtest.h>

#include "EngineGrafico/ControlClima.h"
#include "comun/PatioVivo.h"
#include "comun/Png.h"

// The whole sheet is left beside the sample for people to look at. The yard may change any day, so the kept
// picture only has what moves in it, cut off where the scenery hides it.
TEST(Escena, PeopleInTheYardInAnyWeather) {
  constexpr int kTicks = 60, kAncho = 260, kAlto = 200;
  PatioVivo patio;
  const auto llega = [&](const char* quien, const char* animacion, Punto2 donde, float grados) {
    PatioVivo::Caminante& c = patio.Anade(quien, animacion, donde, grados);
    const float camino = c.velocidad * kTicks;
    const Angulo a = c.item.angulo;
    c.item.Coloca(Vector3{donde.x, donde.y, 0} - Vector3{static_cast<float>(mates::CosenoDe(a)) * camino,
                                                         static_cast<float>(mates::SenoDe(a)) * camino, 0});
  };
  llega("PROTA", "ANDAR", {602, 22}, 0);       // behind the wall
  llega("GUARDIA", "ANDAR", {640, -14}, 180);  // before it
  llega("PERSONA", "QUIETO_DE_PIE", {560, 60}, -60);
  llega("PROTA", "CORRER", {500, 135}, 20);
  llega("GUARDIA", "CORRER", {540, 34}, 0);
  for (int i = 0; i < kTicks; ++i) patio.Avanza();

  for (const bool soloGente : {false, true}) {
    Superficie hoja(3 * kAncho, 2 * kAlto), vista(kAncho, kAlto);
    int sitio = 0;
    const auto pinta = [&](Punto2 donde, float zoom, int camara = 0) {
      patio.Pinta(vista, donde, zoom, camara, {.sinImagen = soloGente});
      hoja.Copia(sitio % 3 * kAncho, sitio / 3 * kAlto, vista, 0, 0, kAncho, kAlto);
      ++sitio;
    };
    pinta({590, 50}, 1);
    pinta({606, 15}, 2.8f);
    pinta({590, 50}, 1, 1);  // from the other side
    pinta({430, 250}, 0.5f);
    for (const TipoClima tipo : {TipoClima::Lluvia, TipoClima::Nieve}) {
      ControlClima clima(tipo, 0);
      patio.fondo.clima = &clima;
      patio.Pinta(vista, {590, 50}, 1);
      for (int i = 0; i < 4000; ++i) patio.fondo.Actualiza();
      pinta({590, 50}, 1.4f);
      patio.fondo.clima = nullptr;
    }
    if (soloGente)
      EXPECT_TRUE(MuestraImagen(hoja, "Patio", 300));
    else
      png::Escribe(hoja, CARPETA_MUESTRA "../patio.png");
  }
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
