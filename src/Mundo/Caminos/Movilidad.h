// The ways in which a creature may move for one request, and the steps that each of them takes in its stride.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

enum class Movilidad : int32_t {
  Aliado,
  AliadoBuceando,
  AliadoNadando,
  AliadoAgachado,
  AliadoAnfibio,
  Cadaver,
  Rata,
  Aleman,
  AlemanBuceando,
  AlemanNadando,
  AlemanAnfibio,
  Tiburon,
  AliadoSiguienteObjetivo,
};

struct FilaMovilidad {
  enum Modo : uint32_t {
    kAnfibio = 0x1,        // goes from land into the water and back
    kPasoDirecto = 0x2,    // slips through doors without opening them
    kSinRequisitos = 0x4,  // what the creature itself can't enter doesn't count
  };
  constexpr bool Es(Modo m) const { return (modo & m) != 0; }

  // The steps it takes: over ordinary edges, and over edges that lead down.
  float escalonMaximo, bajadaMaxima;
  uint32_t modo;
  std::string_view nombre;
};

inline constexpr auto TablaMovilidad = std::to_array<FilaMovilidad>({
    {10, 10, 0, "TMOV_ALIADO"},
    {10000, 10000, 0, "TMOV_ALIADO_BUCEANDO"},
    {10, 10, 0, "TMOV_ALIADO_NADANDO"},
    {10, 10, 0, "TMOV_ALIADO_AGACHADO"},
    {10, 10, FilaMovilidad::kAnfibio, "TMOV_ALIADO_ANFIBIO"},
    {0, 0, 0, "TMOV_CADAVER"},
    {10, 10, FilaMovilidad::kAnfibio | FilaMovilidad::kPasoDirecto, "TMOV_RATA"},
    {10, 10, 0, "TMOV_ALEMAN"},
    {10000, 10000, 0, "TMOV_ALEMAN_BUCEANDO"},
    {10, 10, 0, "TMOV_ALEMAN_NADANDO"},
    {10, 10, FilaMovilidad::kAnfibio, "TMOV_ALEMAN_ANFIBIO"},
    {10000, 10000, FilaMovilidad::kAnfibio, "TMOV_TIBURON"},
    {10, 10, FilaMovilidad::kSinRequisitos, "TMOV_ALIADO_SIGUIENTE_OBJETIVO"},
});
static_assert(TablaMovilidad.size() == static_cast<size_t>(Movilidad::AliadoSiguienteObjetivo) + 1);

// Null for a number that names no class.
constexpr const FilaMovilidad* GetFilaMovilidad(Movilidad clase) {
  const auto i = static_cast<size_t>(clase);
  return i < TablaMovilidad.size() ? &TablaMovilidad[i] : nullptr;
}
