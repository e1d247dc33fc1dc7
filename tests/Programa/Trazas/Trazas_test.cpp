// The developers' views over missions of the sample.
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Mundo.h"
#include "Mundo/Trucos.h"
#include "Programa/EntornoPrograma.h"
#include "Programa/Trazas/DialogoDesarrollo.h"
#include "Programa/Trazas/DialogosListas.h"
#include "Programa/Trazas/LineasInfo.h"
#include "Programa/Trazas/VistasTraza.h"

using D = DialogoDesarrollo;

namespace {

class Trazas : public EntornoPrograma {
 protected:
  void Empieza(const char* mision) {
    if (!programa) {
      ASSERT_TRUE(Arranca());
    }
    gestorAplicacion->PideArrancaMision({mision, "IS"});
    Frames(3);
    ASSERT_TRUE(partida) << mision;
  }
  static VentanasPartida& Ventanas() { return *partida->GetVentanas(); }
  static VentanaVisor& Visor() { return *Ventanas().Visores().Activo(); }

  void Pulsa(int codigo, uint8_t modificadores = 0, bool repetida = false) {
    gestorAplicacion->RecibeEvento({.tipo = TipoInput::TeclaPulsada,
                                    .codigo = codigo,
                                    .repetida = repetida,
                                    .modificadores = modificadores});
    Frames(1);
  }
  void Desbloquea() {
    for (const char c : std::string_view("QUILLBERTOX"))
      gestorAplicacion->RecibeEvento({.tipo = TipoInput::TeclaSoltada, .codigo = c});
  }

  // The mission's sum after so many ticks, with everything switched on in each or nothing.
  uint32_t Suma(const char* mision, int ticks, bool conTrazas) {
    programa.reset();
    Empieza(mision);
    if (!partida) return 0;
    VentanasPartida& ventanas = Ventanas();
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
    EXPECT_EQ(Suma(mision, 60, true), Suma(mision, 60, false)) << mision;
}

TEST_F(Trazas, TheDevelopersKeysWorkOnceTheWordHasBeenTyped) {
  Empieza("GUARDIAS");
  constexpr int kMenos = 0xBD;
  const TrazasActivas& lineas = Ventanas().lineasTraza;
  Pulsa(kMenos, kConControl);
  EXPECT_FALSE(lineas.Tiene(kLineaFps));
  Desbloquea();
  Pulsa(kMenos, kConControl);
  EXPECT_TRUE(lineas.Tiene(kLineaFps));
  Pulsa(kMenos, kConControl, true);
  EXPECT_TRUE(lineas.Tiene(kLineaFps)) << "held down";
  Pulsa('V', kConControl | kConShift);
  EXPECT_FALSE(trucos.invisible) << "with a key too many";
  Pulsa('V', kConControl);
  EXPECT_TRUE(trucos.invisible);

  constexpr int kF7 = 0x76;
  Pulsa(kF7, kConShift);
  EXPECT_TRUE(Visor().trazas.Tiene(0)) << "its title names the key";
  EXPECT_FALSE(Visor().trazas.Tiene(1)) << "that one wants Ctrl, too";
  Pulsa(kF7, kConShift);
  EXPECT_TRUE(Visor().trazas.Vacias());

  Pulsa('N', kConControl | kConShift);
  EXPECT_TRUE(Frames(200));
  EXPECT_EQ(mundo->Reglas().finMision.Mostrado(), Desenlace::Cumplida);
}

TEST_F(Trazas, TheDialogShowsWhatIsOnAndSurvivesTheMission) {
  Empieza("GUARDIAS");
  DialogoDesarrollo dialogo;
  const auto usa = [&](int id, bool marcado) {
    dialogo.Item(id)->marcado = marcado;
    dialogo.Recibe(plataforma::Gesto::Usa, id);
    dialogo.Actualiza();
  };
  usa(D::IdVista(0), true);
  usa(D::IdLinea(kLineaTeclas), true);
  EXPECT_TRUE(Visor().trazas.Tiene(0));
  Ventanas().lineasTraza.Conmuta(kLineaFps);
  dialogo.Actualiza();
  EXPECT_TRUE(dialogo.Item(D::IdLinea(kLineaFps))->marcado);

  Empieza("ESPIA");
  EXPECT_TRUE(Visor().trazas.Tiene(0));
  EXPECT_TRUE(Ventanas().lineasTraza.Tiene(kLineaTeclas));
  usa(D::IdVista(0), false);
  EXPECT_TRUE(Visor().trazas.Vacias());

  dialogo.Item(D::kRitmo)->posicion = 10;
  dialogo.Recibe(plataforma::Gesto::Usa, D::kRitmo);
  EXPECT_EQ(partida->GetTicksPorSegundo(), 25) << "it would be saved";
  dialogo.Actualiza();
  EXPECT_EQ(dialogo.Item(D::kTextoRitmo)->texto, "Max Fps 10");
}

TEST_F(Trazas, WhatADialogDoesIsInNoRecording) {
  Empieza("GUARDIAS");
  const auto pideInvisible = [](bool si) {
    DialogoDesarrollo dialogo;
    for (int id = D::kInterruptores; const plataforma::Control* const c = dialogo.Item(id); ++id) {
      if (c->texto.find("Invisible") == std::string::npos) continue;
      dialogo.Item(id)->marcado = si;
      dialogo.Recibe(plataforma::Gesto::Usa, id);
    }
  };
  pideInvisible(true);
  ASSERT_TRUE(trucos.invisible);
  pideInvisible(false);
  gestorAplicacion->PideArrancaGrabando({{"GUARDIAS", "IS"}, (carpeta / "OUTPUT/X.ROL").string()});
  Frames(3);
  ASSERT_TRUE(dispositivoRaton->Grabador());
  pideInvisible(true);
  EXPECT_FALSE(trucos.invisible);
}

TEST_F(Trazas, WhoCanBeSelectedIsInEitherOfTwoSets) {
  Empieza("GUARDIAS");
  DialogoBichos dialogo;
  const auto cuantos = [&](std::initializer_list<int> filtros) {
    for (int i = 0; i < 6; ++i) dialogo.Item(DialogoBichos::kFiltros + i)->marcado = false;
    for (const int i : filtros) dialogo.Item(DialogoBichos::kFiltros + i)->marcado = true;
    dialogo.Recibe(plataforma::Gesto::Usa, DialogoBichos::kFiltros);
    return dialogo.Item(DialogoBichos::kLista)->lineas.size();
  };
  constexpr int kVisibles = 0, kSeleccionables = 3;
  EXPECT_EQ(cuantos({}), mundo->Bichos().size());
  EXPECT_EQ(cuantos({kSeleccionables}), mundo->Conjunto(SELE).size() + mundo->Conjunto(SELP).size());
  EXPECT_LE(cuantos({kVisibles, kSeleccionables}), cuantos({kVisibles}));
}
