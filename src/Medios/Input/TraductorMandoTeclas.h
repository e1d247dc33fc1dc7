// Gives every button, hat direction and axis end of any pad a code of its own, for the key map.
#pragma once

#include <bitset>
#include <optional>

#include "Base/Plataforma/Mando.h"
#include "Medios/Input/TraductorMando.h"

// The reach of the pad's axes, as RANGOS_JOYSTICK in the key map gives it.
struct RangosMando {
  int minimo = 0, maximo = 65535;
};
RangosMando LeeRangosMando();

class TraductorMandoTeclas final : public TraductorMando {
 public:
  // Codes count from here: 32 buttons; up, down, right and left of 4 hats; low and high end of axes 0 to 3
  // and of two sliders. Axes 4 and 5 have the sliders' codes too.
  static constexpr int kPrimerCodigo = 0x10000;
  using Codigos = std::bitset<60>;

  explicit TraductorMandoTeclas(RangosMando r) : rangos(r) {}

  void Actualiza() override;
  bool CodigoPulsado(int codigo) const override;

  static Codigos Decodifica(const plataforma::Mando& mando, const RangosMando& rangos);

 private:
  RangosMando rangos;
  std::optional<Codigos> reposo;    // axis ends at which the pad's triggers rest: never pressed
  std::optional<Codigos> pulsados;  // none before the first frame, in which nothing counts as pressed
};
