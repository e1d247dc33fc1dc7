// The bits that the tools test in what behaviours and actions say of an entity.
#pragma once

#include <cstdint>

namespace rasgo {

// Of Bicho::mascaraInterfaz.
inline constexpr uint32_t kBlanco = 0x2, kAcuchillable = 0x4, kDistraible = 0x8, kExaminable = 0x20,
                          kLiberable = 0x100, kCortable = 0x4000, kDetonador = 0x8000;

// Of Bicho::clasesUso and EstadoPersonaje::clasesUsables.
inline constexpr uint32_t kPuerta = 0x4, kPuertaSector = 0x400000, kRadio = 0x800000,
                          kAdmiteCuerpo = 0x2000000;

// Of Bicho::clasesRecogida.
inline constexpr uint32_t kDeMano = 0x8, kEnBrazos = 0x10000;

// For EstadoPersonaje::Sabe.
inline constexpr int kSabeRifleMira = 8, kSabeSoplete = 21, kSabeForzar = 30, kSabeRifle = 42,
                     kSabeLlave = 48;

}  // namespace rasgo
