// Which of the texts that the player reads: its four letters in the string table.
#pragma once

#include "Base/utils/Tipos.h"

// Data may name any letters; saved games hold them as a number.
enum class IdTexto : uint32_t { Ninguno };

constexpr IdTexto IdTextoDe(std::string_view letras) { return IdTexto{Id4(letras)}; }
