// The states of a body in which it takes the ways that lead over land.
#pragma once

#include "Mundo/Bicho/CodigosBicho.h"

// On its feet, or about to be.
constexpr bool VaPorTierra(EstadoFisico fisico) {
  using enum EstadoFisico;
  return fisico == Andando || fisico == Escalando || (fisico >= Encaramandose && fisico <= Trepando) ||
         fisico == ParapetadoLateral || fisico == ParapetadoAbajo ||
         (fisico >= ApostadoEsquina && fisico <= SoltandoMuro) || fisico == VigilandoVentana ||
         fisico == EnGancho;
}
