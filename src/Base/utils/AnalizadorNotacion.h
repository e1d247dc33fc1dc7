// Builds the tree of a text in the bracketed notation.
#pragma once

#include <span>
#include <string>
#include <vector>

#include "Base/utils/AlmacenMacros.h"
#include "Base/utils/Arena.h"
#include "Base/utils/GestorNotacion.h"
#include "Base/utils/LectorNotacion.h"
#include "Base/utils/NodosTexto.h"

struct ErrorNotacion {
  std::string mensaje;
  const char* donde = nullptr;  // in the file's text
  int linea = 0;                // of the text that was read, which may be a macro's
  std::string causa;            // inside the text of the innermost macro
};

// One read of a text, with all that its macro calls bring in.
struct LecturaNotacion {
  Arena& arena;  // receives the nodes
  AlmacenMacros& almacen;
  const GestorNotacion& gestor;
  std::string_view fichero;  // for its reports
  size_t expandido = 0;      // characters so far
};

class AnalizadorNotacion {
 public:
  // A zero follows the text. Its nodes refer to it, so it must live as long as they do.
  AnalizadorNotacion(std::string_view texto, LecturaNotacion& l) : lector(texto), lectura(l) {}

  // The first value of the text; what follows it is ignored. Null on an error.
  const ElementoNotacion* Lee() { return LeeValor(lector.Toma()); }
  const char* Sobra();  // the next thing behind that value; null when there is none
  const ErrorNotacion& Error() const { return error; }
  int LineaDelFichero(const char* donde) const;

 private:
  // Reads a part of the outer one's text, or what a macro that is called there stands for.
  AnalizadorNotacion(std::string_view texto, const AnalizadorNotacion& exterior,
                     const ExpansionMacro* expansion = nullptr);

  const ElementoNotacion* LeeValor(Token primero);
  const ElementoNotacion* LeeLista();
  const ElementoNotacion* LeeRegistro();
  const ElementoNotacion* LeeMacro();
  void AvisaDelCorte() const;
  bool LeeArgumento(std::vector<ArgumentoMacro>& argumentos);
  std::string ElegidoPorDificultad(std::string_view niveles) const;
  const char* EnElFichero(const char* donde) const;
  std::nullptr_t Falla(std::string mensaje, const char* donde);
  // Here, where something else is due.
  std::nullptr_t FallaAqui(const std::string& mensaje, const std::string& debido);

  LectorNotacion lector;
  LecturaNotacion& lectura;
  const AnalizadorNotacion* exterior = nullptr;
  const ExpansionMacro* expansion = nullptr;
  const char* llamada = nullptr;  // of the macro that is being read
  int valoresAbiertos = 0, macrosAbiertas = 0;
  ErrorNotacion error;
  // What the lists and records that are still open have so far, the innermost last.
  std::vector<const ElementoNotacion*> hijos;
  std::vector<MiembroNotacion> miembros;
};
