// The states of a patrol, and what holds in each.
#pragma once

#include <cstdint>

// What a patrol does with a soldier's eyes in one of its states. The numbers are fixed.
enum class MiradaPatrulla : int32_t {
  Libre,  // his eyes do what his orders say
  Barre,
  AlVigilado,
  ALaOrden,
  AlEstimulo,
  Reposa,
  BarreEnGuion,
  Enciende,
  Apaga,
  DosBarridos,
  Escanea,
  DeCerca,
};

// The numbers are fixed.
enum class EstadoPatrulla : int32_t {
#define ESTADO(numero, nombre, ...) nombre = numero,
#include "Gente/Patrullas/EstadosPatrulla.inc"
#undef ESTADO
};

struct FilaEstadoPatrulla {
  enum class Espera { Nada, Lider, Todos, Siempre };  // who has to be done for it to end
  enum Opcion : uint32_t {
    kCede = 0x1,       // its members step aside for others
    kAlerta = 0x2,     // this state keeps the patrol on the alert
    kAtiende = 0x4,    // events break this state off
    kEnColumna = 0x8,  // the others keep up with the leader
  };

  EstadoPatrulla estado;
  MiradaPatrulla lider, tropa;
  uint32_t codigo;  // the soldiers' Bicho::mascaraInterfaz
  Espera espera;
  uint32_t opciones;
};

const FilaEstadoPatrulla* BuscaEstado(EstadoPatrulla estado);  // null for a number that is none
