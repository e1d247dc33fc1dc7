// Checks of what must always hold. A failed one shows where in a box, and a developer stops there, goes on or
// ends.
#pragma once

#include <source_location>
#include <string_view>

// ASERTO(condicion) or ASERTO(condicion, "what went wrong").
#define ASERTO(condicion, ...) ((condicion) ? void() : aserto::Falla(#condicion __VA_OPT__(, ) __VA_ARGS__))

namespace aserto {

// Returns when the person chooses to go on; a program that ends here has exit code 3.
void Falla(std::string_view expresion, std::string_view mensaje = {},
           std::source_location donde = std::source_location::current());

// What the program can't go on after.
[[noreturn]] void Fatal(std::string_view texto);

// Runs before a box of Falla, so that a full-screen picture doesn't hide it.
void PonAntesDelCuadro(void (*antes)());

}  // namespace aserto
