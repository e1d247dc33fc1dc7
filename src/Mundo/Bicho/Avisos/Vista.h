// How the mission moves the player's viewers. It is no part of the simulation: nothing is answered, and a
// mission that runs unseen has none.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class Bicho;

void ReparteVisores(int32_t disposicion);  // by the number of the layout
void VisoresDejanDeSeguir(const Bicho& bicho);

// Viewers count from 0, and one that is told something becomes the active one. A wrong number does nothing.
void VisorSigue(int32_t visor, Bicho* bicho);
void VisorVeA(int32_t visor, const Vector3& punto);
void VisorPara(int32_t visor);
void VisorPonZoom(int32_t visor, float zoom);
void VisorPasaCamara(int32_t visor, int sentido);  // 1 or -1

// One viewer alone, fixed on a place. Told each tick, it also holds the view against the player.
struct VistaFija {
  int32_t escenario = -1, camara = -1;
  Vector3 punto, temblor;  // it only shakes once the scenario is there
  float zoom = 1;
};
void FijaVista(const VistaFija& vista);
