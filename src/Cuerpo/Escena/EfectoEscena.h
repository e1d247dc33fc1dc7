// Smoke or flames that stand in a scenario. They are only seen, and their owner makes them again after a
// load.
#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "Cuerpo/Animadores/ItemEscena.h"
#include "Medios/EngineGrafico/Efectos/EfectosConGraficos.h"

struct Sector;

class EfectoEscena {
 public:
  // The room that it takes up, for who is in front of whom.
  EfectoEscena(int32_t escenario, const Vector3& posicion, float radio, float altura, int capa = kCapaComun);

  // Starts it.
  template <class T, class... Args>
  T& Anade(Args&&... args) {
    const auto efecto = std::make_shared<T>(std::forward<Args>(args)...);
    Anade(efecto);
    return *efecto;
  }

  void Actualiza();  // once a tick
  void Para();       // its particles live on
  void Coloca(const Vector3& posicion) { item->Coloca(posicion); }

 private:
  void Anade(const std::shared_ptr<GEEfecto>& efecto);

  ItemEscena item;
  std::vector<std::shared_ptr<GEEfecto>> efectos;
};

// A picture of the effects' library. Null where nothing is drawn, and (reported) when the library lacks it.
const Grafico* GraficoEfecto(std::string_view nombre);

// Makes a fraction of a particle a tick into whole ones.
struct RitmoParticulas {
  int Siguiente();
  float ritmo = 0, acumulado = ritmo;
};

// For a thing that stays while the player looks at it: whether it may go. In a network game, where machines
// show different things, it goes when its time is up.
bool PuedeDesaparecer(const GEItemDibujo& item, bool sinTiempo);

// The sequence of SOMBRAS.AN2 for what flies over that ground: a shadow with a colour has a sequence of its
// own.
std::string_view SecuenciaSombra(const Sector& sector);

// The ring where somebody falls into the water.
void CreaSalpicadura(int32_t escenario, const Vector3& punto, std::string_view serie = "JumpSplash");
