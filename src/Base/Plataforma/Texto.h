// Texts on their way out of the game and into it. Inside they are bytes: CP1252, or GB2312 in an oriental
// edition.
#pragma once

#include <string>
#include <string_view>

namespace plataforma {

void PonTextoOriental(bool si);
bool TextoOriental();
size_t LargoCaracter(std::string_view texto);  // the bytes of its first character: 1, or 2 in such an edition

bool EsUtf8(std::string_view texto);
// What one code can't say becomes "?", or the plain letter where there is one: L for Ł.
std::string AUtf8(std::string_view texto);
std::string DeUtf8(std::string_view utf8);
// A text file's contents in the game's code. Most editors write UTF-8, some with a mark at its start.
std::string DeFichero(std::string_view fichero);

// The clipboard, in the game's code. False when there is none, or no text in it.
bool PonPortapapeles(std::string_view texto);
bool LeePortapapeles(std::string& texto);

}  // namespace plataforma
