// The sample's missions, played to their end by texts of orders: jugadas/MISSION-how.txt. Each begins with
// what has to come of it, GANA or PIERDE. Its other lines are
//   TOKEN VERB [operands] [!]   an order; with ! as by a double click
//   - TICKS                     a wait
//   . TOKEN TICKS               until he has done it, for so long at most
//   @ TOKEN X Y RADIUS TICKS    until he is so near
#include <fstream>
#include <sstream>

#include "EntornoPrograma.h"
#include "Juego/Equipo/ComporUsuario.h"
#include "Juego/Intendencia/ReglasMision.h"
#include "Juego/Ordenes/Orden.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Perfiles/Dificultad.h"
#include "Juego/Perfiles/GestorPerfiles.h"
#include "Juego/Suelo/Escenario.h"

namespace {

constexpr std::pair<std::string_view, TipoOperandos> kVerbos[] = {
#define VERBO(nombre, operandos, sustituye, deja) {#nombre, TipoOperandos::operandos},
#include "Juego/Ordenes/VerbosOrden.inc"
#undef VERBO
};

std::vector<std::string> Textos() {
  std::vector<std::string> textos;
  for (const auto& f : std::filesystem::directory_iterator(CarpetaPruebas() + "/jugadas"))
    textos.push_back(f.path().stem().string());
  std::ranges::sort(textos);
  return textos;
}

}  // namespace

class Jugadas : public EntornoPrograma, public testing::WithParamInterface<std::string> {
 protected:
  static Bicho* Quien(const std::string& token) { return mundo->BuscaBichoPorToken(token); }

  // What has been decided, but for what the player is only told on the way.
  static std::optional<Desenlace> Fin() {
    const auto fin = mundo->Reglas().finMision.Mostrado();
    return fin > Desenlace::FaltanPorHuir && fin != Desenlace::FaltaSubir ? fin : std::nullopt;
  }
  void Corre(int ticks) {
    for (; ticks > 0 && partida && !Fin(); --ticks) {
      const auto tick = partida->GetTick();
      ASSERT_TRUE(programa->Frame());
      if (partida && partida->GetTick() == tick && !Fin())
        gestorAplicacion->PideJuego();  // from a page of advice
    }
  }
  void Hasta(int ticks, const auto& condicion) {
    while (ticks-- > 0 && !Fin() && !condicion()) Corre(1);
  }

  static PosicionMundo Lugar(const Bicho& quien, std::istream& linea) {
    Vector3 p;
    linea >> p.x >> p.y;
    if (!(linea >> p.z)) p.z = 0, linea.clear();
    return {p, mundo->GetEscenario(quien.GetEscenario())->GetSectorEnPunto(EnPlanta(p))};
  }

  static void Ordena(Bicho& quien, std::istringstream& linea) {
    std::string verbo;
    linea >> verbo;
    const auto fila = std::ranges::find(kVerbos, verbo, &std::pair<std::string_view, TipoOperandos>::first);
    ASSERT_NE(fila, std::end(kVerbos)) << verbo;
    Orden orden{static_cast<VerboOrden>(fila - kVerbos), linea.str().ends_with('!'), 0, {}};
    if (fila->second == TipoOperandos::Punto) orden.operandos = operandos::Punto{Lugar(quien, linea)};
    if (fila->second == TipoOperandos::Bicho) {
      std::string token;
      linea >> token;
      ASSERT_TRUE(Quien(token)) << token;
      orden.operandos = operandos::Objetivo{Quien(token)};
    }
    partida->ordenes.Emite(quien, orden);
  }

  void Juega(const std::string& texto) {
    std::istringstream linea(texto);
    std::string que, token;
    int ticks = 0;
    linea >> que;
    if (que == "-") {
      linea >> ticks;
      return Corre(ticks);
    }
    const bool espera = que == "." || que == "@";
    if (espera) linea >> token;
    Bicho* const quien = Quien(espera ? token : que);
    ASSERT_TRUE(quien);
    if (que == ".") {
      linea >> ticks;
      Corre(2);
      Hasta(ticks,
            [&] { return !dynamic_cast<ComporUsuario&>(*quien->GetComportamiento()).GetAccionEnCurso(); });
    } else if (que == "@") {
      Punto2 p;
      float radio = 0;
      linea >> p.x >> p.y >> radio >> ticks;
      Hasta(ticks, [&] { return LongitudCuadrada(EnPlanta(quien->GetPosicion()) - p) < radio * radio; });
    } else {
      Ordena(*quien, linea);
    }
  }
};

TEST_P(Jugadas, EndAsTheyHaveTo) {
  ASSERT_TRUE(Arranca());
  gestorPerfiles->ImponeDificultad(Dificultad::Normal);
  gestorAplicacion->PideArrancaMision(
      {.nombre = GetParam().substr(0, GetParam().find('-')), .carpeta = "IS"});
  ASSERT_TRUE(Frames(5));
  ASSERT_TRUE(partida);
  gestorAplicacion->dibujar = false;
  gestorAplicacion->PideJuego();  // without the briefing
  ASSERT_TRUE(Frames(1));

  std::ifstream fichero(CarpetaPruebas() + "/jugadas/" + GetParam() + ".txt");
  std::string linea, final;
  std::getline(fichero, final);
  while (!Fin() && std::getline(fichero, linea)) {
    if (linea.empty() || linea.starts_with('#')) continue;
    SCOPED_TRACE("tick " + std::to_string(partida->GetTick()) + ": " + linea);
    Juega(linea);
    if (HasFatalFailure()) return;
  }
  EXPECT_EQ(Fin() == Desenlace::Cumplida, final == "GANA");
  EXPECT_TRUE(Fin()) << "the play ends before the mission does";
}

INSTANTIATE_TEST_SUITE_P(DeLaMuestra, Jugadas, testing::ValuesIn(Textos()), [](const auto& info) {
  std::string nombre = info.param;
  std::ranges::replace(nombre, '-', '_');
  return nombre;
});
