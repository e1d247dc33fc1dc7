#include "Base/Plataforma/Mezclador.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <vector>

#include "Base/Plataforma/Reloj.h"
#include "Base/Plataforma/Sonido.h"

using namespace plataforma;
using testing::ElementsAre;

namespace {

constexpr int kHz = 22050;

std::vector<int16_t> Mezcla(Mezclador& m, size_t instantes) {
  std::vector<int16_t> salida(2 * instantes);
  m.Mezcla(salida);
  return salida;
}

std::vector<int16_t> Izquierda(Mezclador& m, size_t instantes) {
  const auto todo = Mezcla(m, instantes);
  std::vector<int16_t> lado;
  for (size_t i = 0; i < todo.size(); i += 2) lado.push_back(todo[i]);
  return lado;
}

std::unique_ptr<BufferPcm> Mono(Mezclador& m, const std::vector<int16_t>& muestras, int hz = kHz) {
  auto b = m.CreaBuffer({hz, 16, 1}, muestras.size() * 2);
  b->Escribe(0, std::as_bytes(std::span(muestras)));
  return b;
}

}  // namespace

TEST(Mezclador, PlaysEveryFormatOnceAndThenIsSilent) {
  const uint8_t ocho[] = {128, 255, 0, 128}, dieciseis[] = {1, 0, 2, 0, 3, 0, 4, 0};
  struct Caso {
    int bits, canales;
    std::span<const uint8_t> bytes;
    std::vector<int16_t> sale;
  };
  const Caso casos[] = {{8, 1, ocho, {0, 0, 32512, 32512, -32768, -32768, 0, 0, 0, 0}},
                        {8, 2, ocho, {0, 32512, -32768, 0, 0, 0, 0, 0, 0, 0}},
                        {16, 1, dieciseis, {1, 1, 2, 2, 3, 3, 4, 4, 0, 0}},
                        {16, 2, dieciseis, {1, 2, 3, 4, 0, 0, 0, 0, 0, 0}}};
  for (const Caso& caso : casos) {
    Mezclador m(kHz);
    const auto b = m.CreaBuffer({kHz, caso.bits, caso.canales}, caso.bytes.size());
    b->Escribe(0, std::as_bytes(caso.bytes));
    b->Toca(false);
    EXPECT_EQ(Mezcla(m, 5), caso.sale) << caso.bits << " bits, " << caso.canales << " channels";
    EXPECT_FALSE(b->Suena());
    EXPECT_EQ(b->Cursor(), 0u);
  }
  Mezclador m(kHz);
  EXPECT_FALSE(m.CreaBuffer({kHz, 24, 2}, 600));
  EXPECT_FALSE(m.CreaBuffer({kHz, 16, 2}, 3));
}

TEST(Mezclador, LoopsToTheSample) {
  Mezclador m(kHz);
  const auto b = Mono(m, {1, 2, 3, 4, 5});
  b->Toca(true, 6);
  EXPECT_THAT(Izquierda(m, 2), ElementsAre(1, 2));
  EXPECT_EQ(b->Cursor(), 4u);
  EXPECT_THAT(Izquierda(m, 7), ElementsAre(3, 4, 5, 4, 5, 4, 5));
  b->Para();
  EXPECT_THAT(Izquierda(m, 2), ElementsAre(0, 0));
  b->PonCursor(2);
  b->Toca(true, 6);
  EXPECT_THAT(Izquierda(m, 2), ElementsAre(2, 3));
}

TEST(Mezclador, OtherRatesKeepPitch) {
  Mezclador m(kHz);
  const auto lento = Mono(m, {0, 100, 200}, kHz / 2);
  lento->Toca(false);
  EXPECT_THAT(Izquierda(m, 7), ElementsAre(0, 50, 100, 150, 200, 200, 0));

  const auto rapido = Mono(m, {1, 2, 3, 4, 5}, 2 * kHz);
  rapido->Toca(true);
  EXPECT_THAT(Izquierda(m, 2), ElementsAre(1, 3));
  EXPECT_THAT(Izquierda(m, 2), ElementsAre(5, 2)) << "the step from the end leads beyond the first sample";
  rapido->PonHz(100);
  rapido->PonHz(100000);
  EXPECT_THAT(Izquierda(m, 1), ElementsAre(4));
}

TEST(Mezclador, VolumeAndPanAreHundredthsOfADecibel) {
  Mezclador m(kHz);
  const auto b = Mono(m, {10000});
  b->Toca(true);
  struct Caso {
    int general, volumen, pan, izquierda, derecha;
  };
  for (const Caso& c : {Caso{0, 0, 0, 10000, 10000},
                        {0, -2000, 0, 1000, 1000},
                        {-2000, -2000, 0, 100, 100},
                        {0, 0, 2000, 1000, 10000},
                        {0, 0, -10000, 10000, 0},
                        {0, -10000, 0, 0, 0}}) {
    m.PonVolumen(c.general);
    b->PonVolumen(c.volumen);
    b->PonPan(c.pan);
    const auto sale = Mezcla(m, 1);
    EXPECT_NEAR(sale[0], c.izquierda, 1) << c.general << ' ' << c.volumen << ' ' << c.pan;
    EXPECT_NEAR(sale[1], c.derecha, 1) << c.general << ' ' << c.volumen << ' ' << c.pan;
  }
  m.PonVolumen(0);
  const auto fuerte = Mono(m, {32767}), otro = Mono(m, {32767});
  fuerte->Toca(true);
  otro->Toca(true);
  EXPECT_THAT(Izquierda(m, 1), ElementsAre(32767)) << "too loud a sum is cut, not wrapped";
}

TEST(Mezclador, NeitherAnEndNorANewVolumeClicks) {
  Mezclador m(kHz);
  auto b = Mono(m, std::vector<int16_t>(10, 10000));
  b->Toca(true);
  std::vector<int16_t> oido = Izquierda(m, 100);
  const auto sigue = [&] {
    const auto mas = Izquierda(m, 500);
    oido.insert(oido.end(), mas.begin(), mas.end());
  };
  b->PonVolumen(-2000);
  sigue();
  b->PonVolumen(0);
  sigue();
  m.PonVolumen(-2000);
  sigue();
  m.PonVolumen(0);
  sigue();
  b->Para();
  sigue();
  for (size_t i = 1; i < oido.size(); ++i) ASSERT_LT(std::abs(oido[i] - oido[i - 1]), 200) << i;
  EXPECT_LT(oido.back(), 10);
  b->Toca(true);
  oido = Izquierda(m, 100);
  b.reset();
  sigue();
  for (size_t i = 1; i < oido.size(); ++i) ASSERT_LT(std::abs(oido[i] - oido[i - 1]), 200) << i;
  EXPECT_LT(oido.back(), 10);
}

TEST(Mezclador, AQueueCountsOnlyWhatItPlayed) {
  Mezclador m(kHz);
  const auto cola = m.CreaCola();
  cola->Anade(std::vector<int16_t>{1, -1, 2, -2});
  EXPECT_THAT(Mezcla(m, 3), ElementsAre(1, -1, 2, -2, 0, 0));
  EXPECT_EQ(cola->Tocado(), 2u);
  cola->Pausa(true);
  cola->AnadeSilencio(5);
  Mezcla(m, 3);
  EXPECT_EQ(cola->Tocado(), 2u);
  EXPECT_EQ(cola->Final(), 7u);
  cola->Pausa(false);
  Mezcla(m, 3);
  EXPECT_EQ(cola->Tocado(), 5u);
}

TEST(Sonido, RunsInRealTimeWithoutACard) {
  const char* antes = std::getenv("SDL_AUDIODRIVER");
  const std::string guardado = antes ? antes : "";
  for (const char* conductor : {"dummy", "ninguno"}) {
    setenv("SDL_AUDIODRIVER", conductor, 1);
    ASSERT_TRUE(AbreSonido(kHz)) << conductor;
    const auto b = Sonido()->CreaBuffer({kHz, 16, 1}, kHz / 5);  // a tenth of a second
    const int64_t principio = Cuenta();
    b->Toca(false);
    while (b->Suena() && Cuenta() < principio + 5 * kFrecuencia) EsperaHasta(Cuenta() + kFrecuencia / 200);
    EXPECT_FALSE(b->Suena()) << conductor;
    EXPECT_GT(Cuenta() - principio, kFrecuencia / 25) << conductor;
    CierraSonido();
    EXPECT_FALSE(Sonido());
  }
  antes ? setenv("SDL_AUDIODRIVER", guardado.c_str(), 1) : unsetenv("SDL_AUDIODRIVER");
}
