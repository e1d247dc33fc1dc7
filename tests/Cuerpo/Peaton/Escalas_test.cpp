// Ladders, walls and windows, with the sample's own animations.
#include "Cuerpo/Peaton/Escalas.h"
#include "Cuerpo/Peaton/EntornoPeaton.h"
#include "Mundo/Bicho/DatosEscala.h"
#include "Mundo/Bicho/Transfer.h"

namespace {

// A yard up to x = 200 and, 150 above it, a roof. A ladder leans there at y = 100.
class Trepador : public EntornoPeaton {
 protected:
  Trepador() {
    ani = "PROTA.ANI";
    Terreno({Losa(0, 0, 200, 200, 0), Losa(200, 0, 400, 200, 150)});
    sala = &mundo->AnadeEscenario(HazEscenario("ROOM", {Losa(0, 0, 200, 200, 0)}));
    escala = &Cosa(datos, En(199.9f, 100), 180);
    datos.bicho = escala;
    datos.usable = datos.portatil = true;
    datos.altura = 150;
    datos.abajo = En(188, 100), datos.arriba = En(210, 100);
    datos.bordeAbajo = datos.abajo.sector->BordeHacia(*datos.arriba.sector);
    datos.bordeArriba = datos.bordeAbajo->gemelo;

    // The room's window opens above the ladder.
    ventana = &Cosa(paso, EnSala(20, 100), 0);
    paso.bicho = ventana;
    paso.lugar = {{188, 100, 150}, datos.abajo.sector};
    paso.angulo = kMediaVuelta;
    paso.capacidades = Transfer::kSueloExterior;
    paso.sueloExterior = En(120, 100);
  }
  ~Trepador() override {
    for (Bicho* bicho : mundo->Bichos()) bicho->datosTipo = nullptr;
  }

  Bicho& Cosa(DatosTipo& suyos, const PosicionMundo& lugar, double grados) {
    Bicho& bicho = Pon("C" + std::to_string(++cosas), "");
    bicho.PonPosicion(lugar, mates::DeGrados(grados));
    bicho.datosTipo = &suyos;
    mundo->AplicaCambios();
    return bicho;
  }
  PosicionMundo EnSala(float x, float y) const { return {{x, y, 0}, sala->GetSectorEnPunto({x, y})}; }
  MotorPeaton& PeatonEnSala() {
    MotorPeaton& motor = Peaton({10, 10});
    motor.Dueno()->PonPosicion(EnSala(20, 100), 0);
    return motor;
  }
  MotorPeaton& AMediaAltura() {
    MotorPeaton& motor = Peaton({188, 100});
    motor.Escalas().Entra(*escala, true);
    Ticks(40);
    EXPECT_EQ(motor.GetEscala(), escala);
    return motor;
  }

  // On foot there, with nothing left of the climb.
  testing::AssertionResult DePieEn(MotorPeaton& motor, const PosicionMundo& lugar) {
    const Bicho& bicho = *motor.Dueno();
    Ticks(5);
    if (auto llega = HaLlegado(motor, EnPlanta(lugar.punto)); !llega) return llega;
    if (bicho.GetSector() != lugar.sector || bicho.GetPosicion().z != lugar.punto.z)
      return testing::AssertionFailure() << "at height " << bicho.GetPosicion().z;
    if (motor.GetModo() != MODO_LIBRE || bicho.estadoFisico != EstadoFisico::Andando ||
        Estado(bicho) != "QUIETO_DE_PIE" || datos.EnUso())
      return testing::AssertionFailure() << "mode " << motor.GetModo() << ", showing " << Estado(bicho);
    return testing::AssertionSuccess();
  }

  Escenario* sala;
  Bicho *escala, *ventana;
  DatosEscala datos;
  Transfer paso;
  int cosas = 0;
};

using Usuarios = std::array<int32_t, 3>;

TEST_F(Trepador, TurnsToTheLadderClimbsItAndComesDownAgain) {
  MotorPeaton& motor = Peaton({185, 95}, 120);
  motor.Dueno()->animador->SetRadioVolumen(20);
  motor.Escalas().Entra(*escala, true);
  const Recorrido subida = Espera(motor);
  EXPECT_EQ(subida.estados,
            (std::set{EP_ENCARA_ESCALA, EP_INC_ESCALA_DESDE_ABAJO, EP_ESCALANDO, EP_SAL_ESCALA_POR_ARRIBA}));
  EXPECT_TRUE(subida.animaciones.contains("SUBIR_ESCALA"));
  EXPECT_TRUE(std::ranges::is_sorted(subida.puntos, {}, &Vector3::z));
  EXPECT_TRUE(DePieEn(motor, En(210, 100)));
  EXPECT_EQ(motor.Dueno()->animador->GetRadioVolumen(), 20);

  motor.Escalas().Entra(*escala, true, 4);
  const Recorrido bajada = Espera(motor);
  EXPECT_TRUE(bajada.animaciones.contains("BAJAR_ESCALA"));
  EXPECT_LT(bajada.ticks, subida.ticks);
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));
}

TEST_F(Trepador, TheLadderCountsWhoGoesUpHoldsAndGoesDown) {
  MotorPeaton& motor = AMediaAltura();
  EXPECT_EQ(datos.usuarios, (Usuarios{1, 0, 0}));
  EXPECT_FALSE(escala->clasesRecogida & kRecogidaObjeto);
  motor.AndaAPunto({100, 100, 0}, kAndar, 0);  // refused, which stops the climb but doesn't end it
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  EXPECT_EQ(datos.usuarios, (Usuarios{0, 0, 1}));
  Ticks(5);
  EXPECT_EQ(Estado(*motor.Dueno()), "QUIETO_EN_ESCALA");
  motor.Escalas().Baja();
  EXPECT_EQ(datos.usuarios, (Usuarios{0, 1, 0}));
  Espera(motor);
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));
  EXPECT_TRUE(escala->clasesRecogida & kRecogidaObjeto);
}

TEST_F(Trepador, WhateverInterruptsAClimbAtAnyTickLeavesNobodyInTheAirOrCounted) {
  const std::function<void(MotorPeaton&)> interrupciones[] = {
      [](auto& m) { m.Para(), m.Escalas().SeSuelta(); }, [](auto& m) { m.ParaEnSeco(), m.Escalas().Baja(); },
      [](auto& m) { m.Gira(0, false), m.Escalas().Sube(); },
      [this](auto& m) { m.TransfiereA(En(50, 50), 0, true); },
      [](auto& m) { m.Inmoviliza(), Ticks(40), m.Libera(); }};
  MotorPeaton& motor = Peaton({188, 100});
  for (const bool valla : {false, true})
    for (const float x : {188.f, 210.f})
      for (const auto& interrumpe : interrupciones)
        for (int tick = 0; tick < 80; tick += 7) {
          SCOPED_TRACE(testing::Message()
                       << valla << " " << x << " " << &interrumpe - interrupciones << " " << tick);
          datos.sobreValla = valla;
          motor.TransfiereA(En(x, 100), Grados(20), false);
          motor.Escalas().Entra(*escala, true, 6);
          Ticks(tick);
          interrumpe(motor);
          for (int i = 0; i < 200 && motor.EnMovimiento(); ++i) Ticks(1);
          const Vector3& donde = motor.Dueno()->GetPosicion();
          ASSERT_EQ(motor.GetModo(), MODO_LIBRE);
          ASSERT_EQ(motor.Dueno()->GetLugar(), En(donde.x, donde.y));
          ASSERT_FALSE(datos.EnUso());
        }
}

TEST_F(Trepador, StruckDownItFallsToTheFoot) {
  MotorPeaton& motor = AMediaAltura();
  motor.Inmoviliza();
  EXPECT_FALSE(datos.EnUso());
  EXPECT_TRUE(Espera(motor).animaciones.contains("ESCALA_CAERSE_HERIDO_T3"));
  EXPECT_EQ(motor.Dueno()->GetLugar(), En(188, 100));
  EXPECT_TRUE(motor.EstaInmovilizado());
}

TEST_F(Trepador, FallsWhenTheLadderGoes) {
  MotorPeaton& motor = AMediaAltura();
  escala->datosTipo = nullptr;
  datos.usuarios = {};
  EXPECT_TRUE(Espera(motor).estados.contains(EP_CAIDA));
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));
}

TEST_F(Trepador, ARopeThatEndsInTheAirCanOnlyBeLetGoOf) {
  datos.sabana = true;
  datos.alturaExtremo = 60;
  MotorPeaton& motor = Peaton({210, 100});
  motor.Escalas().Entra(*escala, true);
  EXPECT_TRUE(Espera(motor).animaciones.contains("BAJAR_GARFIO"));
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  EXPECT_NEAR(motor.Dueno()->GetPosicion().z, 63, 1);
  EXPECT_TRUE(motor.SalDeModo());
  Espera(motor);
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));
  motor.Escalas().Entra(*escala, true);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo) << "out of reach from below";
}

TEST_F(Trepador, OutOfTheWaterAndBackIn) {
  datos.abajo.sector->suelo = TipoSuelo::Agua;
  MotorPeaton& motor = Peaton({180, 100});
  motor.Escalas().EntraDesdeAgua(*escala, true);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Hecho);
  motor.Escalas().Sube();
  Espera(motor);
  EXPECT_TRUE(DePieEn(motor, En(210, 100)));
  motor.Escalas().Entra(*escala, true);
  Espera(motor);
  EXPECT_EQ(motor.Dueno()->estadoFisico, EstadoFisico::Nadando);
  EXPECT_FALSE(datos.EnUso());
}

TEST_F(Trepador, ALadderMayLeadIntoAnotherScenario) {
  datos.destinoSubida = EnSala(100, 100);
  DatosAccesoEscala boca;
  boca.subida = true;
  boca.escala = escala;
  const Bicho& acceso = Cosa(boca, datos.destinoSubida, 0);
  MotorPeaton& motor = AMediaAltura();
  EXPECT_TRUE(Espera(motor).estados.contains(EP_SAL_ESCALA_A_DESTINO_ARRIBA));
  EXPECT_TRUE(DePieEn(motor, EnSala(100, 100)));
  motor.Escalas().EntraPorAcceso(acceso);
  Espera(motor);
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));
}

TEST_F(Trepador, OnlyAWallThatSaysSoIsClimbed) {
  for (const char* cual : {"PROTA.ANI", "T.ANI"}) {  // the second has no animations for it
    ani = cual;
    datos.bordeAbajo->opciones &= ~BordeSector::kEscalable;
    MotorPeaton& motor = Peaton({180, 60}, 90);
    motor.Escalas().EntraEnMuro(*datos.bordeAbajo);
    EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
    for (BordeSector* borde : {datos.bordeAbajo, datos.bordeArriba}) {
      borde->opciones |= BordeSector::kEscalable;
      motor.Escalas().EntraEnMuro(*borde);
      Espera(motor);
      EXPECT_TRUE(DePieEn(motor, En(borde == datos.bordeAbajo ? 210 : 188, 60)));
    }
  }
}

// The ground behind it is as high as before it, a little higher, or the roof that it is the parapet of.
TEST_F(Trepador, OverAFenceFromEitherSide) {
  for (const auto& [valla, detras] : {std::pair{70.f, 0.f}, {100.f, 0.f}, {100.f, 5.f}, {125.f, 100.f}}) {
    SCOPED_TRACE(testing::Message() << valla << " over " << detras);
    Terreno({Losa(0, 0, 190, 200), Losa(190, 0, 200, 200, valla), Losa(200, 0, 400, 200, detras)});
    Sector& cerca = *En(195, 100).sector;
    cerca.opciones = (cerca.opciones & ~Sector::kTransitable) | Sector::kValla;
    datos.ApoyaEnBorde(*cerca.BordeHacia(*En(100, 100).sector), {190, 100, valla});
    ASSERT_TRUE(datos.sobreValla);
    MotorPeaton& motor = Peaton({178, 100});
    motor.Escalas().Entra(*escala, true);
    const auto pasa = [&] {  // how high he got
      float cima = 0, antes = motor.Dueno()->GetPosicion().z;
      for (const Vector3& p : Espera(motor).puntos) {
        EXPECT_LT(std::abs(p.z - antes), 40) << "in one tick, at " << p.x;
        cima = std::max(cima, antes = p.z);
      }
      return cima;
    };
    EXPECT_GT(pasa(), valla - 30);
    EXPECT_TRUE(DePieEn(motor, datos.arriba));
    motor.Escalas().Entra(*escala, true);
    EXPECT_GT(pasa(), valla - 30);
    EXPECT_TRUE(DePieEn(motor, En(178, 100)));
  }
}

// --- Windows ---

TEST_F(Trepador, SqueezesThroughAWindowThatAllowsIt) {
  MotorPeaton& motor = PeatonEnSala();
  motor.ColarsePorVentana(*ventana);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  paso.colarse = true;
  motor.ColarsePorVentana(*ventana);
  EXPECT_EQ(Espera(motor).estados, (std::set{EP_COLARSE_VENTANA_1, EP_COLARSE_VENTANA_2}));
  EXPECT_TRUE(DePieEn(motor, En(188, 100)));

  Obstaculo({188, 100}, "Cilindro [ .RADIO 10 .ALTURA 40 ]");
  motor.TransfiereA(EnSala(20, 100), 0, false);
  motor.ColarsePorVentana(*ventana);
  Espera(motor);
  EXPECT_EQ(motor.GetEstado(), EstadoMotor::Fallo);
  EXPECT_EQ(motor.Dueno()->GetLugar(), EnSala(20, 100));
}

TEST_F(Trepador, LeapsOutOfAWindowOrIsThrown) {
  for (const float altura : {25.f, 150.f, 600.f}) {
    paso.lugar.punto.z = altura;
    MotorPeaton& motor = PeatonEnSala();
    motor.Dueno()->SetBando(Bando::Aliado);  // whom falls hurt
    motor.SalDeVentanaASuelo(*ventana);
    const Recorrido salto = Espera(motor);
    EXPECT_EQ(salto.estados.contains(EP_CAIDA), altura > 100);
    EXPECT_FALSE(salto.animaciones.contains("CAIDA_GRANDE"));
    EXPECT_TRUE(DePieEn(motor, En(120, 100)));

    MotorPeaton& cuerpo = PeatonEnSala();
    cuerpo.Inmoviliza();
    cuerpo.ArrojaPorVentana(*ventana);
    Espera(cuerpo);
    EXPECT_EQ(cuerpo.Dueno()->GetLugar(), En(120, 100));
  }
}

TEST_F(Trepador, OutOfAWindowOntoItsLadderAndBackInSavedAtEveryTick) {
  datos.colgadaDeVentana = true;
  datos.ventana = ventana;
  paso.escala = {escala, En(199.9f, 100), kMediaVuelta, {{188, 100, 100}, datos.abajo.sector}};
  Bicho& bicho = *PeatonEnSala().Dueno();
  const auto espera = [&]() -> MotorPeaton& {
    for (int i = 0; i < 300 && bicho.motor->GetEstado() == EstadoMotor::EnMarcha; ++i) {
      const Usuarios usuarios = datos.usuarios;
      EXPECT_EQ(Restaura(bicho, Guardado(*bicho.motor->Peaton())), "");
      datos.usuarios = usuarios;  // which the ladder saves itself
      Ticks(1);
    }
    return *bicho.motor->Peaton();
  };
  espera().SalDeVentanaAEscala(*ventana);
  espera().Escalas().Baja();
  EXPECT_TRUE(DePieEn(espera(), En(188, 100)));
  espera().Escalas().Entra(*escala, false);
  espera().Escalas().SubeHastaLaSalida();
  EXPECT_EQ(espera().GetEstadoPeaton(), EP_QUIETO_EN_ESCALA);
  EXPECT_NEAR(bicho.GetPosicion().z, 100, 2);
  espera().Escalas().Sube();
  for (int i = 0; i < 20 && bicho.motor->Peaton()->GetEstadoPeaton() != EP_ESCALA_A_VENTANA_1; ++i) Ticks(1);
  EXPECT_TRUE(bicho.motor->Peaton()->SigueColgado());  // whoever is struck then falls from the ladder
  EXPECT_EQ(bicho.motor->Peaton()->GetEstadoPeaton(), EP_QUIETO_EN_ESCALA);
  espera().Escalas().Sube();
  EXPECT_TRUE(DePieEn(espera(), EnSala(20, 100)));
}

}  // namespace
