// How long work tells the load bar how far it has come.
#pragma once

#include <cstddef>

// The load bar has some of these for each kind of work, in an order and with weights of their own.
enum class EtapaCarga {
  Fichero,
  Varios,
  Sectores,
  Escenarios,
  Bichos,
  ListasBichos,
  Entes,
  ListaEntes,
  Intendencia,
  Interfaz,
  Ventanas,
  Visores,
  Disco
};

// For long work: so many of the stage's steps are done. Nothing happens while no bar is open, or when its
// table has no such stage, so one routine can report for both saving and loading.
void AvanceCarga(EtapaCarga etapa, size_t hechos = 1, size_t total = 1);
