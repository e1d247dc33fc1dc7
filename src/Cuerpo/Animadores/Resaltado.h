// Why an entity is outlined at the moment, and in which colour that makes it glow.
#pragma once

#include <cstdint>
#include <memory>

#include "Cuerpo/Animadores/AspectoGrafico.h"

class Bicho;

// Made when it is first asked for. It is one player's view of things: not saved, and of no weight in the
// game.
class Resaltado {
 public:
  explicit Resaltado(Bicho& b);
  ~Resaltado();

  // Bits of Bicho::Resalte.
  void Activa(uint32_t cuales);
  void Quita(uint32_t cuales) { motivos &= ~cuales; }
  uint32_t Motivos() const { return motivos; }

  void TerminaContorno();  // fades out, unless something lights it again
  bool Actualiza();        // once a tick; false when there is neither a reason nor a glow left

 private:
  struct SiluetaZona;

  void Elige();
  void Enciende(Rgb color, AspectoGrafico::Modo modo, bool soloTapado = false);
  template <class F>
  void ConCadaSilueta(F f);
  Rgb ColorHallazgo() const;
  void ColocaSiluetaVirtual();

  Bicho& bicho;  // owns it
  uint32_t motivos = 0;
  int ticksTemporal = 0, ticksAviso = 0, ticksHallazgo = 0, ticksTapado = 0;
  bool destelloPendiente = false;
  std::unique_ptr<SiluetaZona> zona;  // the outline of an entity that is a part of the background
};
