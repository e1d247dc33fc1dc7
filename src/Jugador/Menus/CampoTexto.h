// A line of text that the player types. It never begins with a blank, so it is empty or says something.
#pragma once

#include <cstddef>
#include <string>
#include <utility>

#include "Medios/Input/EventoInput.h"

class CampoTexto {
 public:
  explicit CampoTexto(size_t bytes = 20) : maximo(bytes) {}

  // Characters and Backspace; false for any other event.
  bool Recibe(const EventoInput& evento);

  size_t Quedan() const { return maximo - texto.size(); }  // the letters that the field still takes
  const std::string& Texto() const { return texto; }
  void PonTexto(std::string t) { texto = std::move(t); }

 private:
  size_t maximo;
  std::string texto;
};
