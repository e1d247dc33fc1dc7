#include "Cuerpo/Animadores/Aspectos.h"

#include <array>

#include "Base/utils/Tipos.h"

namespace {

constexpr auto kNombresAspectos = std::to_array<std::string_view>({
    "Default",       "Quemado",      "Colgando",      "Nieve",      "Buzo",         "Seductor",
    "Oficinista",    "China",        "Preso",         "Marinero",   "NieveAli",     "Oficinistaale",
    "Metrallero",    "Fusilero",     "Francotirador", "Cabo",       "Oficial",      "Mecanico",
    "Sanitario",     "Almirante",    "OficialSS",     "ss",         "Coronel",      "Granadero",
    "MetralleroJ",   "FusileroJ",    "japofranco",    "CaboJ",      "OficialJ",     "Japoraso",
    "japoinfante",   "japomarinero", "japomecanico",  "japopiloto", "japovigia",    "canionero",
    "japocarcelero", "ignifugo",     "japocurrito",   "japocasco",  "MetralleroN",  "CaboHielo",
    "OficialN",      "FrancotHielo", "FusiHielo",     "Posado",     "ParedRota_LN", "ParedRota_LB",
    "ParedRota_PU",  "ParedRota_PD", "ParedRota_BM",
});
static_assert(kNombresAspectos.size() == kNumAspectos);

}  // namespace

int32_t IdAspecto(std::string_view nombre) {
  for (size_t i = 0; i < kNombresAspectos.size(); ++i)
    if (IgualSinCaja(kNombresAspectos[i], nombre)) return static_cast<int32_t>(i);
  return kSinAspecto;
}

std::string_view NombreAspecto(int32_t id) {
  return id >= 0 && id < kNumAspectos ? kNombresAspectos[static_cast<size_t>(id)] : "Aspecto Indefinido";
}
