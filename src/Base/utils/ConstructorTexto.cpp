#include "Base/utils/ConstructorTexto.h"

#include "Base/utils/NodosTexto.h"
#include "Base/utils/Numeros.h"

void ConstructorTexto::Linea(std::string_view clave, std::string_view valor) {
  texto.append(2 * abiertos, ' ');
  if (!clave.empty()) texto.append(".").append(clave);
  if (!clave.empty() && !valor.empty()) texto += ' ';
  texto.append(valor).append("\r\n");
}

void ConstructorTexto::EscribeEntero(int32_t valor, std::string_view clave) {
  Linea(clave, std::to_string(valor));
}
void ConstructorTexto::EscribeReal(float valor, std::string_view clave) {
  Linea(clave, TextoDeReal(valor, 6));
}
void ConstructorTexto::EscribeTexto(std::string_view valor, std::string_view clave) {
  std::string palabra;
  EscribePalabra(palabra, valor);
  Linea(clave, palabra);
}

void ConstructorTexto::Abre(std::string_view corchete, std::string_view clave) {
  if (!clave.empty()) Linea(clave, {});
  Linea({}, corchete);
  ++abiertos;
}

void ConstructorTexto::Cierra(std::string_view corchete) {
  if (abiertos > 0) --abiertos;
  Linea({}, corchete);
}
