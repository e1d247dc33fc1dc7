// The arc that a jumping walker describes.
#pragma once

// The height over a jump, as the part of it that is done goes from 0 to 1.
struct ArcoSalto {
  float Altura(float t) const { return alturaSalto + t * (t * saltoA + saltoB); }
  float alturaSalto = 0, saltoA = 0, saltoB = 0;
};
// From that height, to end desnivel above it and peak at cumbre above it, or at least as high as it ends.
ArcoSalto CoeficientesArco(float desde, float desnivel, float cumbre);
