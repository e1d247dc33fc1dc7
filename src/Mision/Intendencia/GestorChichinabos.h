// Which of the pieces of the mission's album the squad has picked up.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

class ElementoNotacion;
class FlagsMision;
class FlujoMemoria;
struct Coleccionario;

// While the pieces in the world aren't those of the album, numbered from 0 without a gap, it is inactive:
// every question is answered with no, and marking does nothing.
class GestorChichinabos {
 public:
  // GESTOR_CHICHINABOS, which names the flag that is raised when all are collected.
  void Lee(const ElementoNotacion& seccion, const FlagsMision& flags);
  void Prepara(std::vector<int32_t> numeros, const Coleccionario& album);  // those of the world's pieces
  void Serializa(FlujoMemoria& flujo);

  void MarcaConseguido(int pieza, FlagsMision& flags);
  void MarcaTodos(FlagsMision& flags);

  bool Activo() const { return !piezas.empty(); }
  bool Conseguido(int pieza) const { return Existe(pieza) && piezas[static_cast<size_t>(pieza)]; }
  bool TodosConseguidos() const;

 private:
  bool Existe(int pieza) const { return pieza >= 0 && static_cast<size_t>(pieza) < piezas.size(); }

  int32_t flag = -1;
  std::vector<uint8_t> piezas;
};
