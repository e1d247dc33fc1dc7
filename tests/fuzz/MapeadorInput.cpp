/*
 * Builds a key map from one entry of the parsed input, then translates a key press and asks about
 * one order.
 */
#include "Medios/Input/MapeadorInput.h"

#include "Base/utils/GestorNotacion.h"
#include "Base/utils/SistemaFicheros.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* datos, size_t cuantos) {
  static SistemaFicheros ficheros;  // without a folder: no macro is found
  sistemaFicheros = &ficheros;
  const auto arbol = GestorNotacion().LeeBytes({datos, cuantos});
  // An input that doesn't parse and one without this entry both end here.
  const ElementoNotacion* mapeado = arbol ? arbol->Raiz().GetHijo("MAPEADO_JVKEYS") : nullptr;
  if (!mapeado) return 0;
  MapeadorInput mapa(*mapeado);
  mapa.Traduce({.tipo = TipoInput::TeclaPulsada, .codigo = 'A'});
  mapa.OrdenActiva(OrdenJuego::ZOOM_IN);
  return 0;
}
