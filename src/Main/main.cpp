// The program's entry.
#include "Main/Programa.h"

int main(int argc, char** argv) { return Programa(argc, argv).Corre(); }
