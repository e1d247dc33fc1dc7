// What the two script languages share in reading their text.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Mision/Intendencia/LecturaReglas.h"
#include "Mundo/Suelo/PosicionMundo.h"

class PosicionNombrada;

// Why a script doesn't compile. The first reason stays; those who pass it on say where it was.
class ErrorScript {
 public:
  bool Falla(std::string_view motivo);                           // these answer false
  bool Falla(std::string_view motivo, std::string_view nombre);  // motivo "nombre"
  bool En(std::string_view que, std::string_view cual);
  const char* Texto() const { return texto.c_str(); }

 private:
  std::string texto;
};

using Items = std::span<const ElementoNotacion* const>;
std::vector<const ElementoNotacion*> ItemsDe(const ElementoNotacion& lista);

// ( ! NAME argument ... ! NAME argument ... ); what stands before the first mark is ignored.
struct OrdenEscrita {
  std::string_view nombre;
  std::vector<const ElementoNotacion*> argumentos;
};
std::vector<OrdenEscrita> SeparaOrdenes(const ElementoNotacion& lista);

// In any letter case.
bool ElementoEsNombre(const ElementoNotacion& lista, int indice, std::string_view nombre);

// None when there is no ground under ( x y z scenario ), or for an unknown name.
std::optional<PosicionMundo> LeePosicionScript(const ElementoNotacion& lista);
std::optional<std::vector<PosicionNombrada*>> LeePosicionesPredefinidas(const ElementoNotacion& unaOVarias);

bool LeeFlagsReactividad(const ElementoNotacion& lista, uint32_t& flags);  // the known names count even so
std::string TextoFlagsReactividad(uint32_t flags);
