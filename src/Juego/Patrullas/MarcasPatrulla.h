// The bits of an entity that patrols go by, beyond those that Bicho and the soldiers name.
#pragma once

#include <algorithm>
#include <vector>

#include "Juego/Bicho/Bicho.h"
#include "Juego/Soldados/Estimulo.h"
#include "utils/ParametrosGlobales.h"

// Of Bicho::marcas.
inline constexpr uint64_t kMarcaCuerpo = 0x4;  // a dead one
inline constexpr uint64_t kMarcaPatrullero = 0x8;
inline constexpr uint64_t kMarcaPaso = 0x40;      // a door or a window that somebody has just used
inline constexpr uint64_t kMarcaAmenaza = 0x800;  // shot at whatever its side
inline constexpr uint64_t kMarcaRendido = 0x1000;
inline constexpr uint64_t kMarcaHostil = 0x4000;     // as good as an intruder
inline constexpr uint64_t kMarcaFiera = 0x30000000;  // both bits
inline constexpr uint64_t kMarcaAlarmante = uint64_t{1} << 40;

// Of Bicho::estado.
inline constexpr uint32_t kEnTeatrillo = 0x10;  // overlooked where the game's TEATRILLO is on
inline constexpr uint32_t kYaRetenido = 0x200;
inline constexpr uint32_t kDesarmado = 0x40000;
inline constexpr uint32_t kHuido = 0x800000;
inline constexpr uint32_t kSiendoLiberado = 0x8000000;

inline bool HaceTeatro(const Bicho& bicho) {
  return (bicho.estado & kEnTeatrillo) && parametrosGlobales && parametrosGlobales->teatrillo;
}

inline bool Incluye(const std::vector<Ref<Bicho>>& bichos, const Bicho* bicho) {
  return std::ranges::find(bichos, bicho, &Ref<Bicho>::Get) != bichos.end();
}
