// Longer texts in lines of a limited width.
#pragma once

#include <string>
#include <string_view>
#include <vector>

class Fuente;

// Breaks at blanks and line feeds. A word that is too wide by itself has a line of its own.
// A colour set in one line goes on in the next.
std::vector<std::string> PartirTexto(std::string_view texto, const Fuente& fuente, int ancho);

// In as few lines, but of much the same length: a last word alone would look like a text of its own.
std::vector<std::string> PartirParejo(std::string_view texto, const Fuente& fuente, int ancho);

// Without its colour codes: what a shadow or an outline is written with.
std::string SinColores(std::string_view texto);
