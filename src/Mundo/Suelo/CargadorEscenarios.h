// Reads the ground of a scenario from its sector file.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

class Escenario;

// Null, and reported with the file's name, when it is missing or damaged.
std::unique_ptr<Escenario> CargaEscenario(std::string_view fichero);
// Reads the ground from memory; the name only serves the report.
std::unique_ptr<Escenario> LeeEscenario(std::span<const uint8_t> bytes, std::string_view fichero);
