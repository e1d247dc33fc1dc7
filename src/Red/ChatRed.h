// What the players write to each other: the last lines, and the one that is being typed.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "Menus/CampoTexto.h"

class AreaDibujo;

class ChatRed {
 public:
  struct Linea {
    std::string texto;
    uint16_t color;
  };

  void AnadeLinea(std::string_view texto, uint16_t color);
  const std::deque<Linea>& Lineas() const { return lineas; }  // three at most, the oldest first

  void Abre() { campo.emplace(kLetras); }
  bool Abierto() const { return campo.has_value(); }
  // While it is open. Enter and Esc close it, and Enter answers what was typed, unless that is nothing.
  std::optional<std::string> Tecla(const EventoInput& evento);

  void PintaLineas(const AreaDibujo& area);  // all while it is open, else the newest for a while
  void PintaEntrada(const AreaDibujo& area) const;

 private:
  static constexpr size_t kLetras = 60;

  std::deque<Linea> lineas;
  std::optional<CampoTexto> campo;
  int cuentaChatNuevo = 0;
};
