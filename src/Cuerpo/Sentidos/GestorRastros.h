// The scent that creatures leave behind, until it fades.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/ListaCircular.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;

struct Rastro : Referible {
  static constexpr int32_t kEterno = -1;

  Nombre32 nombre;
  int32_t vida = 0;  // in ticks
  Punto2 velocidad;  // the velocity of whoever left it
  PosicionMundo lugar;
  Ref<Bicho> bicho;
};

class GestorRastros {
 public:
  // It can be smelled from the next tick on.
  void DejaRastro(Bicho& bicho, const PosicionMundo& donde, Punto2 velocidad, int32_t vida);
  // Leaves a trail where the creature is; false without a motor.
  bool DejaRastroDeBicho(Bicho& bicho, int32_t vida);

  std::span<const std::unique_ptr<Rastro>> Activos() const { return activos; }
  const Rastro* BuscaRastro(std::string_view nombre) const;  // among those, in any letter case

  void Actualiza();  // once a tick
  void Serializa(FlujoMemoria& flujo);

 private:
  std::vector<std::unique_ptr<Rastro>> activos, pendientes;
};
