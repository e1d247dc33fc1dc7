/*
 * Shows failed checks and fatal errors in a box and acts on the answer. Falla puts the text
 * together, runs the hook that PonAntesDelCuadro stored, and then returns, stops in the debugger
 * or ends the program. Fatal neither runs the hook nor offers a choice.
 */
#include "Base/utils/Aserto.h"

#include <cstdlib>
#include <string>

#include "Base/Plataforma/Cuadros.h"
#include "Base/Plataforma/Depurador.h"

namespace aserto {

namespace {

void (*antesDelCuadro)() = nullptr;

// At once: what destructors would do to a program in this state is anybody's guess.
[[noreturn]] void Acaba() { std::_Exit(3); }

}  // namespace

void PonAntesDelCuadro(void (*antes)()) { antesDelCuadro = antes; }

void Falla(std::string_view expresion, std::string_view mensaje, std::source_location donde) {
  std::string texto;
  if (!mensaje.empty()) texto.append("Msg: ").append(mensaje).append("\n");
  texto.append("Expr: ").append(expresion);
  texto.append("\nFile: ").append(donde.file_name());
  texto.append("\nLine: ").append(std::to_string(donde.line()));

  using namespace plataforma;
  if (antesDelCuadro) antesDelCuadro();
  switch (Cuadro(texto, "Assert Error", Botones::AnularReintentarIgnorar, Icono::Error)) {
    case Respuesta::Ignorar: return;
    case Respuesta::Reintentar: return ParaEnDepurador();
    // Takes in whatever answer isn't named above, so the program goes on after an explicit choice
    // and not by default.
    default: Acaba();
  }
}

void Fatal(std::string_view texto) {
  plataforma::Cuadro(texto, "FATAL ERROR", plataforma::Botones::Aceptar, plataforma::Icono::Error);
  Acaba();
}

}  // namespace aserto
