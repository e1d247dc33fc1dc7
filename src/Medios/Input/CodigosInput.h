// Everything that can be pressed, under the names that the key map uses: KEY_F1, MOU_BLEFT, JOY_BOTON_3.
#pragma once

#include <optional>
#include <span>
#include <string_view>

#include "Medios/Input/EventoInput.h"

enum class FuenteInput { Teclado, Raton, Mando };

// Whether a code starts commands when it is pressed, and whether it can be held for one.
enum class UsoCodigo { Pulsa, Mantiene, Ambos };

struct CodigoInput {
  FuenteInput fuente;
  std::string_view nombre;
  int codigo;  // virtual key, bit of the mouse word, or pad code
  UsoCodigo uso;
};

std::span<const CodigoInput> CodigosInput();

// Indexes into that table. The name has its source before it; case doesn't matter.
std::optional<int> BuscaCodigo(std::string_view nombre);
std::optional<int> CodigoDe(const EventoInput& evento);  // none for an event that starts no commands
