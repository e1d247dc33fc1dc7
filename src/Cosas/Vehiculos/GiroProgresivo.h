// An angle that gathers speed towards a target and brakes before it turns back: a turret, a gun's barrel.
#pragma once

#include <cstdint>

#include "Base/utils/Tipos.h"

class ElementoNotacion;
class FlujoMemoria;

class GiroProgresivo {
 public:
  // In degrees, and degrees a tick. A target within umbral counts as reached.
  void Configura(Angulo inicial, float velocidadMaxima, float aceleracion, float umbral);
  void LeeDeTorreta(const ElementoNotacion* torreta);  // these two from TORRETA, which may be missing
  void LeeDeCanon(const ElementoNotacion* torreta);
  void Serializa(FlujoMemoria& flujo);

  void PonAngulo(Angulo a) { angulo = a; }
  void PonObjetivo(Angulo objetivo, bool porLoCorto = true);
  // By hand: each lasts two ticks, so a held key keeps it turning.
  void GiraPositivo() { Arranca(Estado::AMano, true); }
  void GiraNegativo() { Arranca(Estado::AMano, false); }
  void Para() { estado = Estado::Quieto; }
  void Avanza();  // once a tick

  Angulo GetAngulo() const { return angulo; }
  bool Quieto() const { return estado == Estado::Quieto; }
  bool Positivo() const { return positivo; }  // the way it turns, or last turned

 private:
  enum class Estado : int32_t { Quieto, AlObjetivo, AMano };

  void Arranca(Estado nuevo, bool sentido);
  bool Cerca(Angulo a) const;

  Estado estado = Estado::Quieto;
  Angulo angulo = 0, objetivo = 0;
  Angulo velocidad = 0, velocidadMaxima = 0, aceleracion = 0;
  float umbral = 1;
  bool positivo = true, frenando = false, segundoTick = false;
};
