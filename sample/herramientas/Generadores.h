// The generators that turn the sample's texts into the game's binary files, one for each kind of source text.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

class ElementoNotacion;

// Reads one source text and writes its files into the folder given. Throws std::runtime_error with a reason.
using Generador = void (*)(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                           const std::string& nombre);

// Which generator serves which ending, for example PATIO.MAPA.
struct ClaseFuente {
  const char* final;
  Generador genera;
};
extern const std::vector<ClaseFuente> kClasesFuente;

void GeneraDibujos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
void GeneraEstampa(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
void GeneraLaminas(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
void GeneraCartel(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre);
void GeneraLetras(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre);
void GeneraTrazos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre);
void GeneraModelo(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                  const std::string& nombre);
void GeneraMapa(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                const std::string& nombre);
void GeneraAnillos(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
void GeneraManchas(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
void GeneraTimbres(const ElementoNotacion& fuente, const std::filesystem::path& carpeta,
                   const std::string& nombre);
