/*
 * Splits a text into colour changes, line breaks and characters, one for each call of Siguiente,
 * which takes the piece's bytes off the front of texto.
 */
#include "Medios/LibreriaGrafica/PaseoTexto.h"

#include "Base/utils/Enganches.h"
#include "Base/utils/Tipos.h"
#include "Medios/LibreriaGrafica/Fuente.h"
#include "Medios/LibreriaGrafica/Pixel565.h"

ENGANCHE char enganche::LeeCaracter(std::string_view texto, size_t i) { return texto[i]; }

bool PaseoTexto::Siguiente() {
  if (texto.empty()) return false;
  const auto c = static_cast<uint8_t>(texto[0]);
  size_t largo = 1;
  codigo = c;
  if (c == '\t') {
    largo = 4;
    // A piece cut short ends the walk; texto stays, so further calls fail too.
    if (texto.size() < largo) return false;
    // Digits 0 to 9 spread over 0 to 255: a tab and "905" give 255, 0, 141.
    const auto canal = [this](size_t i) { return static_cast<uint8_t>((texto[i] - '0') * 255 / 9); };
    pieza = Pieza::Color;
    color = Color565(canal(1), canal(2), canal(3));
  } else if (c == '\n') {
    pieza = Pieza::Linea;
  } else {
    pieza = Pieza::Caracter;
    if (fuente && fuente->EsByteInicial(c)) {
      largo = 2;
      if (texto.size() < largo) return false;
      codigo = c * 256u + static_cast<uint8_t>(texto[1]);
    } else if (fuente) {
      // The difference in length is the position in the whole text.
      const char letra = enganche::LeeCaracter(entero, entero.size() - texto.size());
      codigo = static_cast<uint8_t>(fuente->TieneMinusculas() ? letra : Mayuscula(letra));
    }
  }
  texto.remove_prefix(largo);
  return true;
}
