// How the mission is being played, in numbers, and the ratings and the score that follow from them.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Mundo/Perfiles/ProgresoPerfil.h"

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
class ReglasMision;
struct Impacto;

// In the order of the bits of a mission's CONCEPTOS_PUNTUA.
enum class Criterio { Tiempo, Objetivos, Bajas, BajasSinDisparar, Amordazados, Dano, VecesVisto, Escenarios };
constexpr int kNumCriterios = 8;

class EstadisticasMision {
 public:
  enum Clase { kEquipo, kAliados, kAlemanes, kNeutrales, kNumClases };
  struct Cuentas {
    int32_t bajas = 0, impactosRecibidos = 0, impactosDados = 0, danoRecibido = 0, danoDado = 0;
  };
  struct Umbral {
    int32_t peor = 0, mejor = 0;  // what earns 1, and what 5
  };
  static constexpr int kNotaMaxima = 5;

  explicit EstadisticasMision(const ReglasMision& r) : reglas(r) {}

  void Lee(const ElementoNotacion* score);
  void Serializa(FlujoMemoria& flujo);

  // --- Recording ---
  void CuentaTick() { ++ticks; }
  void CuentaVisto() { ++vecesVisto; }
  void CuentaSigilo() { sigilosas += !cerrada; }
  void RegistraImpacto(const Bicho& atacante, const Bicho& victima, const Impacto& impacto);
  void RegistraBaja(const Bicho& bicho);
  void MarcaEscenarioVisitado(int32_t escenario);
  void CierraCuenta();  // of those gagged or killed in silence: an invasion begins, or it is won
  uint32_t cargas = 0;  // of saved games. No part of the simulation, so the running mission saves it.

  // --- Reading ---
  const Cuentas& De(Clase clase) const { return cuentas[clase]; }
  TiempoMision TiempoEmpleado() const;
  int32_t Valor(Criterio criterio) const;  // what is rated
  int Nota(Criterio criterio) const;       // 1 to 5; 0 where it doesn't count in this mission
  int Puntuacion() const;                  // the weighted mean of those; 0 when SCORE is incomplete
  bool PuedeRegistrarse() const;           // a win earns a medal
  ResultadoMision Resultado() const;       // for the profile

  static int Nota(Umbral umbral, int32_t valor);  // 0 when the two are the same
  static int RangoPerfil(Dificultad d);           // of the active profile
  static std::string TextoRango(int rango);

 private:
  int32_t Amordazados() const;

  const ReglasMision& reglas;
  Umbral tiempo, dano, bajas, visto;
  bool invalida = false;

  std::array<Cuentas, kNumClases> cuentas;
  uint32_t ticks = 0, vecesVisto = 0, sigilosas = 0;
  std::vector<uint8_t> visitados;  // by scenario
  bool cerrada = false;
  int32_t amordazadosAlCierre = 0;
};
