// A creature's way somewhere: asked for once, then fed to its motor tick by tick while the owner looks on.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>

#include "Mundo/Caminos/FlagsCamino.h"
#include "Mundo/Caminos/Movilidad.h"
#include "Mundo/Suelo/PosicionMundo.h"

class Bicho;
class FlujoMemoria;
struct CaminoPathTool;

enum class EstadoCamino : int32_t {
  Parado,
  Siguiendo,
  Llegado,
  Fallo,       // there is no way, or the creature couldn't follow it
  Invalidado,  // something ahead has changed: ask again
};

struct PeticionCamino {
  Movilidad movilidad = Movilidad::Aliado;
  uint32_t flags = 0;  // FlagCamino
  float velocidad = 0;
  bool corre = false;
  float holgura = 0;        // kept from walls, beyond the creature's own width
  bool opcionMotor = true;  // MotorPeaton::kSinFrenada, for every move
};
void Serializa(FlujoMemoria& flujo, PeticionCamino& peticion);

// Requests are refused until it has a creature with a motor. Changes of the world find every tool by
// themselves.
class PathTool {
 public:
  PathTool();
  ~PathTool();

  void AsignaBicho(Bicho& bicho);
  bool QuitaBicho();  // false when it had none
  Bicho* GetBicho() const;

  // --- Requests. True: on its way, or there already. ---

  // A destination outside its sector or inside an obstacle is refused, and the walk under way goes on.
  bool BuscaCamino(const PosicionMundo& destino, const PeticionCamino& peticion);
  // Goes only straight there. Unless paraSiFalla, the walk under way goes on when that isn't possible.
  bool BuscaCaminoSimple(const PosicionMundo& destino, const PeticionCamino& peticion, bool paraSiFalla,
                         bool giraAntes);

  // --- Questions, which leave the walk under way alone ---
  // Whether the way straight there is free.
  bool ExisteRuta(const PosicionMundo& destino, Movilidad movilidad, uint32_t flags);
  // Which of the two to go to, 0 or 1; none when neither can be reached.
  std::optional<int> BuscaCaminoAlternativo(const PosicionMundo& a, const PosicionMundo& b,
                                            Movilidad movilidad, uint32_t flags);
  // The candidate with the shortest path; of equals the first.
  struct Candidato {
    size_t indice;
    float longitud;
    float anguloInicial;  // in degrees, between the creature's heading and the path's first leg
  };
  std::optional<Candidato> MejorCandidato(std::span<const PosicionMundo> candidatos,
                                          const PeticionCamino& peticion);

  // For a destination that can't be reached: the place in its scenario, within reach, that is nearest to it.
  std::optional<PosicionMundo> LoMasCerca(const PosicionMundo& destino, Movilidad movilidad,
                                          uint32_t flags) const;

  // Moves the creature out of the obstacle that it stands in, if any. False when there is no room around it.
  bool SacaDeObstaculo(Movilidad movilidad);

  // --- The walk ---
  void Actualiza();  // once a tick; further calls in the same tick do nothing
  void Detiene();    // the motor stops at once
  void Suspende();   // the motor comes to rest, which counts as arriving
  void Abandona();   // the motor ends the jump or climb that it is at, and then stops

  EstadoCamino GetEstado() const;
  bool EnPasoEspecial() const;              // on a ladder, over a fence, up or down a ledge
  const PosicionMundo& GetDestino() const;  // of the path; without a sector when there is none
  float LongitudCamino() const;             // from its start; -1 unless it is being followed

  void Serializa(FlujoMemoria& flujo);  // with its creature

 private:
  struct Partes;
  enum class Comienzo { Rechazado, YaEsta, Adelante };
  // Fits the request to the creature.
  Comienzo Comienza(const PosicionMundo& destino, PeticionCamino& peticion);

  std::unique_ptr<Partes> partes;
};

// For developers: whoever is on his way somewhere, in no particular order.
void CadaCaminoEnMarcha(const std::function<void(const Bicho&, const CaminoPathTool&)>& f);
