// Reduces a pad to the few buttons and the stick with which an interface without mouse and keyboard is
// driven.
#pragma once

#include <optional>

#include "Base/Plataforma/Mando.h"
#include "Medios/Input/TraductorMando.h"

class TraductorMandoConsola final : public TraductorMando {
 public:
  // Pads don't tell which of their buttons is which. The setting TipoMando says which of four known layouts
  // fits the one in use; without it the pad stays mute.
  TraductorMandoConsola();
  explicit TraductorMandoConsola(int t) : tipo(t) {}

  void Actualiza() override;
  const EstadoMando* Estado() const override { return hayMando ? &*estado : nullptr; }

  static EstadoMando Reduce(const plataforma::Mando& mando, int tipo);

 private:
  int tipo;
  bool hayMando = false;
  std::optional<EstadoMando> estado;
};
