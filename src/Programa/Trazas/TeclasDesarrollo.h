// The developer's keys in a mission. They work after a word has been typed there, or from the start when the
// settings say so.
#pragma once

#include "Base/utils/ComprobadorSecuenciaTeclas.h"
#include "Medios/Input/EventoInput.h"

struct PaginaTraza;

constexpr int kAltoLineaTeclas = 20;

class TeclasDesarrollo {
 public:
  bool Recibe(const EventoInput& evento);  // whether it was one of them

  static int Cuantas();
  static void PintaPagina(const PaginaTraza& p);  // lists them

 private:
  ComprobadorSecuenciaTeclas secuencia{"QUILLBERTOX"};
};
