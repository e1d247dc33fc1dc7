// The three difficulties: 0 easy, 1 normal, 2 hard.
#pragma once

#include <array>
#include <string>
#include <string_view>

constexpr int kNumDificultades = 3;
constexpr int kDificultadFacil = 0, kDificultadNormal = 1;

template <class T>
using PorDificultad = std::array<T, kNumDificultades>;

int IndiceDificultad(std::string_view nombre);  // of data files: FACIL, NORMAL, DIFICIL; easy for any other
std::string_view NombreDificultad(int dificultad);  // DESCONOCIDO out of range, also for the next one
std::string TextoDificultad(int dificultad);        // for the player

// What every part of the game plays by. The player's choice is kept with the profiles.
int DificultadActual();
void SetDificultadActual(int dificultad);
