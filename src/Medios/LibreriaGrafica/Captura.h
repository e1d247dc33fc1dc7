// Writes what is on a surface to picture files.
#pragma once

#include <string_view>

class Superficie;

// A 24-bit BMP at a real path, in a folder that is made when missing. On failure no file is left behind.
bool EscribeBMP(std::string_view ruta, const Superficie& superficie);

// The next free "OUTPUT\CAPTURAS\CP%06d.BMP".
bool EscribeCaptura(const Superficie& superficie);
