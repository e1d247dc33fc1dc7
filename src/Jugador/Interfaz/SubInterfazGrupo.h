// The panel of several characters who are selected together.
#pragma once

#include "Jugador/Herramientas/HerramientaAccionGrupo.h"
#include "Jugador/Interfaz/SubInterfaz.h"

// The characters of a list who can still be selected.
std::vector<Bicho*> Seleccionables(const std::vector<Ref<Bicho>>& bichos);
void SerializaLista(FlujoMemoria& flujo, std::vector<Ref<Bicho>>& bichos);

class SubInterfazGrupo final : public SubInterfaz {
 public:
  void PonMiembros(Miembros nuevos);  // the group's members until now put away what they hold
  std::vector<Bicho*> GetMiembros() const override { return Seleccionables(miembros); }

  void Serializa(FlujoMemoria& flujo) override;

  bool EsObjetivo(Bicho& cosa) const override;
  Cursor GetCursor(const InfoPuntero& info) const override;
  void RatonEnMundo(const EventoEnVisor& e) override;

  std::span<const ObjetoInventarioTipo> Tipos() const override { return TiposObjetoGrupo(); }
  void RecibeOrden(const Orden& orden) override;

 private:
  const HerramientaAccionGrupo& Actual() const;
  VerboOrden PosturaComun() const;

  std::vector<Ref<Bicho>> miembros;
};
