// A mission of the sample played to its end by a text of orders: jugadas/MISSION-how.txt. It begins with what
// has to come of it, GANA or PIERDE, and the difficulty unless that is NORMAL. Its other lines are
//   TOKEN VERB [operands] [!]   an order; with ! as by a double click
//   - TICKS                     a wait
//   . TOKEN TICKS               until he has done it, for so long at most
//   @ TOKEN X Y RADIUS TICKS    until he is so near
//   ^ TOKEN DEGREES TICKS     until he looks that way
//   < NAME                      the lines of jugadas/partes/NAME.txt, which several plays share
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <optional>
#include <sstream>
#include <string>
#include <utility>

#include "Gente/Equipo/ComporUsuario.h"
#include "Jugador/Herramientas/Familias.h"
#include "Jugador/Herramientas/UsoObjetos.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Red/PartidaRed.h"
#include "Mision/Intendencia/ReglasMision.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Ordenes/ControlPersonajes.h"
#include "Mundo/Ordenes/Orden.h"
#include "Mundo/Perfiles/Dificultad.h"
#include "Mundo/Suelo/Escenario.h"
#include "Mundo/Suelo/Geometria.h"
#include "comun/Carpetas.h"

// In a network game every machine plays the same text, and gives the orders of its own player's people.
class Jugada {
 public:
  using Manda = std::function<void(Bicho&, const Orden&)>;  // gives an order

  // What runs a tick fails fatally if none can run any more.
  Jugada(std::string n, std::function<void()> t, Manda m = Emite)
      : nombre(std::move(n)), tick(std::move(t)), manda(std::move(m)) {}

  static std::string Carpeta() {
    const std::string pruebas = CarpetaPruebas();
    return pruebas.substr(0, pruebas.rfind("/tests/")) + "/tests/Programa/jugadas/";
  }

  Dificultad Nivel() const {
    std::ifstream fichero(Carpeta() + nombre + ".txt");
    std::string linea, final, nivel = "NORMAL";
    std::getline(fichero, linea);
    std::istringstream(linea) >> final >> nivel;
    return DificultadPorNombre(nivel);
  }

  void Juega() {
    std::ifstream fichero(Carpeta() + nombre + ".txt");
    std::string linea;
    std::getline(fichero, linea);
    const bool gana = linea.starts_with("GANA");
    Juega(fichero);
    if (testing::Test::HasFatalFailure()) return;
    ASSERT_TRUE(Fin()) << "the play ends before the mission does";
    EXPECT_EQ(Fin() == Desenlace::Cumplida, gana);
    for (const Bicho* b : mundo->Bichos())
      EXPECT_FALSE(gana && b->GetBando() == Bando::Aliado && b->estado & Bicho::kMuerto) << b->token.c_str();
  }

  // Only its orders.
  void Juega(std::istream& texto) {
    std::string linea;
    while (Sigue() && std::getline(texto, linea)) {
      if (linea.empty() || linea.starts_with('#')) continue;
      SCOPED_TRACE("tick " + std::to_string(partida->GetTick()) + ": " + linea);
      Juega(linea);
    }
  }

  // What has been decided, but for what the player is only told on the way.
  static std::optional<Desenlace> Fin() {
    const auto fin = mundo->Reglas().finMision.Mostrado();
    return fin > Desenlace::FaltanPorHuir && fin != Desenlace::FaltaSubir ? fin : std::nullopt;
  }

 private:
  static constexpr std::pair<std::string_view, TipoOperandos> kVerbos[] = {
#define VERBO(nombre, operandos, sustituye, deja) {#nombre, TipoOperandos::operandos},
#include "Mundo/Ordenes/VerbosOrden.inc"
#undef VERBO
  };

  static bool Sigue() { return !testing::Test::HasFatalFailure() && !Fin(); }
  static Bicho* Quien(const std::string& token) { return mundo->BuscaBichoPorToken(token); }

  void Corre(int ticks) {
    while (ticks-- > 0 && Sigue()) tick();
  }
  void Hasta(int ticks, const auto& condicion) {
    while (ticks-- > 0 && Sigue() && !condicion()) tick();
  }

  static PosicionMundo Lugar(const Bicho& quien, std::istream& linea) {
    Vector3 p;
    linea >> p.x >> p.y;
    if (!(linea >> p.z)) p.z = 0, linea.clear();
    return {p, mundo->GetEscenario(quien.GetEscenario())->GetSectorEnPunto(EnPlanta(p))};
  }

  static void Emite(Bicho& quien, const Orden& orden) {
    if (controlPersonajes->PuedoControlar(quien.token)) partida->ordenes.Emite(quien, orden);
  }

  void Ordena(Bicho& quien, std::istringstream& linea) {
    std::string verbo;
    linea >> verbo;
    const auto fila = std::ranges::find(kVerbos, verbo, &std::pair<std::string_view, TipoOperandos>::first);
    ASSERT_NE(fila, std::end(kVerbos)) << verbo;
    Orden orden{static_cast<VerboOrden>(fila - kVerbos), linea.str().ends_with('!'), 0, {}};
    if (fila->second == TipoOperandos::Punto) orden.operandos = operandos::Punto{Lugar(quien, linea)};
    const bool suyo = fila->second == TipoOperandos::DosBichos;  // a thing that he carries
    if (suyo || fila->second == TipoOperandos::Bicho) {
      std::string token;
      linea >> token;
      ASSERT_TRUE(Quien(token)) << token;
      orden.operandos = operandos::Objetivo{Quien(token)};
      if (suyo) orden.operandos = operandos::DosBichos{&quien, Quien(token)};
    }
    if (fila->second == TipoOperandos::Trepa) {  // a facade's number, a place above it, one at its foot
      operandos::Trepa trepa;
      linea >> trepa.fachada;
      trepa.inicio = Lugar(quien, linea);
      trepa.fin = Lugar(quien, linea);
      orden.operandos = trepa;
    }
    ASSERT_TRUE(!quien.vida || PuedeElRaton(quien, orden)) << "no click does that";
    manda(quien, orden);
  }

  // For those orders whose tool alone decides what is within reach.
  static bool PuedeElRaton(Bicho& quien, const Orden& orden) {
    if (orden.verbo == VerboOrden::ABRE_CIERRA_PUERTA_INTERIOR)
      return VerboPuertaSector(*std::get<operandos::Objetivo>(orden.operandos).bicho, quien) == orden.verbo;
    const HerramientaAccion* const herramienta =
        orden.verbo == VerboOrden::ORDENA_IR_A_PUNTO ? HerramientaDeEngano(Herramienta::OrdenaIrAPunto)
        : orden.verbo == VerboOrden::PON_BOTELLA_NARCOTIZADA_EN_POSICION
            ? HerramientaDeArmas(Herramienta::PonBotellaNarcotizada)
            : nullptr;
    if (!herramienta) return true;
    InfoPuntero info;
    info.escenario = quien.GetEscenario();
    info.lugar = std::get<operandos::Punto>(orden.operandos).punto;
    return herramienta->GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, quien).verbo == orden.verbo;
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
    if (que == "<") {
      linea >> token;
      std::ifstream parte(Carpeta() + "partes/" + token + ".txt");
      ASSERT_TRUE(parte);
      return Juega(parte);
    }
    const bool espera = que == "." || que == "@" || que == "^";
    if (espera) linea >> token;
    Bicho* const quien = Quien(espera ? token : que);
    ASSERT_TRUE(quien);
    if (que == ".") {
      linea >> ticks;
      Corre(2 + (HayPartidaRed() ? static_cast<int>(partidaRed->Sala()->GetAjustes().ticksColchon) : 0));
      Hasta(ticks,
            [&] { return !dynamic_cast<ComporUsuario&>(*quien->GetComportamiento()).GetAccionEnCurso(); });
    } else if (que == "@") {
      Punto2 p;
      float radio = 0;
      linea >> p.x >> p.y >> radio >> ticks;
      Hasta(ticks, [&] { return LongitudCuadrada(EnPlanta(quien->GetPosicion()) - p) < radio * radio; });
    } else if (que == "^") {
      float grados = 0;
      linea >> grados >> ticks;
      Hasta(ticks, [&] {
        return geometria::Separacion(quien->GetAngulo(), mates::DeGrados(grados)) < mates::DeGrados(5);
      });
    } else {
      Ordena(*quien, linea);
    }
  }

  const std::string nombre;
  const std::function<void()> tick;
  const Manda manda;
};
