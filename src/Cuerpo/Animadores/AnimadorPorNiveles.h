// What the animators of people and animals share: requests come at several levels, all are kept, and the
// strongest one plays.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>

#include "Cuerpo/Animadores/Animador.h"

enum class NivelAnim : int32_t { Herido, Libre, Giro, Avance, Quieto };

// Whatever can be asked for: its level follows from its type.
struct PeticionAnim {
  constexpr PeticionAnim(NivelAnim n, auto v) : nivel(n), valor(static_cast<int32_t>(v)) {}
  constexpr PeticionAnim(IdAnimacion id) : PeticionAnim(NivelAnim::Libre, id) {}
  constexpr PeticionAnim(AnimGiro v) : PeticionAnim(NivelAnim::Giro, v) {}
  constexpr PeticionAnim(AnimAvance v) : PeticionAnim(NivelAnim::Avance, v) {}
  constexpr PeticionAnim(AnimQuieto v) : PeticionAnim(NivelAnim::Quieto, v) {}
  constexpr PeticionAnim(GiroAnimal v) : PeticionAnim(NivelAnim::Giro, v) {}
  constexpr PeticionAnim(AvanceAnimal v) : PeticionAnim(NivelAnim::Avance, v) {}
  constexpr PeticionAnim(QuietoAnimal v) : PeticionAnim(NivelAnim::Quieto, v) {}
  bool operator==(const PeticionAnim&) const = default;

  NivelAnim nivel;
  int32_t valor;
};

struct FilaTransicion {
  PeticionAnim de, a;
  int32_t ticks;
  bool sincronizada = false;
};
inline constexpr bool kEnFase = true;

class AnimadorPorNiveles : public Animador {
 public:
  void SetVelocidadAnimLibre(float velocidad) override;
  void QuitaAnimLibre() override { Retira(NivelAnim::Libre); }
  void Serializa(FlujoMemoria& flujo) override;

  std::string NombreNivel() const;  // for developers

 protected:
  explicit AnimadorPorNiveles(std::span<const FilaTransicion> tabla) : transiciones(tabla) {}

  // Keeps a turn, an advance or a pose, and starts it if nothing stronger is in its way. 0 withdraws a turn
  // or an advance.
  void Pide(PeticionAnim peticion);
  void Retira(NivelAnim cual);
  bool HayPedido(NivelAnim cual) const;
  template <class T>
  T Pedido(NivelAnim cual) const {
    return static_cast<T>(pedidos[static_cast<size_t>(cual)]);
  }
  virtual void Empieza(PeticionAnim peticion) = 0;  // a turn, an advance or a pose

  bool YaSuena(PeticionAnim peticion) const;
  // Notes the request as what plays from now on, and answers how to change to it.
  Transicion PasaA(PeticionAnim peticion);
  void GuardaLibre(IdAnimacion id, float primerFrame, float velocidad);
  void PonLibre(IdAnimacion id, Transicion transicion, float primerFrame);
  bool PreparaGiro(Angulo porCiclo);  // true for one to the left

  // One tick of a level.
  void SigueLibre();
  void SigueGiro(bool avanza);
  void SigueQuieto(float frames);

  NivelAnim nivel = NivelAnim::Quieto;
  bool indefinido = false;  // the level that played has ended, and no other has begun
  float primerFrameLibre = -1;
  Angulo anguloGiro = 0;  // the turn asked for; once it has begun, only its size

 private:
  std::span<const FilaTransicion> transiciones;
  // By level, as in PeticionAnim: what waits there, and what was last started.
  std::array<int32_t, 5> pedidos{kSinAnimacion, kSinAnimacion, 0, 0, 1}, actuales = pedidos;
  float velocidadLibre = 1;
  Angulo anguloPorCiclo = 0;  // what the turn's animation shows
};
