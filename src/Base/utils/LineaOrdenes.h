// The options with which the program was started: "-Warp IS -NoDraw".
#pragma once

#include <string>
#include <string_view>
#include <vector>

// An option is a dash, its name and a value up to the next dash that follows a blank. Names are found without
// case; of an option given twice the first counts. Text before the first option is dropped. The name of
// --help is "-help".
class LineaOrdenes {
 public:
  explicit LineaOrdenes(std::string_view texto);
  LineaOrdenes(int argc, const char* const* argv);  // as main gets them

  bool Existe(std::string_view nombre) const { return Busca(nombre) != nullptr; }

  // The first word of the option's value; empty when it has none or wasn't given.
  std::string_view Palabra(std::string_view nombre) const;
  std::string_view Valor(std::string_view nombre) const;  // all its words: a player's name may have several

  std::vector<std::string> Nombres() const;  // of all options given

 private:
  struct Opcion {
    std::string nombre, valor;
  };
  const Opcion* Busca(std::string_view nombre) const;

  std::vector<Opcion> opciones;
};

extern LineaOrdenes* lineaOrdenes;
