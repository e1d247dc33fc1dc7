// Writes a text in the bracketed notation, a member or item a line, indented by the brackets that are open.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// With a key a value is a member of a record, without one an item of a list. Lines end with CR LF.
class ConstructorTexto {
 public:
  void EscribeEntero(int32_t valor, std::string_view clave = {});
  void EscribeBool(bool valor, std::string_view clave = {}) { EscribeEntero(valor, clave); }
  void EscribeReal(float valor, std::string_view clave = {});              // six decimals
  void EscribeTexto(std::string_view valor, std::string_view clave = {});  // in quotes where needed

  void AbreTag(std::string_view clave = {}) { Abre("[", clave); }
  void AbreLista(std::string_view clave = {}) { Abre("(", clave); }
  void CierraTag() { Cierra("]"); }
  void CierraLista() { Cierra(")"); }

  const std::string& Texto() const { return texto; }

 private:
  void Linea(std::string_view clave, std::string_view valor);
  void Abre(std::string_view corchete, std::string_view clave);
  void Cierra(std::string_view corchete);

  std::string texto;
  size_t abiertos = 0;
};
