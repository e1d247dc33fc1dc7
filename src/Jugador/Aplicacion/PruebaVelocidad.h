// The first start plays a test mission by itself and times its frames, to choose how much detail the machine
// can draw.
#pragma once

#include <cstdint>

class PruebaVelocidad {
 public:
  // Notes what one more frame took. After the last one it answers the machine's class, 1 slow to 3 fast; else
  // 0.
  int Anota(int64_t cuentas);

 private:
  int frames = 0;
  int64_t suma = 0;
};
