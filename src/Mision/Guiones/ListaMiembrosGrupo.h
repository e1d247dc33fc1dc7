// Who belongs to a script group, in the order in which they joined.
#pragma once

#include <span>
#include <vector>

#include "Mision/Guiones/ReferenciaMiembro.h"

class ElementoNotacion;
class GrupoScript;
struct CriterioSeleccion;

class ListaMiembrosGrupo {
 public:
  explicit ListaMiembrosGrupo(const GrupoScript& g) : grupo(g) {}

  void Lee(const ElementoNotacion* tokens);  // of full entities; unknown ones are passed over
  void Serializa(FlujoMemoria& flujo);

  void AnadeBicho(Bicho& bicho) { Anade(ReferenciaMiembro(bicho)); }
  void AnadeEnte(Ente& ente) { Anade(ReferenciaMiembro(ente)); }
  void Anade(const ReferenciaMiembro& miembro);  // nobody joins twice
  void Quita(const EntidadBase* quien);
  bool EsMiembro(const EntidadBase* quien) const { return Busca(quien); }
  std::span<const ReferenciaMiembro> Todos() const { return miembros; }

  // Only those who run scripts pass a filter. Without somebody who asks, nobody is nearest to him.
  std::vector<ReferenciaMiembro> Selecciona(const CriterioSeleccion& criterio,
                                            const Bicho* pregunta = nullptr) const;

  bool TodosFueraDeCombate() const { return CuentaEnCombate() == 0; }
  int32_t CuentaEnCombate() const;
  int32_t CuentaEnCombateNoAmordazados() const;
  bool TodosEnZona(int fila) const;  // all who are in play, in a region of the mission's rules
  ReferenciaMiembro MasCercano(const Vector3& punto) const;  // who isn't out of action; may designate nobody
  bool OcupaEnJuego(const EntidadBase* quien) const;         // a member in play who is free for a script

 private:
  const ReferenciaMiembro* Busca(const EntidadBase* quien) const;
  std::vector<ReferenciaMiembro> PorDistancia(const Vector3& punto) const;

  const GrupoScript& grupo;
  std::vector<ReferenciaMiembro> miembros;
};
