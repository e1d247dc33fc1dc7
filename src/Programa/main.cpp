// The program's entry.
#include "Base/Plataforma/PaqueteRed.h"
#include "Base/Plataforma/Sistema.h"
#include "Programa/Programa.h"

extern const unsigned kCompilacion;  // cmake/Compilacion.cmake writes it

int main(int argc, char** argv) {
  plataforma::AseguraFlujos();
  plataforma::AtiendeSenales();
  plataforma::compilacion = kCompilacion;
  return Programa(argc, argv).Corre() ? 0 : 1;
}
