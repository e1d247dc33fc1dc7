// The tree of a notation file in binary form ("BSMB"): tables that its nodes refer to by index.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/Arena.h"
#include "Base/utils/GestorNotacion.h"

class ArbolNotacionBinario final : public ArbolNotacion {
 public:
  explicit ArbolNotacionBinario(const GestorNotacion& g) : gestor(g) {}

  // False, and reported, when a table doesn't fit the file, a node is of no known kind or there is none.
  bool Construye(std::span<const uint8_t> datos, std::string_view nombre);

  const ElementoNotacion& Raiz() const override { return *nodos[0]; }

  // What the nodes ask. An index that leads nowhere gives null or an empty text, and a list ends before the
  // first item that doesn't exist.
  uint32_t NumElementosLista(uint32_t lista) const;
  const ElementoNotacion* ElementoLista(uint32_t lista, uint32_t indice) const;
  const ElementoNotacion* MiembroPorClave(uint32_t registro, std::string_view clave) const;
  std::string_view Texto(uint32_t desplazamiento) const;
  uint32_t Dificultad() const { return static_cast<uint32_t>(gestor.dificultad()); }
  std::string_view Guarda(std::string_view texto) const { return arena.Copia(texto); }  // for the tree's life

 private:
  struct Tramo {  // of the members or the items
    uint32_t cuantos, primero;
  };
  struct Miembro {
    uint32_t nombre, nodo;
  };

  const ElementoNotacion* NodoPorIndice(uint32_t i) const { return i < nodos.size() ? nodos[i] : nullptr; }
  const ElementoNotacion* CreaNodo(uint32_t clase, uint32_t valor);
  void AcotaTramos();

  const GestorNotacion& gestor;
  mutable Arena arena;
  std::vector<const ElementoNotacion*> nodos;
  std::vector<Tramo> registros, listas;
  std::vector<Miembro> miembros;
  std::vector<uint32_t> elementos;
  std::string nombres, textos;
};
