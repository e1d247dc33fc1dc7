#include "Mundo/Geometria/GeneradorTokens.h"

#include <cstdio>

#include "Base/utils/FlujoMemoria.h"

Nombre32 GeneradorTokens::NuevoToken(std::string_view base) {
  auto entrada = std::ranges::find(entradas, Nombre32(base), &Entrada::base);
  if (entrada == entradas.end()) entrada = entradas.insert(entrada, {base});
  char token[48];
  std::snprintf(token, sizeof token, "%s%05u", entrada->base.c_str(), entrada->contador++);
  return token;
}

void GeneradorTokens::Serializa(FlujoMemoria& flujo) {
  entradas.resize(flujo.Cuenta(entradas.size(), 8));
  for (Entrada& entrada : entradas) {
    flujo.Nombre(entrada.base);
    flujo.Campo(entrada.contador);
  }
}
