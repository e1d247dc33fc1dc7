// Builds the tree of a text in the bracketed notation.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "utils/Arena.h"
#include "utils/LectorNotacion.h"
#include "utils/NodosTexto.h"

struct ErrorNotacion {
  std::string mensaje;
  int linea = 0;
};

// One read of a text, with all that its macro calls bring in.
struct LecturaNotacion {
  Arena& arena;  // receives the nodes
  int profundidad = 0;
};

class AnalizadorNotacion {
 public:
  // A zero ends the text. Its nodes refer to it, so it must live as long as they do.
  AnalizadorNotacion(const char* texto, LecturaNotacion& l) : lector(texto), lectura(l) {}

  // The first value of the text; what follows it is ignored. Null on an error.
  const ElementoNotacion* Lee() { return LeeValor(lector.Toma()); }
  const ErrorNotacion& Error() const { return error; }

 private:
  const ElementoNotacion* LeeValor(Token primero);
  const ElementoNotacion* LeeLista();
  const ElementoNotacion* LeeRegistro();
  std::nullptr_t Falla(std::string mensaje, int linea);
  std::nullptr_t Falla(std::string mensaje) { return Falla(std::move(mensaje), lector.Linea()); }

  LectorNotacion lector;
  LecturaNotacion& lectura;
  ErrorNotacion error;
  // What the lists and records that are still open have so far, the innermost last.
  std::vector<const ElementoNotacion*> hijos;
  std::vector<MiembroNotacion> miembros;
};
