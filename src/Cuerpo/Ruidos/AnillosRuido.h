// The rings that show the player how far the noises of the visible kinds carry. They are only seen.
#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/EngineGrafico/ConjuntoOndas.h"

class GEObjetoOndaSonido;
struct EventoRuido;

class AnillosRuido {
 public:
  void Actualiza();  // once a tick, after the world's

 private:
  struct Anillo {
    ItemEscena item;
    GEObjetoOndaSonido* onda = nullptr;  // the item's
  };

  bool HayOndas();
  void Sigue(const EventoRuido& ruido, bool acabado);

  std::optional<ConjuntoOndas> ondas;  // read when the first ring needs them
  std::map<int32_t, Anillo> anillos;   // by their noise's id
};
