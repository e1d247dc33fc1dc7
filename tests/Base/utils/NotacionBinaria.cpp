#include "NotacionBinaria.h"

#include <charconv>

#include "Base/utils/Matematica.h"
#include "Base/utils/Numeros.h"

std::string NotacionBinaria::Bytes() const {
  std::string salida = "BSMB";
  const auto pon = [&](uint32_t v) { salida.append(reinterpret_cast<const char*>(&v), sizeof v); };
  for (const auto* tabla : {&nodos, &registros, &miembros, &listas}) {
    pon(static_cast<uint32_t>(tabla->size()));
    for (const auto& [a, b] : *tabla) pon(a), pon(b);
  }
  pon(static_cast<uint32_t>(elementos.size()));
  for (const uint32_t e : elementos) pon(e);
  pon(static_cast<uint32_t>(nombres.size()));
  pon(static_cast<uint32_t>(textos.size()));
  return salida + nombres + textos;
}

// Words that a 32-bit float doesn't hold whole, or that read otherwise as an integer or as a boolean, stay
// texts.
bool NotacionBinaria::EsNumero(std::string_view palabra) {
  const int32_t entero = EnteroDeTexto(palabra);
  float valor = 0;
  const auto [fin, error] = std::from_chars(palabra.data(), palabra.data() + palabra.size(), valor);
  return error == std::errc() && fin == palabra.data() + palabra.size() && std::isfinite(valor) &&
         mates::AEntero(valor) == entero && (valor != 0) == (entero != 0);
}

std::string NotacionBinaria::DeTexto(const std::string& texto) {
  NotacionBinaria binaria;
  LectorNotacion lector(texto.c_str());
  binaria.Convierte(lector, lector.Toma());
  return binaria.Bytes();
}

uint32_t NotacionBinaria::Convierte(LectorNotacion& lector, Token primero) {
  const auto nodo = static_cast<uint32_t>(nodos.size());
  nodos.push_back({});
  const std::string palabra(lector.Texto());
  if (primero == Token::AbreLista) {
    std::vector<uint32_t> propios;
    for (Token t = lector.Toma(); t != Token::CierraLista; t = lector.Toma())
      propios.push_back(Convierte(lector, t));
    nodos[nodo] = {'I', static_cast<uint32_t>(listas.size())};
    listas.push_back({static_cast<uint32_t>(propios.size()), static_cast<uint32_t>(elementos.size())});
    elementos.insert(elementos.end(), propios.begin(), propios.end());
  } else if (primero == Token::AbreRegistro) {
    std::vector<Par> propios;
    while (lector.Toma() == Token::Miembro) {
      const uint32_t nombre = Guarda(nombres, lector.Texto());
      propios.push_back({nombre, Convierte(lector, lector.Toma())});
    }
    nodos[nodo] = {'T', static_cast<uint32_t>(registros.size())};
    registros.push_back({static_cast<uint32_t>(propios.size()), static_cast<uint32_t>(miembros.size())});
    miembros.insert(miembros.end(), propios.begin(), propios.end());
  } else if (EsNumero(palabra)) {
    nodos[nodo] = {'N', Numero(static_cast<float>(RealDeTexto(palabra)))};
  } else {
    nodos[nodo] = {'C', Guarda(textos, palabra)};
  }
  return nodo;
}
