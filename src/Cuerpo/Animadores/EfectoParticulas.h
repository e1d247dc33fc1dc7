// Splashes, sparks, bubbles or smoke of one thing in a scenario: a few emitters that start and stop by a
// clock.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "Cuerpo/Animadores/ItemEscena.h"

class GEEfecto;

enum class TipoEmisor : int32_t {
  ChapoteoNormal,  // these two are over in a moment
  ChapoteoSuave,
  Estela,
  EstelaEmbarcacion,
  Ducha,
  Chispa,
  ChispaPequena,
  LlamaSoplete,
  BurbujasSuperficie,
  BurbujasBajoAgua,
  BurbujasArpon,
  Humillo,
  HumoTren,
  EstelaEmbarcacionGorda,
};
TipoEmisor TipoEmisorPorNombre(std::string_view nombre);  // in any letter case; a wake when unknown

// Only to be seen: nothing in the game depends on it, and it isn't saved.
class EfectoParticulas {
 public:
  struct Emisor {
    TipoEmisor tipo;
    Vector3 posicion = {}, velocidad = {};
    int32_t inicio = 0, fin = -1;  // on the clock; -1 for no end
    bool quitarAlTerminar = false;
  };

  // Without a radius above 0 it takes up no room.
  EfectoParticulas(int32_t escenario, size_t emisores, float radio, float altura, bool alFondo = false);
  ~EfectoParticulas();

  void Coloca(const Vector3& donde, Angulo a);  // for who is in front of whom; emitters have their own places
  void CambiaEscenario(int32_t escenario) { item.PonEscenario(escenario); }
  GEItemDibujo& GetItem() const { return *item; }

  void PonEmisor(size_t i, const Emisor& emisor);
  Emisor* GetEmisor(size_t i);  // null for a place that is free, or isn't there
  void PonPosicionEmisor(size_t i, const Vector3& donde);
  void QuitaEmisor(size_t i);
  void EnciendeEmisor(size_t i);
  void ApagaEmisor(size_t i);  // the emitter stops; its particles live on
  void EnciendeEmisores();
  void ApagaEmisores();

  // Once a tick. Its clock counts them, unless it is told the time: the frame of an animation.
  void Actualiza(std::optional<int32_t> hora = {});
  bool HaTerminado() const { return terminado; }

 private:
  struct Ranura {
    std::optional<Emisor> emisor;
    std::shared_ptr<GEEfecto> efecto;  // the effect in the scene, while it runs
    bool pausado = false, acabado = false;
  };

  void ActualizaContinuo(size_t i);
  void ActualizaChapoteo(size_t i);
  void CreaEfectoEmisor(size_t i);
  void LiberaEfectoEmisor(size_t i);
  void ActualizaEfectoEmisor(size_t i);

  ItemEscena item;
  std::vector<Ranura> ranuras;
  int32_t reloj = 0;
  bool terminado = true;
};
