// The styles of walking that a person can be given, why he has one, and those that come with carrying
// something.
#pragma once

#include <array>
#include <string_view>

#include "Base/utils/Tipos.h"
#include "Mundo/Bicho/PeticionesAnimacion.h"

// Whoever has no animation for a turn walks through it.
struct ParGiros {
  AnimGiro medio{}, grande{};
};

// Each reason has a style of its own, or none. The strongest that has one wins: the last one here.
enum class MotivoAndar : int32_t { Guion, CosaEnLaMano };
inline constexpr size_t kMotivosAndar = 2;

struct VariacionAndar {
  std::string_view nombre;
  AnimAvance andar, correr;
  AnimQuieto quieto;
  ParGiros alArrancar, parado;
  float ritmo = 1;  // his speed is that of his orders, times this
};

inline constexpr std::array<VariacionAndar, 7> TablaVariacionAndar = [] {
  using enum AnimAvance;
  using Q = AnimQuieto;
  using G = AnimGiro;
  constexpr ParGiros andando{G::Andar90, G::Andar180};
  // clang-format off
  return std::to_array<VariacionAndar>({
      {"VARIACION_ANDAR_NORMAL", Andar, Correr, Q::DePie, andando, {G::Quieto90, G::Quieto180}},
      {"VARIACION_ANDAR_LINTERNA", AndarConLinterna, CorrerConLinterna, Q::ConLinterna, andando, {}},
      {"VARIACION_ANDAR_DETECTOR", AndarConDetector, CorrerConDetector, Q::ConDetector,
       {G::Detector90, G::Detector180}, {}},
      {"VARIACION_ANDAR_AMENAZANTE", AndarAmenazante, CorrerAmenazante, Q::Amenazante,
       {G::Amenazante90, G::Amenazante180}, {}},
      {"VARIACION_ANDAR_CON_CAJA_PUERTO", LlevarCaja2, Correr, Q::LlevarCaja2, {}, {}},
      {"VARIACION_ANDAR_MARCIAL", AndarMarcial, Correr, Q::DePie, {G::Marcial90, G::Marcial180}, {}},
      {"VARIACION_ANDAR_PRESO", AndarPreso, Correr, Q::Preso, andando, {}},
  });
  // clang-format on
}();

// The normal walk for a name that is unknown.
constexpr int32_t IndiceVariacionAndar(std::string_view nombre) {
  for (size_t i = 0; i < TablaVariacionAndar.size(); ++i)
    if (IgualSinCaja(TablaVariacionAndar[i].nombre, nombre)) return static_cast<int32_t>(i);
  return 0;
}

struct AndarConCarga {
  AnimAvance avance;
  AnimQuieto quieto;
  ParGiros giros;
};

inline constexpr std::array<AndarConCarga, 6> TablaCarga = [] {
  using A = AnimAvance;
  using Q = AnimQuieto;
  using enum AnimGiro;
  return std::to_array<AndarConCarga>({
      {A::LlevarMuerto, Q::LlevarMuerto, {LlevarMuerto90, LlevarMuerto180}},
      {A::ArrastrarMuerto, Q::ArrastrarMuerto, {ArrastrarMuerto90, ArrastrarMuerto180}},
      {A::LlevarCaja, Q::LlevarCaja, {Caja90, Caja180}},
      {A::LlevarMuerto, Q::LlevarMuerto, {Andar90, Andar180}},
      {A::LlevarBidon, Q::LlevarBidon, {Bidon90, Bidon180}},
      {A::BucearConMuerto, Q::BuceandoConMuerto, {BucearConMuerto90, BucearConMuerto180}},
  });
}();
