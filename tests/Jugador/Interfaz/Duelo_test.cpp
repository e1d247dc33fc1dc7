// In a duel either side's means work for it, and against the other.
#include "Cuerpo/Habitaculos/UsaHabitaculo.h"
#include "Jugador/Herramientas/HerramientasVehiculos.h"
#include "Jugador/Interfaz/EntornoInterfaz.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Suelo/Escenario.h"

struct Duelo : EntornoInterfaz {
  static void Manda(std::string_view quien, VerboOrden verbo, float x, float y) {
    const PosicionMundo lugar{{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
    partida->ordenes.Emite(Quien(quien), {verbo, false, 0, operandos::Punto{lugar}});
  }
  static bool Vive(std::string_view quien) { return !(Quien(quien).estado & Bicho::kFueraDeJuego); }

  static std::string Viajero(const std::string& token, int x, const std::string& bando,
                             const std::string& monta) {
    std::string texto = Aliado(token, x, 300, "( AUUsarVehiculo [ ] )",
                               ".USAHAB [ ] .PUEDE_CONDUCIR ( CAMION " + monta + " )");
    return texto.replace(texto.find("ALIADO"), 6, bando);
  }
};

TEST_F(Duelo, WhoeverLaysAMineIsSafeFromIt) {
  Juega("DUELO", {{"MACRO CUCHILLO TOKEN CUCHILLO2 ENDMACRO",
                   "MACRO CUCHILLO TOKEN CUCHILLO2 ENDMACRO MACRO MINA ENDMACRO"}});
  Manda("ESPIA", VerboOrden::PON_MINA_EN_POSICION, 400, 200);
  Frames(200);
  for (const float x : {360.f, 440.f}) {
    Manda("ESPIA", VerboOrden::VETE_A_PUNTO, x, 200);
    Frames(100);
  }
  EXPECT_TRUE(Vive("ESPIA"));
  Bicho& mina = Quien("MINA");
  partida->ordenes.Emite(Quien("ESPIA"), {VerboOrden::COGE_BICHO, false, 0, operandos::Objetivo{&mina}});
  EXPECT_TRUE(Hasta([&] { return mina.GetPortador() == &Quien("ESPIA"); }));
  Manda("ESPIA", VerboOrden::PON_MINA_EN_POSICION, 400, 200);
  EXPECT_TRUE(Hasta([&] { return !mina.GetPortador(); }));
  Frames(50);
  Manda("BREVANE", VerboOrden::VETE_A_PUNTO, 400, 200);
  EXPECT_TRUE(Hasta([] { return !Vive("BREVANE"); }));
}

TEST_F(Duelo, FriendsRideTogetherAndNobodyIsOfferedAnEnemysLorry) {
  Empieza("MACRO CAMION TOKEN CAMION X 340 Y 270 ENDMACRO " + Viajero("BREVANE", 240, "ALIADO", "MONTA") +
          Viajero("LANCHERO", 210, "ALIADO", "MONTA") + Viajero("ESPIA", 440, "ALEMAN", "MONTA_ALEMAN") +
          Viajero("RATERO", 470, "ALEMAN", "MONTA_ALEMAN"));
  Bicho& camion = Quien("CAMION");
  const auto sube = [&](const char* quien) {
    partida->ordenes.Emite(Quien(quien),
                           {VerboOrden::MONTA_VEHICULO, false, 0, operandos::Objetivo{&camion}});
    return Hasta([&] { return Quien(quien).GetTransporte() == &camion; });
  };
  ASSERT_TRUE(sube("ESPIA"));
  EXPECT_FALSE(PuedeMontar(camion, Quien("BREVANE")));
  EXPECT_TRUE(PuedeMontar(camion, Quien("RATERO")));
  EXPECT_TRUE(sube("RATERO"));
}

TEST_F(Duelo, AMountedGunFiresThroughNoWallForSideAlemanEither) {
  std::string espia = Aliado("ESPIA", 520, 480, "( AUUsarVehiculo [ ] ) ( AUUsarArmaEstatica [ ] )",
                             ".USAHAB [ ] .PUEDE_CONDUCIR ( CANON )");
  Empieza("MACRO CANION TOKEN CANION X 450 Y 480 ANGULO 180 ENDMACRO " +
          espia.replace(espia.find("ALIADO"), 6, "ALEMAN") + Aliado("BREVANE", 200, 500, "", ".VIDA 200"));
  ASSERT_TRUE(Quien("ESPIA").usaHabitaculo->EntrarEn(Quien("CANION"), true));
  const auto cae = [this] {
    partida->ordenes.Emite(Quien("ESPIA"), {VerboOrden::ARMA_ESTATICA_DISPARA_BICHO, false, 0,
                                            operandos::Objetivo{&Quien("BREVANE")}});
    return Hasta([] { return !Vive("BREVANE"); });
  };
  EXPECT_FALSE(cae()) << "she is in the house";
  Quien("BREVANE").MueveA({{340, 450, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({340, 450})}, 0);
  EXPECT_TRUE(cae());
}
