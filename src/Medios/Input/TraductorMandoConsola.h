// Reduces a pad to the few buttons and the stick with which an interface without mouse and keyboard is
// driven.
#pragma once

#include <optional>

#include "Base/Plataforma/Mando.h"
#include "Medios/Input/TraductorMando.h"

class TraductorMandoConsola final : public TraductorMando {
 public:
  // The system knows most pads. For another one, the setting TipoMando says which of four layouts fits it;
  // without that it stays mute.
  TraductorMandoConsola();
  explicit TraductorMandoConsola(int t) : tipo(t) {}

  void Actualiza() override;
  const EstadoMando* Estado() const override { return hayMando ? &*estado : nullptr; }

  static EstadoMando Reduce(const plataforma::Mando& mando, int tipo);

 private:
  int tipo;
  bool hayMando = false, avisado = false;
  std::optional<EstadoMando> estado;
};
