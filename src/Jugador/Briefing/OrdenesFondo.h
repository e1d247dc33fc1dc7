// The commands of a briefing that work in the background: sound, travels of the camera, pictures and films.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "Base/utils/ListaCircular.h"
#include "Jugador/Briefing/Interludio.h"
#include "Jugador/Briefing/OrdenBriefing.h"
#include "Medios/LibreriaGrafica/LibreriaGrafica.h"
#include "Medios/LibreriaGrafica/ReproductorVideo.h"

class Bicho;
class CamaraVisor;

Bicho* BichoDeBriefing(const ElementoNotacion& e);  // whom a command names; null for nobody
CamaraVisor* CamaraDeVisor(int32_t visor);          // null for one that isn't shown
float LeeVelocidadViaje(const ElementoNotacion& e, bool conLasMasLentas);

// For how long a speech or a film counts as playing: to its end, or, while input is recorded or played, for
// as many frames as it is long.
class Compas {
 public:
  void Empieza(int64_t microsegundos);
  bool Sigue(bool suena);  // once a tick

 private:
  std::optional<int64_t> quedan;
};

// Speech, or else music, which goes round until it is stopped.
class OrdenStartWave final : public OrdenFondo {
 public:
  OrdenStartWave(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override;
  void Finaliza() override;
  void Pausa(bool si) override;

 private:
  void Empieza() override;

  std::string fichero;
  uint32_t sonido = 0;
  Compas compas;
  int cara = -1, hablar = -1, quieto = -1;  // who speaks, and what his face does meanwhile and afterwards
  int32_t esperaCara = 0;
};

class OrdenStartWaveMFadeOut final : public OrdenFondo {
 public:
  OrdenStartWaveMFadeOut(GuionBriefing& g, TipoFondo t, const ElementoNotacion&) : OrdenFondo(g, t) {}
  bool SigueVivo() override;

 private:
  void Empieza() override;

  uint32_t musica = 0;
  float nivel = 0;
};

class OrdenStartGoto final : public OrdenFondo {
 public:
  OrdenStartGoto(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override;

 private:
  void Empieza() override;

  int32_t visor;
  Vector3 pos;
  Ref<Bicho> bicho;
  float velocidad;
};

class OrdenStartGiraCamara final : public OrdenFondo {
 public:
  OrdenStartGiraCamara(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override;

 private:
  int32_t visor, ticks;  // ticks: none until it is stopped
  Angulo incGiro;
};

class OrdenStartBmp final : public OrdenFondo {
 public:
  OrdenStartBmp(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  void Finaliza() override;
  void PintaFondo(const AreaDibujo& area) override;

 private:
  void Empieza() override;

  std::string fichero, nombre;
  std::unique_ptr<LibreriaGrafica> libreria;
  const Grafico* grafico = nullptr;
};

class OrdenStartFade final : public OrdenFondo {
 public:
  OrdenStartFade(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override;
  bool HaceEsperar() const override { return contador < ticks; }
  void PintaFondo(const AreaDibujo& area) override;

 private:
  float inicial, final;
  int32_t ticks, contador = 0;
  uint16_t color;
  bool mantener;
};

class OrdenStartInterludio final : public OrdenFondo {
 public:
  OrdenStartInterludio(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override { return interludio && !interludio->Actualiza(); }
  void Finaliza() override { interludio.reset(); }
  void PintaFondo(const AreaDibujo& area) override;

 private:
  void Empieza() override;

  std::string fichero;  // empty when an argument is missing
  PuntoEntero2 pos;
  bool rellenaFondo;
  std::unique_ptr<Interludio> interludio;
};

struct VideoBriefing {
  explicit VideoBriefing(const ElementoNotacion& e);
  std::unique_ptr<ReproductorVideo> Abre() const;  // null when it can't be played

  std::string fichero;
  PuntoEntero2 pos;
  std::optional<PuntoEntero2> tamano;  // none: the film's own size
};

class OrdenStartVideo final : public OrdenFondo {
 public:
  OrdenStartVideo(GuionBriefing& g, TipoFondo t, const ElementoNotacion& e);
  bool SigueVivo() override { return compas.Sigue(video && !video->Terminado()); }
  void Finaliza() override { video.reset(); }
  void Pausa(bool si) override;
  void PintaFondo(const AreaDibujo& area) override;

 private:
  void Empieza() override;

  VideoBriefing datos;
  bool precargado, pausado = false;
  std::unique_ptr<ReproductorVideo> video;
  Compas compas;
};
