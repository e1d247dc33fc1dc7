// The arc that a jumping walker describes.
#pragma once

// The height over a jump, as the part of it that is done goes from 0 to 1.
struct ArcoSalto {
  float Altura(float t) const { return alturaSalto + t * (t * saltoA + saltoB); }
  float alturaSalto = 0, saltoA = 0, saltoB = 0;
};
// The arc that begins at the height desde, peaks at cumbre above that, or at least as high as it ends, and
// ends desnivel above it.
ArcoSalto CoeficientesArco(float desde, float desnivel, float cumbre);
