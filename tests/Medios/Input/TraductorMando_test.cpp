#include <SDL.h>
#include <gmock/gmock.h>

#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/TraductorMandoConsola.h"
#include "Medios/Input/TraductorMandoTeclas.h"
#include "comun/Entorno.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr uint32_t kCentrado = 0xFFFFFFFF;

plataforma::Mando EnReposo() {
  plataforma::Mando m{};
  for (int& eje : m.eje) eje = 32768;
  for (uint32_t& hat : m.hat) hat = kCentrado;
  return m;
}

std::vector<int> Codigos(const plataforma::Mando& m, RangosMando rangos = {}) {
  const auto bits = TraductorMandoTeclas::Decodifica(m, rangos);
  std::vector<int> codigos;
  for (size_t i = 0; i < bits.size(); ++i)
    if (bits[i]) codigos.push_back(static_cast<int>(i));
  return codigos;
}

class Rangos : public Entorno {};

}  // namespace

TEST(MandoTeclas, EveryPartHasItsCode) {
  EXPECT_THAT(Codigos(EnReposo()), IsEmpty());
  plataforma::Mando m = EnReposo();
  m.boton[0] = m.boton[31] = 1;
  EXPECT_THAT(Codigos(m), ElementsAre(0, 31));

  const std::pair<uint32_t, std::vector<int>> hats[] = {
      {0, {36}},         {4500, {36, 38}}, {9000, {38}},      {13500, {37, 38}}, {18000, {37}},
      {22500, {37, 39}}, {27000, {39}},    {31500, {36, 39}}, {100, {}},         {kCentrado, {}}};
  for (const auto& [hat, codigos] : hats) {
    m = EnReposo();
    m.hat[1] = hat;
    EXPECT_EQ(Codigos(m), codigos) << hat;
  }

  const struct {
    int eje, valor;
    std::vector<int> codigos;
  } ejes[] = {{0, 10000, {48}}, {0, 0x3FFF, {}},  {1, 60000, {51}}, {3, 0, {54}},
              {4, 65535, {57}}, {6, 65535, {57}}, {7, 0, {58}},     {5, 0, {58}}};
  for (const auto& caso : ejes) {
    m = EnReposo();
    m.eje[caso.eje] = caso.valor;
    EXPECT_EQ(Codigos(m), caso.codigos) << caso.eje << " " << caso.valor;
  }
  m = EnReposo();
  EXPECT_THAT(Codigos(m, {32000, 33000}), testing::SizeIs(6));
}

TEST(MandoTeclas, EachChangeIsOneEvent) {
  SDL_InitSubSystem(SDL_INIT_JOYSTICK);
  const int cual = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 3, 4, 1);
  SDL_Joystick* mando = SDL_JoystickOpen(cual);
  ASSERT_NE(mando, nullptr);
  SDL_JoystickSetVirtualAxis(mando, 2, -32768);  // a trigger let go
  SDL_JoystickSetVirtualButton(mando, 3, 1);

  DispositivoRaton raton;
  dispositivoRaton = &raton;
  std::vector<int> eventos;  // codes, negative for those let go
  raton.PonReceptor([&](const EventoInput& e) {
    if (EsDeMando(e.tipo)) eventos.push_back(e.tipo == TipoInput::MandoPulsado ? e.codigo : -e.codigo);
  });
  TraductorMandoTeclas traductor({});
  const auto frame = [&] {
    eventos.clear();
    traductor.Actualiza();
    raton.Sondea();
    return eventos;
  };
  EXPECT_THAT(frame(), IsEmpty());  // what is held at the start doesn't count as pressed
  SDL_JoystickSetVirtualButton(mando, 3, 0);
  SDL_JoystickSetVirtualButton(mando, 1, 1);
  SDL_JoystickSetVirtualAxis(mando, 2, 32767);
  EXPECT_THAT(frame(), ElementsAre(0x10001, -0x10003, 0x10035));
  EXPECT_TRUE(traductor.CodigoPulsado(0x10001));
  EXPECT_THAT(frame(), IsEmpty());
  SDL_JoystickSetVirtualAxis(mando, 2, -32768);
  EXPECT_THAT(frame(), ElementsAre(-0x10035));

  SDL_JoystickClose(mando);
  SDL_JoystickDetachVirtual(cual);
  EXPECT_THAT(frame(), ElementsAre(-0x10001));  // no button stays down without its pad
  EXPECT_FALSE(traductor.CodigoPulsado(0x10001));
  dispositivoRaton = nullptr;
  SDL_QuitSubSystem(SDL_INIT_JOYSTICK);
}

TEST_F(Rangos, FromTheGamesKeyMapOrTheWholeReach) {
  const struct {
    const char* mapa;
    int minimo, maximo;
  } casos[] = {{"[ .RANGOS_JOYSTICK ( 100 500 900 ) ]", 100, 900},
               {"[ .RANGOS_JOYSTICK ( 5 5 5 ) ]", 0, 65535},
               {"[ .RANGOS_JOYSTICK ( 5 ) ]", 0, 65535},
               {"( )", 0, 65535}};
  for (const auto& caso : casos) {
    Pon("DATA/INTERFAZ/MAPEADOINPUT.MSB", caso.mapa);
    EXPECT_EQ(LeeRangosMando().minimo, caso.minimo) << caso.mapa;
    EXPECT_EQ(LeeRangosMando().maximo, caso.maximo) << caso.mapa;
  }
}

TEST(MandoConsola, KnownLayouts) {
  const struct {
    int tipo;
    void (*mueve)(plataforma::Mando&);
    std::vector<int> botones;
    int x, y;
  } casos[] = {
      {0, [](plataforma::Mando& m) { m.boton[5] = 1, m.eje[1] = 0; }, {4}, 0, 0},
      {0, [](plataforma::Mando& m) { m.boton[7] = 1, m.eje[1] = 0, m.eje[0] = 0xFFFF; }, {}, 128, -128},
      {0, [](plataforma::Mando& m) { m.boton[2] = m.boton[9] = m.boton[6] = 1; }, {0, 8, 10}, 0, 0},
      {1, [](plataforma::Mando& m) { m.hat[0] = 13500; }, {}, 64, 64},
      {1, [](plataforma::Mando& m) { m.boton[7] = m.boton[3] = 1, m.hat[0] = 13500; }, {1, 5, 7}, 0, 0},
      {2, [](plataforma::Mando& m) { m.eje[0] = 3200, m.eje[1] = 32511; }, {}, -127, 0},
      {2,
       [](plataforma::Mando& m) { m.eje[0] = 55000, m.eje[1] = 65535, m.eje[3] = 0xFFFF, m.eje[6] = 0; },
       {5, 6},
       128,
       128},
      {3,
       [](plataforma::Mando& m) { m.eje[0] = 49280, m.eje[1] = 50000, m.hat[0] = 31500, m.boton[9] = 1; },
       {4, 6},
       0,
       0},
      {4, [](plataforma::Mando& m) { m.boton[0] = 1, m.eje[0] = 0; }, {}, 0, 0}};
  for (const auto& caso : casos) {
    plataforma::Mando m = EnReposo();
    caso.mueve(m);
    const EstadoMando e = TraductorMandoConsola::Reduce(m, caso.tipo);
    std::vector<int> botones;
    for (size_t i = 0; i < e.boton.size(); ++i)
      if (e.boton[i]) botones.push_back(static_cast<int>(i));
    SCOPED_TRACE(&caso - casos);
    EXPECT_EQ(botones, caso.botones);
    EXPECT_EQ(e.x, caso.x);
    EXPECT_EQ(e.y, caso.y);
  }
}

TEST(MandoConsola, APadThatTheSystemKnowsNeedsNoSetting) {
  SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
  const int otro = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_UNKNOWN, 2, 2, 0);
  const int cual = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0);
  SDL_Joystick* mando = SDL_JoystickOpen(cual);
  ASSERT_NE(mando, nullptr);
  DispositivoRaton raton;
  dispositivoRaton = &raton;
  TraductorMandoConsola traductor(-1);
  traductor.Actualiza();
  SDL_JoystickSetVirtualButton(mando, SDL_CONTROLLER_BUTTON_START, 1);
  SDL_JoystickSetVirtualAxis(mando, SDL_CONTROLLER_AXIS_LEFTX, 32767);
  SDL_JoystickSetVirtualAxis(mando, SDL_CONTROLLER_AXIS_RIGHTY, -32768);
  traductor.Actualiza();
  EstadoMando esperado;
  esperado.boton[4] = esperado.boton[8] = true;
  esperado.x = 128;
  ASSERT_NE(traductor.Estado(), nullptr);
  EXPECT_TRUE(*traductor.Estado() == esperado);

  SDL_JoystickClose(mando);
  SDL_JoystickDetachVirtual(cual);
  SDL_JoystickDetachVirtual(otro);
  traductor.Actualiza();
  EXPECT_EQ(traductor.Estado(), nullptr);
  dispositivoRaton = nullptr;
  SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}
