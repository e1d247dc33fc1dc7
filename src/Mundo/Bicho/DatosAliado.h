// What each role of the squad is like: how fast, how loud and how hardy. Whoever has no role reads -1.
#pragma once

#include <array>
#include <cstdint>

#include "Base/utils/IdTexto.h"
#include "Mundo/Bicho/RosterAliados.h"
#include "Mundo/Bicho/TipoRuido.h"
#include "Mundo/Perfiles/Dificultad.h"

// What a character wears; its speeds and noises depend on it.
enum class TipoTraje : int32_t { Nieve, Buzo, Preso, VestidoCantora, Uniforme, NieveAliado, Ninguno };

// An entity's preset speeds, in the order of its row. Trepar is for walls; ladders have one of their own.
enum class TipoVelocidad { Andar, Correr, Agachado, Nadar, NadarDeprisa, Bucear, BucearDeprisa, Trepar };
using VelocidadesAliado = std::array<float, 8>;  // in units per tick; -1 for none
const VelocidadesAliado& GetFilaVelocidades(Rol rol, TipoTraje traje);

// The noises of its gaits. Only those who hurry are heard, so nothing asks for andar and nadar, and crawlers
// never hurry.
struct MarchasAliado {
  TipoRuido correr{}, andar{}, nadar{}, nadarDeprisa{}, arrastrarse{};
  bool alerta = false;  // it takes a wary stance near the enemy
};
const MarchasAliado& GetFilaMarchas(Rol rol, TipoTraje traje);

struct DatosAliado {
  static constexpr float kSinLimite = -1;

  IdTexto textoNombre;  // the title of its backpack
  int32_t vida;
  PorDificultad<float> aire;          // ticks
  float aguanteColgado, aguanteFrio;  // in ticks
  float pesoMaximo;                   // in grams; from here on it is overloaded
  float caida;                        // the height of the lowest one that hurts it
  struct Mochila {
    int32_t columnas, filas, clase;
  } cuadricula;  // the size of the role's backpack, unless the character's definition gives one
};
const DatosAliado& GetFilaDatosAliado(Rol rol);
