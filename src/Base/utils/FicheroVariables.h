// Named tuning variables that a developer changes while the game runs, kept in a text file such as
// DATA\VAR.DAT.
#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

enum class TipoVariable { Real, Entero, Bool, Cadena };

struct Variable {
  std::string nombre;
  TipoVariable tipo = TipoVariable::Entero;
  uint32_t valor = 0, minimo = 0, maximo = 0;  // the bits of a float, an int32 or a bool, as the type says
  std::string texto;

  static float Real(uint32_t bits) { return std::bit_cast<float>(bits); }
  static uint32_t Bits(float real) { return std::bit_cast<uint32_t>(real); }
};

// Names compare without case; of several equal ones the first counts.
class FicheroVariables {
 public:
  void Carga(std::string_view nombre);  // a missing file gives an empty table
  void Lee(std::string_view fichero);

  // Writes all variables over the file they came from. A failure is shown in a box.
  bool Escribe() const;
  std::string TextoFichero() const;

  // An absent name gives -1, false or null. A variable of another type answers with its bits, but never as a
  // text.
  int32_t GetEntero(std::string_view nombre) const;
  float GetReal(std::string_view nombre) const;
  bool GetBool(std::string_view nombre) const;
  const std::string* GetCadena(std::string_view nombre) const;

  Variable* BuscaVariable(std::string_view nombre);  // its value may be changed in place
  const Variable* BuscaVariable(std::string_view nombre) const;
  std::vector<Variable>& Variables() { return variables; }
  const std::vector<Variable>& Variables() const { return variables; }

 private:
  std::string fichero;
  std::vector<Variable> variables;
};

extern FicheroVariables* ficheroVariables;

// The game's variables; 0, false or null while there is no table.
int32_t VariableEntero(std::string_view nombre);
float VariableReal(std::string_view nombre);
bool VariableBool(std::string_view nombre);
const std::string* VariableCadena(std::string_view nombre);
