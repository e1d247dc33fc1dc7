// The scripts that play over a mission. The input is tried as a briefing, an interlude and a tutorial, so one
// file with the keys of all three reaches them all.
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "Jugador/Briefing/GuionBriefing.h"
#include "Jugador/Briefing/GuionTutorial.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Partida/Partida.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"
#include "comun/Carpetas.h"
#include "fuzz/PartidaDanada.h"

namespace fs = std::filesystem;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static InstalacionPartida instalacion;
  const fs::path raiz = instalacion.Carpeta() / "DATA", muestra = fs::path(CarpetaMuestra()) / "DATA";
  if (fs::create_directory(raiz / "BRIEFING")) {
    fs::create_directory_symlink(raiz / "BRIEFING", raiz / "INTERLUDIOS");
    fs::create_directory_symlink(muestra / "ANIMS", raiz / "ANIMS");
    fs::copy(muestra / "INTERLUDIOS/SENAL.GRL", raiz / "BRIEFING");
  }
  std::ofstream(raiz / "BRIEFING/F", std::ios::binary)
      .write(reinterpret_cast<const char*>(datos), static_cast<std::streamsize>(cuantos));

  Superficie pantalla(64, 48);
  const auto pasa = [area = AreaDibujo(pantalla)](auto* guion) {
    for (int tick = 0; guion && tick < 32; ++tick) {
      guion->Actualiza();
      if (tick % 16 == 2) guion->Pinta(area);
    }
  };
  GuionBriefing briefing;
  pasa(briefing.Carga("F") ? &briefing : nullptr);
  briefing.Escapa();
  pasa(Interludio::Carga("F", {4, 4}, true).get());
  pasa(GuionTutorial::Carga("F").get());
  return 0;
}
