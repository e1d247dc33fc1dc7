// The game's volumes, 0 to 1, in the mixer's hundredths of a decibel. Each halving takes away 1000.
#pragma once

int VolumenADecibelios(float volumen);  // silence below 0.01
float DecibeliosAVolumen(int valor);
int PanADecibelios(float pan);  // -1 is left, 1 right
