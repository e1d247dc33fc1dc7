// Keeps up what the sectors know of obstacles: which stand in them, what these leave free of their edges, and
// into which pieces they cut them.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "Mundo/Suelo/FormaSimple.h"
#include "Mundo/Suelo/ObstaculoSector.h"

struct BordeSector;

// What it builds follows from where the obstacles are and from their order alone, so nothing of it is saved.
class CreadorTramosPared {
 public:
  // With all obstacles that there are. Builds the sectors anew in which one has come, moved or gone.
  void Actualiza(std::span<const ObstaculoSector> obstaculos);
  void Olvida(ObstaculoSector obstaculo);  // one that is about to be deleted
  void Libera();                           // all of them

 private:
  // An obstacle as it stood when its sectors were last built.
  struct Huella {
    struct Tapado {
      float desde, hasta;  // along the endless line
      TramoBorde::Extremo entrada, salida;
    };

    bool SigueIgual() const;
    void Toma();
    std::optional<Tapado> Tapa(Punto2 a, Punto2 b) const;
    std::optional<Tapado> Tapa(const BordeSector& borde) const;

    ObstaculoSector obstaculo;
    const FormaSimple* forma = nullptr;
    Colocacion donde = {};
    Sector* base = nullptr;
    float radio = 0;
    std::vector<Punto2> contorno = {};  // none: it is round
    std::vector<Sector*> sectores = {};
  };

  void Ensucia(const Huella& huella);
  void Despeja(const Huella& huella);  // gives back what an obstacle covered that no longer stands there
  void Reconstruye();
  static void CortaBorde(BordeSector& borde, std::span<const Huella* const> presentes);

  std::vector<Huella> huellas;
  std::vector<Sector*> sucios;
};
