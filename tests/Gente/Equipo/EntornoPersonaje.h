// What tests of the player's characters need: a running mission with people in it, and ways to order them
// about.
#pragma once

#include <string>
#include <vector>

#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Partida/EntornoPartida.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/ListaMisiones.h"
#include "Mundo/Suelo/Escenario.h"

// A behaviour that keeps the codes of the messages it gets.
struct Buzon final : Comportamiento {
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje) override { codigos.push_back(codigo); }
  std::vector<CodigoMensaje> codigos;
};

// The ground is 1000 by 1000. A wall from (490, 0) to (510, 600) stands in it, and the strip above y = 900 is
// so low that one has to crawl there.
class EntornoPersonaje : public EntornoPartida {
 protected:
  EntornoPersonaje() {
    gestorPerfiles = &perfiles;
    SetDificultadActual(Dificultad::Normal);
    EscritorSEC patio("YARD");
    for (const auto& losa : {Losa(0, 0, 490, 600), Losa(510, 0, 1000, 600), Losa(0, 600, 1000, 900)})
      patio.Anade(losa);
    EscritorSEC::Suelo muro = Losa(490, 0, 510, 600, 100), bajo = Losa(0, 900, 1000, 1000);
    muro.opciones = Sector::kPlano;
    bajo.opciones |= Sector::kSoloAgachado;
    patio.Anade(muro);
    patio.Anade(bajo);
    Pon("DATA/MISIONES/YARD/YARD.SEC", patio.Bytes());
  }
  ~EntornoPersonaje() override {
    Partida::Termina();
    gestorPerfiles = nullptr;
  }

  static std::string Cosa(std::string_view token, int x, int y, std::string_view claves = "") {
    return "[ .TOKEN " + std::string(token) + " .POS [ .ESC YARD .XYZ ( " + std::to_string(x) + " " +
           std::to_string(y) + " 0 ) ] .VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) " +
           std::string(claves) + " ] ";
  }
  static std::string Peaton(std::string_view token, int x, int y, std::string_view claves = "") {
    return Cosa(token, x, y,
                ".TIPOCOLISION PEATON .MOTOR ( MotorPeaton [ ] ) .LISTAS ( SELE VISI CHOC EJEC ) " +
                    std::string(claves));
  }
  static std::string Personaje(std::string_view token, int x, int y, std::string_view claves = "") {
    return Peaton(
        token, x, y,
        ".BANDO ALIADO .COMPORTAMIENTO ( ComporUsuario [ .ACCIONES ( ( AUGoTo [ ] ) ( AUNadar [ ] ) ( "
        "AUCambiarPostura [ ] ) "
        "( AUVolverDueno [ ] ) ) .ACCIONES2 ( ( AUInteractuar [ ] ) ( AURomperCuello [ ] ) ( AUUsarRadio [ ] "
        ") ) " +
            std::string(claves) + " ] )");
  }
  bool Empieza(const std::string& bichos) { return Arranca(".BICHOS ( " + bichos + " )"); }

  static Bicho& Quien(std::string_view token = "BREVANE") { return *mundo->BuscaBichoPorToken(token); }
  static ComporUsuario& Compor(std::string_view token = "BREVANE") {
    return dynamic_cast<ComporUsuario&>(*Quien(token).GetComportamiento());
  }
  static Buzon& PonBuzon(std::string_view token) {
    Quien(token).SetComportamiento(std::make_unique<Buzon>());
    return static_cast<Buzon&>(*Quien(token).GetComportamiento());
  }
  static PosicionMundo En(float x, float y) {
    return {{x, y, 0}, mundo->GetEscenario(0)->GetSectorEnPunto({x, y})};
  }
  static float DistanciaA(const Bicho& bicho, float x, float y) {
    return std::sqrt(LongitudCuadrada(EnPlanta(bicho.GetPosicion()) - Punto2{x, y}));
  }

  static void Ordena(VerboOrden verbo, Operandos operandos = {}, bool deprisa = false,
                     std::string_view a = "BREVANE") {
    partida->ordenes.Emite(Quien(a), {verbo, deprisa, 0, operandos});
  }
  static void VeA(float x, float y, bool deprisa = false) {
    Ordena(VerboOrden::VETE_A_PUNTO, operandos::Punto{En(x, y)}, deprisa);
  }

  static void Corre(int ticks) {
    for (int i = 0; i < ticks; ++i) partida->Actualiza(true);
  }
  // How many ticks it took until that was so.
  static int Hasta(const auto& condicion) {
    constexpr int kPaciencia = 3000;
    int ticks = 0;
    for (; !condicion() && ticks < kPaciencia; ++ticks) Corre(1);
    EXPECT_LT(ticks, kPaciencia) << "it never came to that";
    return ticks;
  }
  static int HastaQueAcabe(std::string_view token = "BREVANE") {
    return Hasta([&] { return !Compor(token).GetAccionEnCurso(); });
  }

  // From here on a saved game goes on as the running one does.
  static void CompruebaGrabacion(int ticks) {
    ASSERT_TRUE(partida->Graba("OUTPUT\\T.SAV"));
    const uint32_t ahora = partida->GetSuma();
    Corre(ticks);
    const uint32_t despues = partida->GetSuma();
    ASSERT_TRUE(Partida::Carga("OUTPUT\\T.SAV"));
    EXPECT_EQ(partida->GetSuma(), ahora);
    Corre(ticks);
    EXPECT_EQ(partida->GetSuma(), despues);
  }

 private:
  ListaMisiones misiones;
  GestorPerfiles perfiles{misiones};
};
