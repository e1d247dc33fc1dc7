// What the players write to each other: the last lines, and the one that is being typed.
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "Jugador/Menus/CampoTexto.h"

class AreaDibujo;

class ChatRed {
 public:
  struct Linea {
    std::string texto;
    uint16_t color;
  };

  void AnadeLinea(std::string_view texto, uint16_t color);
  const std::deque<Linea>& Lineas() const { return lineas; }  // three at most, the oldest first

  // What the others are to read before what is typed. The field takes no more than a line has room for.
  void Abre(std::string antes) {
    prefijo = std::move(antes);
    campo.emplace(kLetras - prefijo.size());
  }
  bool Abierto() const { return campo.has_value(); }
  // While it is open. Enter and Esc close it, and Enter answers the line, unless nothing was typed.
  std::optional<std::string> Tecla(const EventoInput& evento);

  // All while it is open, else the newest until it could be read; unless the time counts, it stays.
  void PintaLineas(const AreaDibujo& area, bool cuenta);
  void PintaEntrada(const AreaDibujo& area) const;

 private:
  static constexpr size_t kLetras = 59;

  std::deque<Linea> lineas;
  std::string prefijo;
  std::optional<CampoTexto> campo;
  int cuentaChatNuevo = 0;
};
