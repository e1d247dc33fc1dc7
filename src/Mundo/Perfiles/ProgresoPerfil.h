// What a player profile has reached: its missions with their best results, its totals, what it has collected,
// and what its saved games are.
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Base/utils/NombreMision.h"
#include "Mundo/Perfiles/Dificultad.h"

class ListaMisiones;

enum class EstadoMision : int32_t {
  SinAlcanzar,
  Alcanzada,  // played, or unlocked by a result
  Ofrecida    // may be played too
};

struct TiempoMision {
  int32_t horas = 0, minutos = 0, segundos = 0;
  auto operator<=>(const TiempoMision&) const = default;
};

// What the result screen tells: the mission's score, and then its rating by each Criterio.
constexpr int kPuntuacion = 0, kPrimeraNota = 1, kNumEstadisticas = 9;

struct ProgresoMision {
  NombreMision mision;
  std::array<PorDificultad<int32_t>, kNumEstadisticas> estadisticas{};
  PorDificultad<int32_t> medalla{}, cargas{};  // loads of saved games on the way to the best time
  PorDificultad<std::optional<TiempoMision>> mejorTiempo{};
  PorDificultad<EstadoMision> estado{};
};

// How a mission went, when it is over.
struct ResultadoMision {
  std::array<int32_t, kNumEstadisticas> estadisticas{};
  int32_t medalla = 0, cargas = 0;
  std::optional<TiempoMision> tiempo{};
  Dificultad dificultad = DificultadActual();  // the difficulty for which the result counts
};

constexpr int kNumSlots = 10;
constexpr int kNumRecogibles = 130;

class ProgresoPerfil {
 public:
  using Textos = std::array<std::string, 3>;  // what the menus say about a saved game

  int32_t id = 0;
  std::string nombre;
  Dificultad dificultad = Dificultad::Facil;  // the difficulty chosen last
  PorDificultad<int32_t> total{}, totalAnterior{};
  std::vector<ProgresoMision> misiones;
  std::array<uint32_t, (kNumRecogibles + 31) / 32> recogidos{};
  std::string textoRed1 = "-", textoRed2 = "-";  // what the menus say about the profile's last network game
  std::array<Textos, kNumSlots> slots;
  NombreMision rapidaGanada;  // won since its quick save was last made or loaded

  const ProgresoMision* BuscaMision(const NombreMision& mision) const;
  ProgresoMision* BuscaMision(const NombreMision& mision);
  int32_t SumaMedallas(Dificultad d) const;
  bool Recogido(int cosa) const { return recogidos[cosa / 32] >> cosa % 32 & 1; }

  // --- Progress, at a difficulty d. cuentan: results may be recorded; they aren't in developer mode. ---
  void OfrecePrimeraMision(const ListaMisiones& lista);
  // It starts; false: known already.
  bool Marca(const NombreMision& mision, Dificultad d, const ListaMisiones& lista);
  void RegistraResultado(const NombreMision& mision, const ResultadoMision& resultado,
                         const std::optional<NombreMision>& siguiente, Dificultad d, bool cuentan,
                         const ListaMisiones& lista);
  // Two missions beyond those reached are always offered, as long as the list has any.
  void ActualizaDisponibles(const ListaMisiones& lista);

 private:
  ProgresoMision& Entrada(const NombreMision& mision);  // a new one when there is none
  void ActualizaDisponibles(const ListaMisiones& lista, Dificultad d);
};
