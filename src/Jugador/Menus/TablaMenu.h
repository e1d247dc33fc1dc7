// What a menu is made of: its title and its rows, as constant tables. VentanaMenu shows them, PantallaConMenu
// carries out what is chosen.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Base/utils/TablaCadenas.h"

class AreaDibujo;
class Grafico;
class PantallaConMenu;

enum class EstadoFila { Activa, Marcada, Gris, Oculta };  // Marcada: active, and the menu's first choice
constexpr EstadoFila Si(bool activa) { return activa ? EstadoFila::Activa : EstadoFila::Gris; }

// A value that a row shows and changes, one of so many.
struct AjusteMenu {
  int numero;
  int (*lee)();
  void (*pon)(int);
  std::string (*texto)(int);
  bool conTope = false;  // stops at its ends instead of going round
};

// An entry of a row that stands for a list: missions, players, saved games.
struct EntradaMenu {
  std::string texto{}, detalle{};  // at the left and at the right
  bool activa = true;
  bool marcada = false;             // the current one
  std::optional<uint16_t> color{};  // the colour of a mark at the right
  const Grafico* cara = nullptr;    // as much of a small portrait as the row is high, at its left end
  std::string nota{};               // what the player reads below the menu, in place of the row's own nota
};

// A text, by its id in the string table; texto stands in where the table has none.
struct TextoMenu {
  std::string_view id{}, texto{};
};
inline std::string Traduce(const TextoMenu& t) { return tablaCadenas->GetTextoO(t.id, t.texto); }
inline std::string Traduce(std::string_view id, std::string_view texto) { return Traduce({id, texto}); }

struct TablaMenu;

struct FilaMenu {
  TextoMenu texto{};
  TextoMenu nota{};   // what the player reads below the menu while he is on the row,
  TextoMenu falta{};  // what he reads there while the row is grey: why he can't choose it

  // What choosing it does, one of these; a row without is grey.
  const TablaMenu* abre = nullptr;     // choosing it opens that menu, whose title is the row's text
  const AjusteMenu* ajuste = nullptr;  // choosing it takes the setting's next value
  // A text is typed here, and this is what Enter does with it. False: it stays there to be corrected.
  bool (*escribe)(PantallaConMenu&, std::string_view) = nullptr;
  void (*elige)(PantallaConMenu&, int) = nullptr;

  std::vector<EntradaMenu> (*entradas)() = nullptr;  // the row stands for these; elige gets the number of one
  EstadoFila (*estado)() = nullptr;
  size_t letras = 20;  // of a typed text, at most
};

struct TablaMenu {
  TextoMenu titulo;
  std::span<const FilaMenu> filas;
  bool grande = false;  // few rows, in large letters

  // For a menu that lives by itself: its step, what it shows beside its rows, and when it is left by the way
  // back.
  void (*cadaFrame)(PantallaConMenu&) = nullptr;
  void (*pinta)(const AreaDibujo&) = nullptr;
  void (*alVolver)() = nullptr;

  bool ancha = false;  // its rows say much
};
