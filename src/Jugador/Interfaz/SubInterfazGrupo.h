// The panel of several characters who are selected together.
#pragma once

#include "Jugador/Herramientas/HerramientaAccionGrupo.h"
#include "Jugador/Interfaz/SubInterfaz.h"

// Those of a list who can still be selected; a list in a saved game.
std::vector<Bicho*> Seleccionables(const std::vector<Ref<Bicho>>& bichos);
void SerializaLista(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos);

class SubInterfazGrupo final : public SubInterfaz {
 public:
  void PonMiembros(Miembros nuevos);  // those before them put away what they hold
  std::vector<Bicho*> GetMiembros() const override { return Seleccionables(miembros); }

  void Serializa(FlujoMemoria& flujo) override;

  Cursor GetCursor(const InfoPuntero& info) const override;
  void RatonEnMundo(const EventoEnVisor& e) override;

  std::span<const ObjetoInventarioTipo> Tipos() const override { return TiposObjetoGrupo(); }
  void RecibeOrden(const Orden& orden) override;

 private:
  const HerramientaAccionGrupo& Actual() const;
  VerboOrden PosturaComun() const;

  std::vector<Ref<Bicho>> miembros;
};
