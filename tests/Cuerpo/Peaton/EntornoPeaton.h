// Animated walkers on a ground of the test's own, and ways to watch them until they are done.
#pragma once

#include <set>
#include <string>

#include "Base/utils/ParametrosGlobales.h"
#include "Cuerpo/Animadores/EntornoAnimador.h"
#include "Cuerpo/Peaton/Calculos.h"
#include "Cuerpo/Peaton/MotorPeaton.h"
#include "Mundo/Bicho/Registros.h"
#include "Mundo/Suelo/FormaSimple.h"

class EntornoPeaton : public EntornoAnimador {
 protected:
  static constexpr float kAndar = 2, kCorrer = 6;

  EntornoPeaton() {
    parametrosGlobales = &parametros;
    std::string secuencias;
    for (const char* estado :
         {"ANDAR", "CORRER", "QUIETO_DE_PIE", "ARRASTRARSE", "QUIETO_EN_TIERRA", "NADAR", "QUIETO_NADAR"})
      secuencias += std::string("[ .SEC ") + estado + " .CICLICA 1 ]";
    secuencias += "[ .SEC DE_PIE_A_EN_TIERRA ] [ .SEC EN_TIERRA_A_DE_PIE ] [ .SEC DE_PIE_A_ARROD ]";
    for (const char* estado :
         {"CORRER_FRENADA", "ENCARAMARSE", "SALTITO", "SALTO_BARANDA_T1", "SALTO_BARANDA_T2",
          "SALTO_BARANDA_T4", "EXPLOSION_0", "DERRIBAR_PUERTA_T2", "NADAR_A_QUIETO_NADAR"})
      secuencias += std::string("[ .SEC ") + estado + " .USAR DE_PIE_A_EN_TIERRA ]";
    PonAni(secuencias);
  }
  ~EntornoPeaton() override { parametrosGlobales = nullptr; }

  // The walkers that come after it stand there.
  void Terreno(std::vector<EscritorSEC::Suelo> suelos) {
    patio = &mundo->AnadeEscenario(HazEscenario("GROUND", std::move(suelos)));
  }
  PosicionMundo En(float x, float y) const {
    Sector* sector = patio->GetSectorEnPunto({x, y});
    return {sector->EnSuelo({x, y}), sector};
  }

  MotorPeaton& Peaton(Punto2 donde, double grados = 0, const std::string& claves = "") {
    Bicho& bicho = Pon("W" + std::to_string(++cuantos),
                       ".VOLCOLISION ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .TIPOCOLISION PEATON .ANIMADOR ( "
                       "AnimadorHumano [ .VOL ( Cilindro [ .RADIO 8 .ALTURA 40 ] ) .ANIM " +
                           ani + " ] ) .MOTOR ( MotorPeaton [ " + claves + " ] )");
    bicho.PonPosicion(En(donde.x, donde.y), mates::DeGrados(grados));
    mundo->RegistraBicho(bicho, EJEC | VISI);
    bicho.IniciaEnMundo();
    mundo->AplicaCambios();
    Ticks(1);
    return *bicho.motor->Peaton();
  }
  Bicho& Obstaculo(Punto2 donde, const std::string& forma) {
    Bicho& bicho =
        Pon("O" + std::to_string(++cuantos), ".TIPOCOLISION CONSTRUCCION .VOLCOLISION ( " + forma + " )");
    bicho.PonPosicion(En(donde.x, donde.y), 0);
    bicho.GetSector()->obstaculos.emplace_back(&bicho);
    bicho.GetSector()->opciones |= Sector::kHayObstaculos;
    return bicho;
  }

  struct Recorrido {
    int ticks = 0;
    std::vector<Vector3> puntos;
    std::set<EstadoPeaton> estados;
    std::set<std::string_view> animaciones;
  };
  static Recorrido Espera(MotorPeaton& motor) {
    Recorrido r;
    for (; motor.GetEstado() == EstadoMotor::EnMarcha && r.ticks < 1000; ++r.ticks) {
      r.estados.insert(motor.GetEstadoPeaton());
      Ticks(1);
      r.puntos.push_back(motor.Dueno()->GetPosicion());
      r.animaciones.insert(Estado(*motor.Dueno()));
    }
    return r;
  }
  static float Falta(const MotorPeaton& motor, Punto2 punto) {
    return Longitud(EnPlanta(motor.Dueno()->GetPosicion()) - punto);
  }
  static testing::AssertionResult HaLlegado(const MotorPeaton& motor, Punto2 punto, float margen = 0.5f) {
    if (motor.GetEstado() == EstadoMotor::Hecho && Falta(motor, punto) <= margen)
      return testing::AssertionSuccess();
    const Vector3& p = motor.Dueno()->GetPosicion();
    return testing::AssertionFailure()
           << "status " << static_cast<int>(motor.GetEstado()) << " in state " << motor.GetEstadoPeaton()
           << " at " << p.x << " " << p.y << " " << p.z;
  }

  static std::vector<uint8_t> Guardado(const MotorPeaton& motor) {
    FlujoEscritura flujo;
    RegistroMotores::Serializa(flujo, motor.Dueno()->motor);
    return {flujo.Datos().begin(), flujo.Datos().end()};
  }
  // Why not, when it doesn't load.
  static std::string Restaura(Bicho& bicho, std::vector<uint8_t> guardado) {
    FlujoLectura flujo(std::move(guardado));
    RegistroMotores::Serializa(flujo, bicho.motor, bicho);
    return flujo.Motivo();
  }

  ParametrosGlobales parametros;
  std::string ani = "T.ANI";  // of the walkers that come after

 private:
  int cuantos = 0;
};
