// Reports for whoever runs the program: what failed, in which file, and what to do, on standard error.
#pragma once

#include <string_view>

enum class Gravedad { Aviso, Error };

// One line, printf-style, headed "WAR: " or "ERR: ". Names and values are arguments, never the format.
[[gnu::format(printf, 2, 3)]] void Informa(Gravedad gravedad, const char* formato, ...);

// For each name in a mission's data that has to stand for something: unless there is such a thing, or the
// name is empty, warns "DONDE: there is no QUE NOMBRE".
void AvisaSiFalta(bool hay, std::string_view donde, std::string_view que, std::string_view nombre);
