// The mission that its author tries out: reports tell where in its file the names stand that they speak of.
#pragma once

#include <string>
#include <string_view>

// Until the next one; an empty text ends it.
void PonFicheroAPrueba(std::string_view ruta, std::string_view texto);

// " (POZO.MIS, line 75)"; empty when none is tried out, or the name isn't in it. Of a path the file's name
// counts.
std::string LineasDe(std::string_view nombre);
