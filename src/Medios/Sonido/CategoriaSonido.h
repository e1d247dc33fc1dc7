// The groups of channels for short sounds: the sounds of one never take those of another.
#pragma once

#include <cstdint>

// The numbers are fixed data.
enum class CategoriaSonido : int32_t { Indefinido, Manejado, NoManejado, Ambiente };
