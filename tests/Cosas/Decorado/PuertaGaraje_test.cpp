#include "Cosas/Decorado/ComporPuertaGaraje.h"

#include <gtest/gtest.h>

#include "Base/utils/GestorNotacion.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"

// The door's picture of 8 by 6 pixels, two rows up.
static std::string Visto(CapaPuertaGaraje& capa) {
  GraficoPixels hoja;
  hoja.Crea(8, 6, 8);
  std::fill_n(hoja.Fila<uint8_t>(0), 8 * 6, 1);
  const std::array<uint16_t, 2> colores{0, 0xFFFF};
  capa.Reconstruye(hoja, colores.data(), 2);
  std::string visto;
  for (int y = 0; y < 6; ++y, visto += ' ')
    for (int x = 0; x < 8; ++x) visto += capa.raster.EsTransparente(x, y) ? '.' : '#';
  return visto;
}

TEST(PuertaGaraje, ItsPictureSlidesUpBehindASlantingFrameOrNone) {
  CapaPuertaGaraje capa;
  capa.recorte = {2 << 16, 3 << 16};
  EXPECT_EQ(Visto(capa), "##...... #####... ######## ######## ........ ........ ");
  capa.Lee(GestorNotacion().LeeTexto("[ .BITMAP0 LEAF ]")->Raiz(), 0);
  EXPECT_EQ(Visto(capa), "######## ######## ######## ######## ........ ........ ");
}
