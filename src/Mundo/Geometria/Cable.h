// The wires of a mission along which characters go hand over hand: they may sag, and carry current.
#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "Base/utils/GeneradorAleatorio.h"
#include "Mundo/Bicho/Bicho.h"

class EfectoParticulas;
class LineaCuerda;

class Cable {
 public:
  static constexpr float kColgado = 50;  // how far under the cable the feet of a climber are
  enum Lado { kInicio, kFin };

  struct Nodo {
    PosicionMundo lugar;
    float altura = 0;
    Vector3 Cima() const { return lugar.punto + Vector3{0, 0, altura}; }
  };
  // What an end is tied to. By name, for cables are read before the entities.
  struct Extremo {
    Nombre32 cable, ventana, poste;
  };

  Cable();
  ~Cable();
  bool Lee(const ElementoNotacion& definicion);  // false, and reported
  void AvisaDeAusentes() const;                  // of what it is tied to, once all entities are there
  void Actualiza();                              // once a tick
  void Serializa(FlujoMemoria& flujo);

  // --- Its shape: two nodes at least, each further from the first than the one before ---
  std::span<const Nodo> Nodos() const { return nodos; }
  const Nodo& NodoDe(Lado lado) const { return lado == kInicio ? nodos.front() : nodos.back(); }
  Punto2 Punta(Lado lado) const { return EnPlanta(NodoDe(lado).lugar.punto); }
  Punto2 Cuerda() const { return Punta(kFin) - Punta(kInicio); }
  Lado LadoMasCercano(Punto2 p) const;  // the start when both are as near
  size_t SegmentoEnPunto(Punto2 p) const;
  float AlturaEnPunto(Punto2 p) const;
  int32_t GetEscenario() const { return escenario; }

  // --- Its ends; null where there is no such thing ---
  Cable* CableEn(Lado lado) const;
  Bicho* VentanaEn(Lado lado) const;
  Bicho* PosteEn(Lado lado) const;
  bool LlegaA(const Bicho& bicho) const;  // one of its poles, or either face of one of its windows
  // Where one hangs from it at arm's length from a pole, on the side nearer to a point. None without ground
  // there on which one could stand.
  std::optional<PosicionMundo> PuntoDeAgarre(const Bicho& poste, Punto2 referencia) const;
  std::optional<PosicionMundo> PuntoJuntoAExtremo(const Bicho& ventana) const;

  // --- Who hangs from it; current kills them ---
  void Sube(Bicho& bicho);
  bool Baja(const Bicho& bicho);
  void Electrifica();  // puts the cable under current, if it can carry one
  void CortaCorriente() { electrificado = false; }
  bool Electrificado() const { return electrificado; }
  std::span<const Ref<Bicho>> Bichos() const { return bichos; }  // one who has died is null

  Nombre32 token;

 private:
  float Largo() const;
  float ComoDeCentrado(Punto2 p) const;
  void Dibuja();
  void Chispea();

  std::vector<Nodo> nodos;
  std::array<Extremo, 2> extremos;
  int32_t escenario = -1;
  float elasticidad = 0, comba = 0;  // comba: how much more it sags under those who hang from it
  bool pintadoDinamico = false;      // else it is a part of the background
  bool electrificable = false, electrificado = false;
  std::vector<Ref<Bicho>> bichos;

  // Only to be seen.
  std::vector<std::unique_ptr<LineaCuerda>> lineas;
  std::optional<float> combaDibujada;
  std::vector<std::unique_ptr<EfectoParticulas>> chispas;
  GeneradorAleatorio generador;
  int32_t ticksHastaChispa = 0;
};

// All of the world. They stay where they are as long as it lives.
class BancoCables {
 public:
  bool Lee(const ElementoNotacion& lista);
  void AvisaDeAusentes() const;
  void Actualiza();
  void Serializa(FlujoMemoria& flujo);

  std::span<const std::unique_ptr<Cable>> Cables() const { return cables; }
  Cable* BuscaCablePorToken(std::string_view token) const;  // null for an empty one too

 private:
  std::vector<std::unique_ptr<Cable>> cables;
};

Cable* BuscaCable(std::string_view token);  // of the running world
void SerializaRef(FlujoMemoria& flujo, Cable*& cable);
