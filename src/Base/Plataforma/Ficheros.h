// Files on disk under the names the game uses: back-slashes and any letter case.
#pragma once

#include <cstdint>
#include <cstdio>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace plataforma {

// The real path: "\" becomes "/"; each part is matched exactly, else in upper case, else the first match in
// byte order without case. What does not exist stays as given.
std::string Ruta(std::string_view nombre);

std::FILE* Abre(std::string_view nombre, const char* modo);  // regular files only; null on failure
int64_t Longitud(std::FILE* fichero);                        // on disk; -1 on failure
// All these bytes, from a place of the file; leaves its own position alone, so any thread may ask.
bool LeeEn(std::FILE* fichero, uint64_t desde, std::span<uint8_t> bytes);
bool Asegura(std::FILE* fichero);  // all written so far survives a loss of power
bool Copia(std::string_view de, std::string_view a, bool fallaSiExiste);
bool Renombra(std::string_view de, std::string_view a);  // also over an existing file
bool Borra(std::string_view nombre);                     // a file
bool CreaCarpeta(std::string_view nombre);               // and those above it

struct Estado {
  bool existe = false, carpeta = false, soloLectura = false;
  int64_t cambio = 0;  // the last one, in seconds since 1970
};
Estado Mira(std::string_view nombre);
bool QuitaSoloLectura(std::string_view nombre);
bool PuedeEscribir(std::string_view carpeta);  // this user, there

// Names of files and folders that match a pattern such as "*.ROL", sorted without case.
std::vector<std::string> Lista(std::string_view carpeta, std::string_view patron);

}  // namespace plataforma
