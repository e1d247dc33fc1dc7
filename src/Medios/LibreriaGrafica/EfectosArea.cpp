// What a drawing area does with its own pixels: silhouettes through a mask, fades, and copies into pictures.
#include <algorithm>

#include "Base/utils/Matematica.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/LibreriaGrafica/Estirado.h"
#include "Medios/LibreriaGrafica/GraficoPixels.h"
#include "Medios/LibreriaGrafica/MezclaPixeles.h"
#include "Medios/LibreriaGrafica/Superficie.h"

namespace {

struct UnColor {
  __m128i color;
  template <int n>
  __m128i Toma(int) const {
    return color;
  }
};

// Turns a mask around: what it doesn't show is what gets drawn. u and paso in 16.16.
struct Tapado {
  const uint8_t* bytes;
  uint32_t u, paso;
  template <int n>
  __m128i Toma(int i) const {
    return Reune<n>([&](int k) {
      return bytes[(u + static_cast<uint32_t>(i + k) * paso) >> 16] == kVisible ? kOculto : kVisible;
    });
  }
};

using Relleno = void (*)(uint16_t* destino, int n, const UnColor& color, const Tapado& tapado);

template <class Op>
void Rellena(uint16_t* destino, int n, const UnColor& color, const Tapado& tapado) {
  MezclaPixeles(destino, n, color, tapado, Op(), Nada());
}

// By ModoMezcla.
constexpr Relleno kRellenos[] = {nullptr,
                                 Rellena<op565::Copia>,
                                 Rellena<op565::Resta>,
                                 Rellena<op565::Mitad>,
                                 Rellena<op565::Mitad>,
                                 Rellena<op565::Suma>};

}  // namespace

void AreaDibujo::PintaColorMascaraF(float x, float y, float escala, int ancho, int alto, uint16_t color,
                                    MascaraGrafica* mascara, unsigned modo) const {
  modo &= 15;
  const Relleno rellena = modo < std::size(kRellenos) ? kRellenos[modo] : nullptr;
  if (!rellena || !mascara || !mascara->TienePiezas()) return;
  // At one to one a position between two pixels means the left one of them.
  const Estirado e(escala == 1 ? std::floor(x) : x, escala == 1 ? std::floor(y) : y, escala, ancho, alto);
  const Visible visible = Recorta(e.sitio);
  const int tramo = escala == 1 ? visible.r.ancho : e.Tramo(visible.r.ancho);
  if (!visible || !mascara->Cabe(tramo, 0)) return;

  const UnColor fuente{_mm_set1_epi16(static_cast<short>(color))};
  FilaDeMascara bytes{};
  const int64_t u = e.h.Desde(visible.saltaX);
  int64_t v = e.v.Desde(visible.saltaY);
  for (int i = 0; i < visible.r.alto; ++i, v += e.v.paso) {
    if (mascara->FilaMascara(static_cast<int>(v >> 16), static_cast<int>(u >> 16), tramo, bytes, 0)) continue;
    rellena(superficie->Fila(visible.r.y + i) + visible.r.x, visible.r.ancho, fuente,
            {bytes.data(), static_cast<uint32_t>(u & 0xFFFF), static_cast<uint32_t>(e.h.paso)});
  }
}

void AreaDibujo::FundeColor(float parte, uint16_t color) const {
  const op565::Nivel nivel{mates::AEntero(std::clamp(parte, 0.0f, 1.0f) * 32)};
  for (int y = 0; y < Alto(); ++y)
    MezclaColor(superficie->Fila(sitio.y + y) + sitio.x, color, Ancho(), nivel);
}

void AreaDibujo::CapturaArea(GraficoPixels& g) const {
  if (g.Ancho() != Ancho() || g.Alto() != Alto() || g.Bits() != 16) g.Crea(Ancho(), Alto(), 16);
  g.puntoX = g.puntoY = 0;
  CapturaGrafico(g, 0, 0);
}

void AreaDibujo::CapturaGrafico(GraficoPixels& g, int x, int y) const {
  const Visible visible = Recorta({x, y, g.Ancho(), g.Alto()});
  if (!visible || g.Bits() != 16) return;
  for (int i = 0; i < visible.r.alto; ++i)
    std::copy_n(superficie->Fila(visible.r.y + i) + visible.r.x, visible.r.ancho,
                g.Fila<uint16_t>(visible.saltaY + i) + visible.saltaX);
}
