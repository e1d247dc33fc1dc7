#include "Base/utils/LineaTraza.h"

LineaTraza* lineaTraza = nullptr;

namespace {
constexpr size_t kLargoMaximo = 255;
constexpr int kFramesVisible = 75;
}  // namespace

void LineaTraza::Pon(std::string_view nuevo) {
  texto = nuevo.substr(0, kLargoMaximo);
  frames = kFramesVisible;
}
