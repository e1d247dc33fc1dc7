// The actions that only move the character: walking, running, crawling, swimming, crouching and standing up.
#pragma once

#include <optional>

#include "Gente/Acciones/AccionFases.h"
#include "Gente/Criaturas/GestorMovimiento.h"
#include "Mundo/Bicho/EstadoLogico.h"

// A window tells pursuers who went through it.
void AvisaVentanaCruzada(const Orden& orden, Bicho& quien, EstadoMovimiento como);

// The point, or the place beside it where the character can stand.
std::optional<PosicionMundo> PisableJuntoA(const ComporUsuario& compor, const PosicionMundo& punto,
                                           bool deprisa);
// Sends the character to a point, or as near to it as he gets. False: he stays where he is.
bool VeHacia(ComporUsuario& compor, const PosicionMundo& punto, bool deprisa);

// Steers whoever walks, carries something or hangs from a cable, if the order is to do that. It comes every
// tick that the player holds the stick; after the last one the motor brakes by itself.
bool SigueLaPalanca(ComporUsuario& compor, const Orden& orden);

// Goes to the order's point, or as near to it as one can stand; with the modifier it runs. Out of a vehicle's
// way he steps aside, and then goes on.
class AccionAndar : public AccionFases {
 public:
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  bool RecibeMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;

 protected:
  using AccionFases::AccionFases;
  void Empieza() override;
};

// Walks, but also turns to a point, and is steered with the pad.
class AUGoTo final : public AccionAndar {
 public:
  AUGoTo();
  void Actualizar() override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;
  bool EnSuSitio() const override { return false; }

 private:
  void Empieza() override;
};

class AUNadar final : public AccionAndar {
 public:
  AUNadar();

 private:
  void Empieza() override;
};

// The dog runs back to its master, when told to or whistled for.
class AUVolverDueno final : public AccionFases {
 public:
  AUVolverDueno();
  void IniciaPorMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Actualizar() override;
  void ActualizaEstadoDueno(EstadoPersonaje& estado) const override;

 private:
  void Empieza() override;
  bool EstaCerca(const Bicho& amo) const;
};

// An order waits for the change to end, unless it is a hasty one.
class AUCambiarPostura final : public AccionFases {
 public:
  AUCambiarPostura();
  void Serializa(FlujoMemoria& flujo) override;
  void Actualizar() override;
  bool ProcesarOrden(const Orden& orden) override;
  void Terminar(MotivoFin motivo) override;
  bool EsInterrumpible() const override { return true; }
  bool CedeAMovimiento() const override { return true; }

 private:
  void Empieza() override;
  void Cambia(VerboOrden verbo, Postura desde);

  Postura pedida = Postura::Normal;
};
