// Plays the short sounds, on sixteen channels. A loop that finds none, or can't be heard, waits for its turn.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "Medios/Sonido/CategoriaSonido.h"
#include "Medios/Sonido/ContadorManejadores.h"
#include "Medios/Sonido/DispositivoSonido.h"

class AreaDibujo;
class GestorDatosSonido;

struct AjustesSonido {
  CategoriaSonido categoria = CategoriaSonido::Indefinido;
  bool bucle = false;
  float volumen = 1, pan = 0, frecuencia = 1;
};

// A handle that names no sound any more, or 0, may be given to any operation: nothing happens.
class GestorSonidosStatic {
 public:
  GestorSonidosStatic(DispositivoSonido& d, GestorDatosSonido& g) : dispositivo(d), datos(g) {}

  // Its handle; 0 for an unknown sound, and for one that is no loop when its category has no channel left.
  uint32_t Reproduce(uint32_t id, const AjustesSonido& ajustes, size_t posicionInicial = 0);
  void Para(uint32_t manejador);
  void SetVolumen(uint32_t manejador, float volumen);  // a loop that was too quiet begins again
  void SetPan(uint32_t manejador, float pan);
  void SetFrecuencia(uint32_t manejador, float factor);
  void Pausa(uint32_t manejador);
  void Reanuda(uint32_t manejador);

  bool Existe(uint32_t manejador) const;  // on a channel or waiting
  bool SuenaMuestra(uint32_t id) const;   // likewise, any sound of that id
  int Canal(uint32_t manejador) const;    // -1 without one
  size_t CanalesLibres(CategoriaSonido categoria) const;

  void Actualiza();  // once a frame

  // Everything falls silent and is put aside; then what was put aside last takes the place of what sounds.
  void GuardaEstado();
  void RestauraEstado();
  void ParaTodo() { ahora = {}; }
  void ParaYDescartaTodo();  // also what was put aside

  void PintaTraza(const AreaDibujo& area, int x, int y);  // for developers

 private:
  static constexpr size_t kCanales = 16;

  struct PeticionSonido : AjustesSonido {
    std::shared_ptr<const MuestraSonido> muestra;
    uint32_t manejador = 0;
    bool pausado = false;
  };
  struct CanalEstatico : PeticionSonido {
    std::unique_ptr<BufferSonido> buffer;  // null while it is free
  };
  struct Estado {
    std::array<CanalEstatico, kCanales> canales;
    std::vector<PeticionSonido> enEspera;  // oldest first
  };

  std::span<CanalEstatico> Canales(CategoriaSonido categoria);
  CanalEstatico* CanalLibre(CategoriaSonido categoria);
  CanalEstatico* EligeCanal(CategoriaSonido categoria);
  CanalEstatico* BuscaCanal(uint32_t manejador);
  PeticionSonido* Busca(uint32_t manejador);
  void Ocupa(CanalEstatico& canal, PeticionSonido peticion, size_t posicion = 0);
  void Libera(CanalEstatico& canal);
  void SacaDeEspera(PeticionSonido& peticion, CanalEstatico& canal);

  DispositivoSonido& dispositivo;
  GestorDatosSonido& datos;
  Estado ahora;
  std::vector<Estado> pilaEstados;
  ContadorManejadores manejadores;
};

extern GestorSonidosStatic* gestorSonidosStatic;
