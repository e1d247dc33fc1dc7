// The entities that belong to a piece of ground: doors to their sector, ladders to their edges.
#pragma once

#include <vector>

class Bicho;
class ElementoNotacion;
class FlujoMemoria;
struct BordeSector;
struct Sector;

// Each of these is told of an entity that the world deletes.

// Keeps Sector::transfer.
class RegistroTransfers {
 public:
  bool Anade(Bicho& transfer);  // in the sector where it stands; false when that has one
  bool Quita(Bicho& transfer);
  void Serializa(FlujoMemoria& flujo);

 private:
  std::vector<Sector*> sectores;
};

// Keeps BordeSector::escala.
class RegistroEscalas {
 public:
  bool Anade(Bicho& escala, BordeSector& arriba, BordeSector& abajo);  // false when either has another
  bool Quita(Bicho& escala);
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Puesta {
    Bicho* escala;
    BordeSector *arriba, *abajo;
  };
  std::vector<Puesta> puestas;
};

// Any number in each sector: the places to which ladders lead.
class RegistroBichosSector {
 public:
  bool Anade(Sector& sector, Bicho& bicho);  // false when it is there already
  bool Quita(Sector& sector, Bicho& bicho);
  void Olvida(Bicho& bicho);
  std::vector<Bicho*> Lista(const Sector& sector) const;
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Entrada {
    Sector* sector;
    Bicho* bicho;
    bool operator==(const Entrada&) const = default;
  };
  std::vector<Entrada> entradas;
};

// Pairs of tokens: tells each of the two sides of a passage of the other. Pairs that lack one are passed
// over.
void LeeTransfersHermanos(const ElementoNotacion& lista);
