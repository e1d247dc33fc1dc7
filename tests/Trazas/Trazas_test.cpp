// The developers' views over missions of the sample.
#include "Aplicacion/GestorAplicacion.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Main/EntornoPrograma.h"
#include "Trazas/LineasInfo.h"
#include "Trazas/VistasTraza.h"

namespace {

class Trazas : public EntornoPrograma {
 protected:
  // The mission's sum after so many ticks, with everything switched on in each or nothing.
  uint32_t Suma(const char* mision, int ticks, bool conTrazas) {
    programa.reset();
    if (!Arranca()) return 0;
    gestorAplicacion->PideArrancaMision({mision, "IS"});
    EXPECT_TRUE(Frames(3) && partida) << mision;
    if (!partida) return 0;
    VentanasPartida& ventanas = *partida->GetVentanas();
    if (conTrazas) {
      for (int i = 0; i < kNumVistasTraza; ++i) ventanas.Visores().Activo()->trazas.Anade(i);
      for (int i = 0; i < kNumLineasTraza; ++i) ventanas.lineasTraza.Anade(i);
    }
    // The options, each for a while, are those of the view that is switched on last.
    for (int frame = 0; partida->GetTick() < ticks; ++frame) {
      if (conTrazas && frame % 4 == 0) {
        const int vista = frame / 4 % kNumVistasTraza;
        ventanas.Visores().Activo()->trazas.Quita(vista);
        ventanas.Visores().Activo()->trazas.Anade(vista);
        for (int bit = 0; bit < 6; ++bit) pintorTrazas->ConmutaOpcion(bit);
      }
      if (!Frames(1)) break;
    }
    return partida->GetSuma();
  }
};

}  // namespace

TEST_F(Trazas, WhoLooksChangesNothing) {
  for (const char* mision : {"GUARDIAS", "TORRE", "RAILES", "PATRULLA", "ESPIA"})
    EXPECT_EQ(Suma(mision, 120, true), Suma(mision, 120, false)) << mision;
}
