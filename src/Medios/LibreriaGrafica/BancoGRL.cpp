/*
 * Loads a library on the first request and hands out the same pointer afterwards, valid until
 * Libera even when entradas grows, as each library has its own allocation.
 */
#include "Medios/LibreriaGrafica/BancoGRL.h"

#include "Base/utils/Tipos.h"

LibreriaGrafica* BancoGRL::CargaLibreria(std::string_view fichero) {
  for (const Entrada& e : entradas)
    if (IgualSinCaja(e.fichero, fichero)) return e.libreria.get();
  auto libreria = std::make_unique<LibreriaGrafica>();
  // A failed load leaves no entry, so the next request tries again.
  if (!libreria->Carga(fichero)) return nullptr;
  return entradas.emplace_back(std::string(fichero), std::move(libreria)).libreria.get();
}

Grafico* BancoGRL::BuscaGrafico(std::string_view nombre) const {
  for (const Entrada& e : entradas)
    if (Grafico* const g = e.libreria->BuscaGrafico(nombre)) return g;
  return nullptr;
}
