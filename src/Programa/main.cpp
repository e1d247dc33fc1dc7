// The program's entry.
#include "Base/Plataforma/PaqueteRed.h"
#include "Base/Plataforma/Sistema.h"
#include "Programa/Programa.h"

extern const unsigned kCompilacion;  // cmake/Compilacion.cmake writes it

// The exit code is 0 after a start that failed, too: standard error names the reason. It is 1 when a mission
// was to be tried for some frames and didn't come about.
int main(int argc, char** argv) {
  plataforma::AseguraFlujos();
  plataforma::AtiendeSenales();
  plataforma::compilacion = kCompilacion;
  return Programa(argc, argv).Corre() ? 0 : 1;
}
