// Plays one animation once on a creature's free level, and tells when it reaches a frame or a time mark.
#pragma once

#include <cstdint>
#include <string_view>

#include "Mundo/Bicho/NombresAnimacion.h"
#include "Mundo/Bicho/TipoRuido.h"

class Bicho;
class FlujoMemoria;

enum class EstadoAnimacion : int32_t { EnMarcha = 1, Acabada, Parada };

// An animation of n frames is under way for n + 1 ticks, during which the frames played run from 0 to n.
class TemporizadorEventoAnimacion {
 public:
  void AsignarDueno(Bicho& b) { bicho = &b; }

  void Lanzar(IdAnimacion id);  // one that the creature lacks has ended at once
  // With a noise and its sound at the animation's first mark; at once when it has none.
  void LanzarConSonido(IdAnimacion id, TipoRuido sonido, float volumen = 1);
  void Parar();       // withdraws the free level, whoever asked for it
  void Suelta();      // withdraws what was launched here last, if that has been left on
  void Actualizar();  // once a tick

  EstadoAnimacion GetEstado() const { return estado; }
  bool EnMarcha() const { return estado == EstadoAnimacion::EnMarcha; }

  // These tell of the animation launched last. Without a name, of its first mark.
  int32_t GetNumFrames() const;
  int32_t FrameDeEvento(std::string_view evento = {}) const;  // -1 when it has none
  bool TieneEvento(std::string_view evento = {}) const { return FrameDeEvento(evento) >= 0; }
  bool EsFrame(int32_t frame) const { return GetNumFrames() - framesRestantes == frame; }
  bool EsFrameEvento(std::string_view evento = {}) const;

  void Serializa(FlujoMemoria& flujo);  // the owner binds it again

 private:
  void DisparaSonido();

  Bicho* bicho = nullptr;
  IdAnimacion animacion = kSinAnimacion;
  int32_t framesRestantes = -1;
  EstadoAnimacion estado = EstadoAnimacion::Acabada;
  TipoRuido sonidoPendiente = TipoRuido::Ninguno;
  float volumenSonido = 1;
};
