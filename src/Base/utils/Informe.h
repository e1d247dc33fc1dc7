// Reports for whoever runs the program: what failed, in which file, and what to do, on standard error.
#pragma once

enum class Gravedad { Aviso, Error };

// One line, printf-style, headed "WAR: " or "ERR: ". Names and values are arguments, never the format.
[[gnu::format(printf, 2, 3)]] void Informa(Gravedad gravedad, const char* formato, ...);
