// Damaged camera files: whatever loads hides a figure.
#include "Medios/EngineGrafico/LectorCamaras.h"

#include "Medios/EngineGrafico/MascaraCompuesta.h"

// For each camera, projects the outlines of the file's objects, joins its groups of pieces in one
// mask and reads 64 rows of that.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  const auto lector = LectorCamaras::Abre({datos, cuantos}, "input");
  if (!lector) return 0;
  const std::vector<ObjetoProfundidad> objetos = lector->LeeObjetos();
  for (CamaraFondo& camara : lector->LeeCamaras()) {
    // Comes first, since the view and the pieces of this camera are used below.
    lector->Carga(camara, objetos.size(), true);
    ContornoVista contorno;
    // One outline takes the projections of all the objects.
    for (const ObjetoProfundidad& o : objetos) o.plano.Proyecta(contorno, o.posicion, 0, camara.vista);
    MascaraCompuesta mascara;
    for (const GrupoPiezas& g : camara.grupos) mascara.AnadePiezas(camara.Piezas(g), g.rect);
    FilaDeMascara bytes;
    for (int y = 0; y < 64; ++y) mascara.FilaMascara(y, 0, 64, bytes, 0);
  }
  return 0;
}
