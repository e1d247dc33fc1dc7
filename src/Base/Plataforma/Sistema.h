// What the game asks of the machine: one instance a user, an orderly end, and settings that stand outside the
// installation folder.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace plataforma {

// True for the only instance of this name that the user runs on this display; it ends with the process at the
// latest. Another instance can ask it to come to the front.
bool TomaCerrojo(std::string_view nombre);
void SueltaCerrojo();
void PideActivar();
bool MePidenActivar();  // polled each frame; takes a lock that has become free

// Until this process ends the folder, made if it isn't there, is its own: false when another one has it. One
// that can't be locked is free to all.
bool TomaCarpeta(const std::string& carpeta);

// Some start the game with closed standard streams. Before anything is opened: it would take their places,
// and what is told to the player would be written into it.
void AseguraFlujos();

// From then on a write that fails is only that, whoever has stopped reading and however full the disk is, and
// the terminal's end asks the game to end as Ctrl+C does.
void AtiendeSenales();

// The environment variable BREVANTOS_NOMBRE, else a line "name = value" of the user's settings file
// ~/.config/brevantos.conf or the system's /etc/xdg/brevantos.conf. Names are compared without case.
std::optional<std::string> Ajuste(std::string_view nombre);

unsigned Nucleos();  // that this process may use

// Where this user's files belong when the installation folder is read-only. Ends with "/".
std::string CarpetaUsuario();

}  // namespace plataforma
