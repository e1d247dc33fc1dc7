// What the game asks of the machine: one instance a user, settings files, message boxes, the clipboard, text codes.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

namespace plataforma {

// True for the only instance of this name; another one can ask it to come to the front.
bool TomaCerrojo(const char* nombre);
void SueltaCerrojo();
void PideActivar();
bool MePidenActivar();  // polled each frame

// A line "name = value" of the environment, the user's or the system's settings file; names without case.
std::optional<std::string> Ajuste(std::string_view nombre);
std::string CarpetaUsuario();  // where this user's files belong when the installation folder is read-only

enum class Botones { Aceptar, SiNo, ReintentarCancelar, AnularReintentarIgnorar };
enum class Respuesta { Aceptar, Si, No, Reintentar, Cancelar, Anular, Ignorar };
enum class Icono { Informacion, Pregunta, Error };

// Without a display the text goes to standard error and the answer is the safe one: Aceptar, No, Cancelar, Anular.
Respuesta Cuadro(std::string_view texto, std::string_view titulo, Botones botones, Icono icono);
std::optional<std::string> Elige(std::string_view titulo, std::string_view inicial, bool carpeta);
void RespondeCuadros(std::deque<Respuesta> respuestas);  // tests

std::string AUtf8(std::string_view cp1252);
std::string DeUtf8(std::string_view utf8);
bool PonPortapapeles(std::string_view cp1252);
bool LeePortapapeles(std::string& cp1252);

}  // namespace plataforma
