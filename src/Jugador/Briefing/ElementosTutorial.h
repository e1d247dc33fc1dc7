// What a tutorial shows and plays, each under a name by which a later step takes it away.
#pragma once

#include <string>
#include <utility>

#include "Base/utils/ListaCircular.h"
#include "Jugador/Briefing/OrdenesFondo.h"
#include "Mundo/Suelo/PosicionMundo.h"

class AreaDibujo;
class Bicho;

// What a tutorial points at: somebody, wherever he goes, or else a fixed place.
struct ObjetivoTutorial {
  PosicionMundo Lugar() const;  // may be without a sector

  Ref<Bicho> bicho;
  PosicionMundo fijo;
};

class ElementoTutorial {
 public:
  virtual ~ElementoTutorial() = default;
  virtual void Pinta(const AreaDibujo& /*area*/) const {}
  virtual void Actualiza() {}  // once a tick
  virtual bool HaTerminado() const { return false; }

  std::string nombre;
};

class TextoTutorial final : public ElementoTutorial {
 public:
  explicit TextoTutorial(std::string t) : texto(std::move(t)) {}
  void Pinta(const AreaDibujo& area) const override;

 private:
  std::string texto;
};

// A red cross in the active viewer.
class MarcaTutorial final : public ElementoTutorial {
 public:
  explicit MarcaTutorial(const ObjetivoTutorial& o) : objetivo(o) {}
  void Pinta(const AreaDibujo& area) const override;

 private:
  ObjetivoTutorial objetivo;
};

class SonidoTutorial final : public ElementoTutorial {
 public:
  SonidoTutorial(std::string_view fichero, bool enBucle);
  ~SonidoTutorial() override;
  SonidoTutorial(const SonidoTutorial&) = delete;
  SonidoTutorial& operator=(const SonidoTutorial&) = delete;

  void Actualiza() override;
  bool HaTerminado() const override { return acabado; }

 private:
  uint32_t sonido = 0;
  Compas compas;
  bool acabado = false;
};
