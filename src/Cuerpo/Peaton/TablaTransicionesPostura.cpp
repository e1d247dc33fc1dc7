#include "Cuerpo/Peaton/TablaTransicionesPostura.h"

#include <array>

namespace {

enum Indice : int32_t {
  kDePie,
  kNadando,
  kBuceando,
  kArrodillado,
  kTumbado,
  kVentanaAbajo,
  kLateral,
  kAgachado,
  kEncorvado,
  kParapetadoAbajo,
  kParapetadoAlto,
  kLlevando,
  kDentro,
  kSentado,
  kVigilando,
  kSinIndice = 16,
};

constexpr Indice IndicePostura(EstadoFisico postura) {
  switch (postura) {
    using enum EstadoFisico;
    case Andando: return kDePie;
    case Nadando: return kNadando;
    case Buceando: return kBuceando;
    case Arrodillado: return kArrodillado;
    case Tumbado: return kTumbado;
    case VentanaAbajo: return kVentanaAbajo;
    case VentanaLateral:
    case ParapetadoLateral: return kLateral;
    case Agachado: return kAgachado;
    case Encorvado: return kEncorvado;
    case ParapetadoAbajo: return kParapetadoAbajo;
    case ParapetadoAlto: return kParapetadoAlto;
    case LlevandoAlgo: return kLlevando;
    case EnHabitaculo:
    case EntrandoHabitaculo:
    case SaliendoHabitaculo: return kDentro;
    case EnExteriorHabitaculo: return kSentado;
    case VigilandoVentana: return kVigilando;
    default: return kSinIndice;
  }
}

constexpr std::array<FilaPostura, kSinIndice + 1> kFilas = std::to_array<FilaPostura>({
    {50, 50, false, false, false, 12, 0, 0},   // upright
    {10, 10, true, false, false, 17, -5, 0},   // swimming
    {10, 10, false, false, false, 12, 0, 10},  // diving
    {25, 25, false, false, false, 12, 0, 12},  // kneeling
    {10, 10, true, true, false, 18, -6, 12},   // lying
    {25, 25, false, false, true, 12, 0, 12},   // under a window
    {50, 50, false, false, true, 12, 0, 12},   // beside a window or a corner
    {10, 10, true, true, false, 18, -6, 0},    // crawling
    {40, 40, false, false, false, 12, 0, 0},   // stooping
    {25, 25, false, false, false, 12, 0, 12},  // behind low cover
    {40, 40, false, false, false, 12, 0, 12},  // behind high cover
    {50, 50, false, false, false, 12, 0, 0},   // carrying
    {0, 0, false, false, false, 12, 0, 17},    // inside a vehicle
    {50, 50, false, false, false, 12, 0, 16},  // seated on one
    {50, 50, false, false, true, 12, 0, 12},   // watching from a window
    {50, 50, false, false, true, 12, 0, 12},   // only by its index
    {},
});

struct Cambio {
  Indice de, a;
  IdAnimacion animacion;
};

constexpr Cambio kCambios[] = {
    {kDePie, kArrodillado, ANIM_DE_PIE_A_ARROD},
    {kDePie, kTumbado, ANIM_DE_PIE_A_EN_TIERRA},
    {kDePie, kVentanaAbajo, ANIM_DE_PIE_A_VA},
    {kDePie, kLateral, ANIM_DE_PIE_A_VL},
    {kDePie, kAgachado, ANIM_DE_PIE_A_EN_TIERRA},
    {kDePie, kEncorvado, ANIM_DE_PIE_A_MA},
    {kDePie, kParapetadoAbajo, ANIM_DE_PIE_A_PA},
    {kDePie, kParapetadoAlto, ANIM_DE_PIE_A_APO_ALT},
    {kNadando, kDePie, ANIM_NADAR_A_DE_PIE},
    {kArrodillado, kDePie, ANIM_ARROD_A_DE_PIE},
    {kArrodillado, kTumbado, ANIM_ARROD_A_EN_TIERRA},
    {kArrodillado, kAgachado, ANIM_ARROD_A_EN_TIERRA},
    {kArrodillado, kEncorvado, ANIM_ARROD_A_MA},
    {kArrodillado, kParapetadoAlto, ANIM_ARROD_A_APO_ALT},
    {kTumbado, kDePie, ANIM_EN_TIERRA_A_DE_PIE},
    {kTumbado, kArrodillado, ANIM_EN_TIERRA_A_ARROD},
    {kTumbado, kVentanaAbajo, ANIM_EN_TIERRA_A_VA},
    {kTumbado, kEncorvado, ANIM_EN_TIERRA_A_MA},
    {kTumbado, kParapetadoAbajo, ANIM_EN_TIERRA_A_PA},
    {kTumbado, kParapetadoAlto, ANIM_EN_TIERRA_A_APO_ALT},
    {kVentanaAbajo, kDePie, ANIM_VA_A_DE_PIE},
    {kVentanaAbajo, kArrodillado, ANIM_VA_A_ARROD},
    {kVentanaAbajo, kTumbado, ANIM_VA_A_EN_TIERRA},
    {kVentanaAbajo, kLateral, ANIM_DE_PIE_A_VL},
    {kVentanaAbajo, kAgachado, ANIM_VA_A_EN_TIERRA},
    {kVentanaAbajo, kEncorvado, ANIM_VA_A_MA},
    {kVentanaAbajo, kParapetadoAlto, ANIM_VA_A_APO_ALT},
    {kLateral, kDePie, ANIM_VL_A_DE_PIE},
    {kLateral, kArrodillado, ANIM_DE_PIE_A_ARROD},
    {kLateral, kTumbado, ANIM_VL_A_EN_TIERRA},
    {kLateral, kVentanaAbajo, ANIM_DE_PIE_A_VA},
    {kLateral, kEncorvado, ANIM_VL_A_MA},
    {kLateral, kParapetadoAlto, ANIM_VL_A_APO_ALT},
    {kAgachado, kDePie, ANIM_EN_TIERRA_A_DE_PIE},
    {kAgachado, kArrodillado, ANIM_EN_TIERRA_A_ARROD},
    {kAgachado, kVentanaAbajo, ANIM_EN_TIERRA_A_VA},
    {kAgachado, kLateral, ANIM_DE_PIE_A_VL},
    {kAgachado, kEncorvado, ANIM_EN_TIERRA_A_MA},
    {kAgachado, kParapetadoAbajo, ANIM_EN_TIERRA_A_PA},
    {kAgachado, kParapetadoAlto, ANIM_EN_TIERRA_A_APO_ALT},
    {kEncorvado, kDePie, ANIM_MA_A_DE_PIE},
    {kEncorvado, kArrodillado, ANIM_MA_A_ARROD},
    {kEncorvado, kTumbado, ANIM_MA_A_EN_TIERRA},
    {kEncorvado, kVentanaAbajo, ANIM_MA_A_VA},
    {kEncorvado, kLateral, ANIM_MA_A_VL},
    {kParapetadoAbajo, kDePie, ANIM_PA_A_DE_PIE},
    {kParapetadoAbajo, kAgachado, ANIM_PA_A_EN_TIERRA},
    {kParapetadoAlto, kDePie, ANIM_APO_ALT_A_DE_PIE},
    {kParapetadoAlto, kArrodillado, ANIM_APO_ALT_A_ARROD},
    {kParapetadoAlto, kTumbado, ANIM_APO_ALT_A_EN_TIERRA},
    {kParapetadoAlto, kVentanaAbajo, ANIM_APO_ALT_A_VA},
    {kParapetadoAlto, kLateral, ANIM_APO_ALT_A_VL},
    {kParapetadoAlto, kAgachado, ANIM_APO_ALT_A_EN_TIERRA},
};

}  // namespace

namespace TablaTransicionesPostura {

IdAnimacion Transicion(EstadoFisico actual, EstadoFisico nueva) {
  const Indice de = IndicePostura(actual), a = IndicePostura(nueva);
  for (const Cambio& cambio : kCambios)
    if (cambio.de == de && cambio.a == a) return cambio.animacion;
  return kSinAnimacion;
}

const FilaPostura& FilaDePostura(EstadoFisico postura) { return FilaDeIndice(IndicePostura(postura)); }

const FilaPostura& FilaDeIndice(int32_t indice) {
  return kFilas[static_cast<size_t>(indice >= 0 && indice < kSinIndice ? indice : kSinIndice)];
}

}  // namespace TablaTransicionesPostura
