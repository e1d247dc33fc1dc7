// The actions that fire a weapon.
#pragma once

#include "Gente/Acciones/AccionFases.h"
#include "Mundo/Bicho/DatosObjeto.h"
#include "Mundo/Bicho/EstadoPersonaje.h"

class MotorPeaton;

// A rifle's sight, held in a far window to shoot at what lies behind that.
class MiraEnVentana {
 public:
  bool ProcesarOrden(const Orden& orden,
                     // Carries out an order to put the sight in or to take it out; false for any other.
                     Bicho& tirador);
  void Saca(const Bicho& tirador);
  Bicho* GetVentana() const { return ventana; }
  void Serializa(FlujoMemoria& flujo);

 private:
  Ref<Bicho> ventana;
};

// Draws the weapon and stays current with it in hand, shot after shot, until it is told to put it away or to
// do something else; that waits for the holstering, unless it is a hasty order.
class AccionArma : public AccionFases {
 public:
  // The action that fires this weapon; Ninguna where there is none.
  static IdAccion DeArma(TipoArmaPersonaje arma);

  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  void Serializa(FlujoMemoria& flujo) override;

 protected:
  explicit AccionArma(TipoArmaPersonaje a)
      : AccionFases({.id = DeArma(a), .capacidades = EstadoPersonaje::kPelea, .persistente = true}),
        arma(a) {}

 private:
  void Empieza() override;
  void Deshace() override;
  void Encara();
  MotorPeaton* EnPoste() const;  // his legs, while they hold him on a pole
  bool SeEstaGirando() const;
  bool EsTiro() const;  // whether the order is to shoot
  void IntentaDisparo();
  void Enfunda();

  const TipoArmaPersonaje arma;
  MiraEnVentana mira;
};

template <TipoArmaPersonaje Arma>
struct AccionDeArma final : AccionArma {
  AccionDeArma() : AccionArma(Arma) {}
};

using AUDispararArma = AccionDeArma<TipoArmaPersonaje::Pistola>;
using AUDispararRifle = AccionDeArma<TipoArmaPersonaje::RifleMira>;
using AUDispararRifleCorto = AccionDeArma<TipoArmaPersonaje::RifleCorto>;
using AUDispararMetralleta = AccionDeArma<TipoArmaPersonaje::Metralleta>;
using AUDispararArpon = AccionDeArma<TipoArmaPersonaje::Arpon>;
using AUBazooka = AccionDeArma<TipoArmaPersonaje::Bazooka>;
using AUDispararTirachinas = AccionDeArma<TipoArmaPersonaje::Tirachinas>;
