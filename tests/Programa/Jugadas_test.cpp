// The sample's missions come to the end that their plays have to have.
#include "EntornoPrograma.h"
#include "Jugada.h"
#include "Mundo/Perfiles/Dificultad.h"

namespace {

std::vector<std::string> Textos() {
  std::vector<std::string> textos;
  for (const auto& f : std::filesystem::directory_iterator(Jugada::Carpeta()))
    if (f.is_regular_file()) textos.push_back(f.path().stem().string());
  std::ranges::sort(textos);
  return textos;
}

}  // namespace

class Jugadas : public EntornoPrograma, public testing::WithParamInterface<std::string> {};

TEST_P(Jugadas, EndAsTheyHaveTo) {
  ASSERT_TRUE(Arranca());
  gestorPerfiles->ImponeDificultad(Jugada(GetParam(), {}).Nivel());
  gestorAplicacion->PideArrancaMision(
      {.nombre = GetParam().substr(0, GetParam().find('-')), .carpeta = "IS"});
  ASSERT_TRUE(Frames(5));
  ASSERT_TRUE(partida);
  gestorAplicacion->dibujar = false;
  gestorAplicacion->PideJuego();  // without the briefing
  ASSERT_TRUE(Frames(1));
  Jugada(GetParam(), [this] {
    const auto tick = partida->GetTick();
    ASSERT_TRUE(Frames(1) && partida);
    if (partida->GetTick() == tick && !Jugada::Fin()) gestorAplicacion->PideJuego();  // from a page of advice
  }).Juega();
}

INSTANTIATE_TEST_SUITE_P(DeLaMuestra, Jugadas, testing::ValuesIn(Textos()), [](const auto& info) {
  std::string nombre = info.param;
  std::ranges::replace(nombre, '-', '_');
  return nombre;
});
