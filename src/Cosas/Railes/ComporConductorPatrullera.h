// The pilot of a patrol boat: rests or patrols, searches where he is told to, and fires at what he sees.
#pragma once

#include "Cosas/Railes/PatrullajeRail.h"
#include "Mundo/Bicho/Comportamiento.h"

// Until his patrol has been started he goes back to his berth after each search and each fight.
class ComporConductorPatrullera final : public Comportamiento {
 public:
  enum class Estado : int32_t { Reposando, Patrullando, AAlerta, Oteando, Volviendo, Atacando };
  Estado GetEstado() const { return estado; }

  bool LeerDefinicion(const ElementoNotacion& definicion) override;
  void IniciarEnMundo() override;
  void Actualizar() override;
  void ProcesarMensaje(CodigoMensaje codigo, ParametroMensaje parametro) override;
  void Serializa(FlujoMemoria& flujo) override;

 private:
  void EligeBlanco();
  void Paso();
  void Entra(Estado nuevo);
  std::optional<Estado> Pedido() const;  // the most urgent of what he has been asked for
  Estado Pendiente() const;              // what he was at before he looked about or fought
  bool Navega(const PosicionMundo& destino);
  void Ataca();

  Estado estado = Estado::Reposando;
  PatrullajeRail patrullaje;
  bool pidePatrulla = false, pideAlerta = false, patrullaEmpezada = false, enAlerta = false;
  EventoMision eventoInicio{};
  int32_t recarga = 0, ticksOteando = 0;
  float velocidad = 0;  // his speed while he isn't on his patrol
  Ref<Bicho> blanco;
  PosicionMundo amarre, alerta;
};
