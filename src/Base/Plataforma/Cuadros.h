// Boxes that ask the person at the machine something and wait for the answer. Texts are in the game's code.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

namespace plataforma {

enum class Botones { Aceptar, SiNo, ReintentarCancelar, AnularReintentarIgnorar };
enum class Respuesta { Aceptar, Si, No, Reintentar, Cancelar, Anular, Ignorar };
enum class Icono { Informacion, Pregunta, Error };

// Without a display the text goes to standard error and the answer is the safe one: Aceptar, No, Cancelar,
// Anular. Closing the box answers the same.
Respuesta Cuadro(std::string_view texto, std::string_view titulo, Botones botones, Icono icono);

// An existing file, or a folder with a final "/", chosen from where the first path leads. None: the person
// thought better of it, or there is no display.
std::optional<std::string> Elige(std::string_view titulo, std::string_view inicial, bool carpeta);

// Tests: boxes give these answers in turn, without showing anything.
void RespondeCuadros(std::deque<Respuesta> respuestas);

}  // namespace plataforma
