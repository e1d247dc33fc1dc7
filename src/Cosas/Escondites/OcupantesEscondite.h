// Who is hidden in a hiding place: out of sight, and out of the world's sets until he comes out.
#pragma once

#include <optional>
#include <vector>

#include "Mundo/Bicho/Bicho.h"

struct Golpe;

struct SalidaEscondite {
  PosicionMundo lugar;
  Angulo angulo = 0;
};

class OcupantesEscondite {
 public:
  bool Esconder(Bicho& quien, Bicho& escondite);            // false when he is hidden already
  bool Sacar(Bicho& quien, const SalidaEscondite& salida);  // false when he isn't here
  void RepartirImpacto(const Golpe& golpe);                 // shares a hit out equally among the living
  std::vector<Bicho*> GetLista() const;
  std::vector<Bicho*> Vivos() const;
  void Serializa(FlujoMemoria& flujo);

 private:
  struct Ocupante {
    Ref<Bicho> bicho;
    uint16_t categorias = 0;
  };
  std::vector<Ocupante> ocupantes;
};

// Over the edge of the hiding place's sector that lies towards the point; none where he can't stand there.
std::optional<SalidaEscondite> PuntoSalidaEscondite(const Bicho& escondite, const Bicho& quien, Punto2 hacia);
// A place beside the hiding place's body: in that direction, or as near to it as can be walked.
std::optional<SalidaEscondite> BuscaSalidaPorAngulo(const Bicho& escondite, Angulo angulo);
