// Damaged files of streamed pictures: whatever opens can be seen.
#include "Medios/EngineGrafico/ImagenDinamica.h"

#include <algorithm>

#include "Medios/EngineGrafico/CacheImagenDinamica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Superficie.h"

// Serves the input as a file read by pieces, then loads and paints the picture at three scales
// through one cache.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const std::span<const uint8_t> fichero(datos, cuantos);
  const std::shared_ptr imagen = ImagenDinamica::Lee(
      [=](uint64_t desde, std::span<uint8_t> bytes) {
        // Subtracting avoids the overflow that adding to a huge offset could cause: in 100 bytes,
        // 20 from 90 are refused because only 10 remain.
        if (desde > fichero.size() || bytes.size() > fichero.size() - desde) return false;
        std::ranges::copy(fichero.subspan(desde, bytes.size()), bytes.begin());
        return true;
      },
      cuantos, "input", nullptr);
  if (!imagen) return 0;
  CargaDinamica carga(false);
  CacheImagenDinamica cache(carga, imagen);
  Superficie s(100, 80);
  for (const float escala : {1.0f, 0.5f, 2.8f}) {
    imagen->AplicaCambio(7);
    for (int i = 0; i < 2; ++i) {
      cache.Actualiza(0, s.Ancho(), s.Alto(), {30, 20}, escala);
      carga.ActualizaFrame();
    }
    // The place looked at is scaled and negated to give the picture's origin: (-15, -10) at scale
    // 0.5.
    cache.Pinta(AreaDibujo(s), Punto2{30, 20} * -escala, false, false);
  }
  return 0;
}
