// Quick saves while the disk takes its time.
#include <sys/syscall.h>

#include <chrono>
#include <condition_variable>
#include <mutex>

#include "Jugador/Menus/EntornoMenus.h"
#include "Jugador/Partida/Partida.h"
#include "Mundo/Perfiles/Perfil.h"

namespace {

using namespace std::chrono_literals;

std::mutex cerrojo;
std::condition_variable cambio;
std::chrono::milliseconds tarda = 0ms;

void PonDisco(std::chrono::milliseconds cuanto) {
  const std::lock_guard guarda(cerrojo);
  tarda = cuanto;
  cambio.notify_all();
}

constexpr int kF5 = 0x74, kF9 = 0x78;

class Guardado : public EntornoMenus {
 protected:
  ~Guardado() override { PonDisco(0ms); }
  void Juega() {
    ASSERT_TRUE(Arranca({"-Warp", "IS"}));
    Frames(5);
    ASSERT_EQ(gestorAplicacion->GetTipoPantalla(), TipoPantalla::Juego);
    ASSERT_FALSE(gestorAplicacion->HayAviso());
  }
  bool HayFichero() const { return std::filesystem::exists(carpeta / "OUTPUT/QS0000.SAV"); }
};

}  // namespace

// Stands in for the system's in this program.
extern "C" int fsync(int fichero) {
  std::unique_lock guarda(cerrojo);
  cambio.wait_for(guarda, tarda, [] { return tarda == 0ms; });
  guarda.unlock();
  return static_cast<int>(syscall(SYS_fsync, fichero));
}

TEST_F(Guardado, TheMissionGoesOnUntilTheDiskHasIt) {
  Juega();
  PonDisco(10s);
  Pulsa(kF5, 3);
  const int32_t tick = partida->GetTick();
  Frames(10);
  EXPECT_EQ(partida->GetTick(), tick + 10);
  EXPECT_FALSE(HayFichero());
  EXPECT_FALSE(gestorAplicacion->HayAviso()) << "it isn't saved yet";
  PonDisco(0ms);
  sistemaFicheros->EsperaEscritos();
  EXPECT_TRUE(gestorAplicacion->HayAviso());
}

TEST_F(Guardado, ItCanBeLoadedBeforeTheDiskHasIt) {
  Juega();
  PonDisco(10s);
  Pulsa(kF5);
  const int32_t tick = partida->GetTick();
  Frames(10);
  Pulsa(kF9);
  EXPECT_LE(partida->GetTick(), tick + 2);
  EXPECT_FALSE(HayFichero());
}

TEST_F(Guardado, TheProgramsEndWaitsForIt) {
  Juega();
  PonDisco(100ms);
  Pulsa(kF5);
  programa.reset();
  EXPECT_TRUE(HayFichero());
}
