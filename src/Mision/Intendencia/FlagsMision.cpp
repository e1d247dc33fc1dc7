#include "Mision/Intendencia/FlagsMision.h"

#include "Base/utils/Informe.h"
#include "Mision/Intendencia/LecturaReglas.h"

void FlagsMision::Lee(const ElementoNotacion& lista) {
  flags.clear();
  for (int i = 0; i < lista.NumHijos(); ++i) flags.push_back({lista.GetHijoPorIndice(i)->ComoNombre32()});
}

void FlagsMision::Serializa(FlujoMemoria& flujo) {
  SerializaFilas(
      flujo, flags, [&](Flag& flag) { flujo.Campo(flag.valor); }, true);
}

int FlagsMision::Indice(std::string_view nombre) const {
  const Nombre32 corto(nombre);
  int i = static_cast<int>(flags.size()) - 1;
  while (i >= 0 && flags[static_cast<size_t>(i)].nombre != corto) --i;
  return i;
}

int FlagsMision::Indice(std::string_view nombre, std::string_view donde) const {
  const int indice = Indice(nombre);
  AvisaSiFalta(Existe(indice), donde, "flag", nombre);
  return indice;
}

void FlagsMision::Pon(int indice, bool valor) {
  if (Existe(indice)) flags[static_cast<size_t>(indice)].valor = valor;
}

bool FlagsMision::Valor(int indice) const {
  return Existe(indice) && flags[static_cast<size_t>(indice)].valor;
}
