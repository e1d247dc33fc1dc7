// The program's entry.
#include "Base/Plataforma/Sistema.h"
#include "Programa/Programa.h"

// The exit code is 0 after a start that failed, too: standard error names the reason.
int main(int argc, char** argv) {
  plataforma::AseguraFlujos();
  plataforma::AtiendeSenales();
  Programa(argc, argv).Corre();
}
