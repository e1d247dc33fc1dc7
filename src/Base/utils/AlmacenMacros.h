// Macros of the bracketed notation: texts with parameters, kept in the files DATA\MACROS\NAME.MAC.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// An argument of a macro call. Names of macros, parameters and arguments compare without case.
struct ArgumentoMacro {
  std::string nombre, texto;
  const char* origen = nullptr;  // where the call has it,
  bool copia = false;            // and whether letter by letter
};

// The text that a call stands for.
struct ExpansionMacro {
  struct DeArgumento {
    size_t desde;
    const ArgumentoMacro* argumento;
  };
  std::string texto;
  std::vector<DeArgumento> argumentos;  // where each has got into it
  std::string fallo;                    // why there is none
};

// A macro file: lines "word NAME default" that declare the parameters, a line "---", and the body.
class DefinicionMacro {
 public:
  // None without a "---".
  static std::optional<DefinicionMacro> Lee(std::string_view fichero);

  // The body with its references filled in: "$NAME " is the argument of that name or else the default;
  // "$$NAME ... $$ " stays only when the call passes NAME, "$$!NAME ... $$ " only when it doesn't. It fails
  // when a name is not declared, a reference has neither argument nor default, or the text gets longer than
  // maximo.
  ExpansionMacro Expande(std::span<const ArgumentoMacro> argumentos, size_t maximo) const;

  bool Declara(std::string_view parametro) const { return BuscaParametro(parametro); }

  mutable bool sobraDicha = false;  // a reader has told that the body goes on behind its value

 private:
  struct Parametro {
    std::string nombre;
    std::optional<std::string> defecto;
  };

  void DeclaraParametro(std::string_view linea);
  const Parametro* BuscaParametro(std::string_view nombre) const;

  std::vector<Parametro> parametros;
  std::string cuerpo;
};

// Macros stay loaded until the store ends or is emptied. Whoever reads many texts in a row gives them one
// store.
class AlmacenMacros {
 public:
  // Null when the file is missing or is no macro; then the next call tries again.
  const DefinicionMacro* Busca(std::string_view nombre);
  const DefinicionMacro* Anade(std::string_view nombre, DefinicionMacro definicion);
  void Vacia() { definiciones.clear(); }

 private:
  std::unordered_map<std::string, DefinicionMacro> definiciones;  // by name in capitals
};
