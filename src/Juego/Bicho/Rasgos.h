// The bits that the tools test in what behaviours and actions say of an entity.
#pragma once

#include <cstdint>

namespace rasgo {

// Of Bicho::mascaraInterfaz.
inline constexpr uint32_t kBlanco = 0x2, kAcuchillable = 0x4, kDistraible = 0x8, kInterrogable = 0x400,
                          kDeslumbrable = 0x2000, kExaminable = 0x20, kChusmaManejable = 0x40,
                          kLiberable = 0x100, kNarcotizable = 0x1000, kCortable = 0x4000, kDetonador = 0x8000;

// Of Bicho::clasesUso.
inline constexpr uint32_t kAdmiteCuerpo = 0x2000000;

// Of Bicho::clasesRecogida.
inline constexpr uint32_t kDeMano = 0x8;

}  // namespace rasgo
