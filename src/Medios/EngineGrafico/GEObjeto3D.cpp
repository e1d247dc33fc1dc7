#include "Medios/EngineGrafico/GEObjeto3D.h"

#include "Base/utils/Matematica.h"

Rect Escalado(const Rect& r, float escala) {
  if (escala == 1 || r.ancho <= 0) return r;
  const double e = escala;
  const int x = mates::Suelo(r.x * e), y = mates::Suelo(r.y * e);
  return {x, y, mates::Techo((r.x + r.ancho) * e) - x, mates::Techo((r.y + r.alto) * e) - y};
}
