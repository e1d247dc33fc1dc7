/*
 * Finds the lines of a speech in a dictionary and lays the current one over each frame. Start
 * fills lineas and sets inicio, without which Draw does nothing. Draw picks the line by the time
 * elapsed and copies a strip of two rows into the frame; Compone makes that strip anew only when
 * the text or the width changes, through Escribe for a row and PintaGlifo for a character.
 */
#include "kit/Kernel/Subtitulos.h"

#include <algorithm>
#include <charconv>

#include "Base/utils/Tipos.h"
#include "kit/Kernel/Diccionarios.h"
#include "kit/Kit.h"

namespace kit {

namespace {

constexpr int32_t kMaxLineas = 1000;
constexpr int kAltoLinea = 30, kAltoTira = 2 * kAltoLinea, kAvanceSimple = 15, kAvanceDoble = 26;
constexpr uint16_t kTransparente = 0x07FF, kTinta = 0xFFFF, kContorno = 0;

// Takes it and what follows it up to a comma; 0 where there is none.
int32_t TomaNumero(std::string_view& texto) {
  texto.remove_prefix(std::min(texto.find_first_not_of(' '), texto.size()));
  int32_t numero = 0;
  // Without digits, or with a number too large, numero stays 0.
  std::from_chars(texto.data(), texto.data() + texto.size(), numero);
  const size_t coma = texto.find(',');
  texto.remove_prefix(coma == texto.npos ? texto.size() : coma + 1);
  return numero;
}

bool EsDoble(std::string_view texto, size_t i) {
  return i + 1 < texto.size() && EsMitad(texto[i]) && EsMitad(texto[i + 1]);
}
size_t Largo(std::string_view texto, size_t i) { return EsDoble(texto, i) ? 2 : 1; }
int Avance(std::string_view texto, size_t i) { return EsDoble(texto, i) ? kAvanceDoble : kAvanceSimple; }

int Ancho(std::string_view texto) {
  int ancho = 0;
  for (size_t i = 0; i < texto.size(); i += Largo(texto, i)) ancho += Avance(texto, i);
  return ancho;
}

// Before the last blank, comma or double-byte character that begins within that width.
size_t Corte(std::string_view texto, int tope) {
  size_t corte = 0;
  int suma = 0;
  for (size_t i = 0; i < texto.size() && suma <= tope; i += Largo(texto, i)) {
    // The character's start is what counts, so it may itself reach past the width. The result is 0
    // when there is no place to break.
    if (texto[i] == ' ' || texto[i] == ',' || EsDoble(texto, i)) corte = i;
    suma += Avance(texto, i);
  }
  return corte;
}

}  // namespace

bool Subtitulos::Start(std::string_view diccionario, std::string_view pelicula, int64_t ahora) {
  Stop();
  lineas.clear();
  int32_t cuenta = 0;
  while (!diccionario.empty()) {
    std::string_view linea = TomaLinea(diccionario, "\n");
    // Passes over comments, subtitle lines and other sections. The name must have something behind
    // it, as the separator is removed unseen below.
    if (linea.starts_with(';') || linea.starts_with(kFlecha) || linea.size() <= pelicula.size() ||
        !IgualSinCaja(linea.substr(0, pelicula.size()), pelicula))
      continue;
    linea.remove_prefix(pelicula.size() + 1);
    cuenta = std::min(TomaNumero(linea), kMaxLineas);
    break;
  }
  // The count is only an upper limit: a section that says 3 and has two arrow lines gives two, and
  // a negative count gives none.
  while (std::ssize(lineas) < cuenta) {
    std::string_view linea = TomaLinea(diccionario, "\n");
    if (!linea.starts_with(kFlecha)) break;
    linea.remove_prefix(kFlecha.size());
    // The order matters, since each call takes its number off the line: "150,420,text" leaves
    // "text", and further commas stay in it.
    const int32_t desde = TomaNumero(linea), hasta = TomaNumero(linea);
    lineas.push_back({desde, hasta, std::string(linea)});
  }
  if (!lineas.empty()) inicio = ahora;
  return inicio.has_value();
}

void Subtitulos::SetEscala(float nueva) {
  if (nueva > 0 && nueva < 1) escala = nueva;
}

void Subtitulos::Draw(std::span<uint16_t> frame, int ancho, int64_t ahora) {
  if (!inicio || ancho <= 0) return;
  const int64_t t = (ahora - *inicio) / 10;
  // The end is exclusive: with 150,420 a line shows from 1500 ms and is gone at 4200 ms, when one
  // that begins at 420 can follow. Among overlapping lines the first wins.
  const auto linea = std::ranges::find_if(
      lineas, [t](const Linea& l) { return l.desde <= t && t < l.hasta && !l.texto.empty(); });
  if (linea == lineas.end()) return;
  if (linea->texto != compuesto || ancho != anchoTira) Compone(linea->texto, ancho);
  const size_t paso = static_cast<size_t>(ancho);
  // Whole rows only: 480 rows at 0.8125 begin at row 390. A strip that is taller than what remains
  // is cut off below.
  const auto debajo =
      frame.subspan(static_cast<size_t>(static_cast<float>(frame.size() / paso) * escala) * paso);
  for (size_t i = 0; i < std::min(tira.size(), debajo.size()); ++i)
    if (tira[i] != kTransparente) debajo[i] = tira[i];
}

void Subtitulos::Compone(std::string_view texto, int ancho) {
  compuesto = texto;
  anchoTira = ancho;
  tira.assign(static_cast<size_t>(ancho) * kAltoTira, kTransparente);
  if (Ancho(texto) <= ancho) return Escribe(texto, 0);
  // Aims at two rows of like length. "abcd efgh" is 135 wide; in a strip of 100 the limit is 67,
  // the blank begins at 60, and the rows are "abcd" and "efgh". With no place to break, the whole
  // text goes to the second row.
  const size_t corte = Corte(texto, std::min(Ancho(texto) / 2, ancho));
  Escribe(texto.substr(0, corte), 0);
  Escribe(texto.substr(corte + (texto[corte] == ' ')), kAltoLinea);
}

void Subtitulos::Escribe(std::string_view texto, int y) {
  constexpr size_t kInicioDobles = 6432, kBytesDoble = 72, kBytesSimple = 58;
  // Centred; a row that is too wide starts at the left edge and loses its end.
  int x = std::max(0, anchoTira - Ancho(texto)) / 2;
  for (size_t i = 0; i < texto.size() && x < anchoTira; i += Largo(texto, i)) {
    const size_t c = static_cast<uint8_t>(texto[i]);
    if (EsDoble(texto, i)) {
      // The font has 94 glyphs to a lead byte, and those from 0xB0 on are numbered four groups
      // lower: B0 A1 is 11 * 94 = 1034, at byte 6432 + 1034 * 72 = 80880.
      const size_t numero = ((c < 0xB0 ? c : c - 4) - 0xA1) * 94 + static_cast<uint8_t>(texto[i + 1]) - 0xA1;
      PintaGlifo(fuenteDoble, kInicioDobles + numero * kBytesDoble, 3, 24, x, y + 2);
    } else if (c >= ' ') {
      PintaGlifo(fuenteSimple, (c - ' ') * kBytesSimple, 2, 29, x, y);
    }
    x += Avance(texto, i);
  }
}

void Subtitulos::PintaGlifo(std::span<const uint8_t> fuente, size_t posicion, int bytesFila, int filas, int x,
                            int y) {
  // Skips a glyph beyond the font's end, so an empty font draws nothing. Rows of the strip aren't
  // checked: y plus filas must stay within kAltoTira.
  if (posicion + static_cast<size_t>(bytesFila * filas) > fuente.size()) return;
  const int columnas = 8 * bytesFila;
  const auto tinta = [&](int i, int j) {
    // A clear bit is ink. Outside the glyph there is none, so its neighbours can be asked for at
    // the edges too.
    return i >= 0 && j >= 0 && i < columnas && j < filas &&
           !(fuente[posicion + static_cast<size_t>(j * bytesFila + i / 8)] & 0x80 >> i % 8);
  };
  for (int j = 0; j < filas; ++j)
    for (int i = 0; i < std::min(columnas, anchoTira - x); ++i) {
      bool junto = false;
      for (int n = 0; n < 9; ++n) junto |= tinta(i + n % 3 - 1, j + n / 3 - 1);
      // Ink and the pixels that touch it are written, the rest left alone: a simple glyph is 16
      // wide but advances 15, so it overlaps the one before.
      if (junto) tira[static_cast<size_t>((y + j) * anchoTira + x + i)] = tinta(i, j) ? kTinta : kContorno;
    }
}

}  // namespace kit
