// Cuts a text in the bracketed notation into tokens.
#pragma once

#include <array>
#include <cstdint>
#include <cstring>
#include <string_view>

enum class Token {
  AbreLista,
  CierraLista,
  AbreRegistro,
  CierraRegistro,
  Miembro,  // a full stop and a name, which may be empty
  Valor,    // a bare word or a quoted text
  Macro,
  FinMacro,
  Fin,
  SinComillas,  // a quoted text that doesn't end in its line
};

class LectorNotacion {
 public:
  static constexpr size_t kLetrasPorPalabra = 255;  // of longer words and texts the rest is skipped

  // A zero ends the text: the one behind it, or one inside.
  explicit LectorNotacion(std::string_view texto)
      : principio(texto.data()), fin(principio + texto.size()), actual(principio), token(principio) {}

  Token Toma();
  std::string_view Texto() const { return palabra; }  // the last member's name or value
  bool Cortado() const;                               // of which the rest was skipped

  // The characters up to the next blank, a text in quotes, or all from a bracket to the one that closes it.
  // False when none does.
  bool TomaCrudo(std::string_view& crudo);

  const char* Principio() const { return principio; }
  const char* Donde() const { return token; }  // the beginning of the last token
  int Linea(const char* donde) const;          // counting from 1

 private:
  enum Clase : uint8_t { kNormal, kBlanco, kFinal };  // of a character inside a word: both end it
  static constexpr std::array<uint8_t, 256> kClases = [] {
    std::array<uint8_t, 256> clases{};
    for (const char c : std::string_view(" \t\r\n")) clases[static_cast<uint8_t>(c)] = kBlanco;
    for (const char c : std::string_view("\0\"#()[]", 7)) clases[static_cast<uint8_t>(c)] = kFinal;
    return clases;
  }();
  static uint8_t ClaseDe(char c) { return kClases[static_cast<uint8_t>(c)]; }

  void SaltaBlancos();
  void SaltaComentario();
  void TomaPalabra();
  Token TomaEntreComillas();

  const char *principio, *fin;
  const char* actual;
  const char* token;
  std::string_view palabra;
};

inline void LectorNotacion::SaltaBlancos() {
  // Most blanks are the indentation of a line.
  constexpr std::string_view kSangria = "        ";
  const char* p = actual;
  while (ClaseDe(*p) == kBlanco)
    for (++p; fin - p >= 8 && std::memcmp(p, kSangria.data(), 8) == 0;) p += 8;
  actual = p;
}

inline bool LectorNotacion::Cortado() const {
  if (palabra.size() < kLetrasPorPalabra) return false;
  const char sigue = palabra.data()[kLetrasPorPalabra];
  return *token == '"' ? sigue != '"' : ClaseDe(sigue) == kNormal;
}

inline void LectorNotacion::TomaPalabra() {
  const char* const desde = actual;
  const char* p = desde;
  while (ClaseDe(*p) == kNormal) ++p;
  actual = p;
  palabra = std::string_view(desde, static_cast<size_t>(p - desde)).substr(0, kLetrasPorPalabra);
}

inline Token LectorNotacion::Toma() {
  for (;;) {
    SaltaBlancos();
    token = actual;
    switch (*actual) {
      case 0: return Token::Fin;
      case '(': ++actual; return Token::AbreLista;
      case ')': ++actual; return Token::CierraLista;
      case '[': ++actual; return Token::AbreRegistro;
      case ']': ++actual; return Token::CierraRegistro;
      case '"': return TomaEntreComillas();
      case '.':
        ++actual;
        TomaPalabra();
        return Token::Miembro;
      case '#': SaltaComentario(); continue;
      case '/':
        if (actual[1] == '*') {
          SaltaComentario();
          continue;
        }
        [[fallthrough]];
      default:
        TomaPalabra();
        if (palabra == "MACRO") return Token::Macro;
        if (palabra == "ENDMACRO") return Token::FinMacro;
        return Token::Valor;
    }
  }
}
