// The mouse and the keyboard: turns what happens to the window into events and hands them on, once a frame.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "Base/Plataforma/Ventana.h"
#include "Medios/Input/CapturaRaton.h"
#include "Medios/Input/EstadoBotones.h"
#include "Medios/Input/EventoInput.h"

class GrabadorInput;
class ReproductorInput;

class DispositivoRaton {
 public:
  DispositivoRaton();
  ~DispositivoRaton();

  // Who gets the events: the application manager. What happens while nobody listens is lost.
  void PonReceptor(std::function<void(const EventoInput&)> r) { receptor = std::move(r); }

  // Each event of the window, as it comes; those that aren't input are ignored.
  void Recibe(const plataforma::Aviso& aviso);
  void RecibeMando(int codigo, bool pulsado);

  // Once a frame, after the window and the pad: follows the pointer, samples what is held down, and hands on
  // the events. What those bring about waits for the next frame. A playback needs the mission's tick.
  void Sondea(std::optional<int> tick = {});

  // What a person does while it is off is lost, clicks with their releases.
  void PonActivo(bool si) { activo = si; }

  const EstadoBotones& Estado() const { return estado; }
  CapturaRaton& Captura() { return captura; }

  // As the screens know it, from the person or from a playback; none outside the window.
  std::optional<PuntoEntero2> Puntero() const { return puntero; }

  // Another screen comes up: the double click that began on the last one isn't heard, nor are buttons held
  // now as they are let go.
  void OlvidaPulsaciones();
  // Its windows may be new: the next frame tells them where the pointer rests.
  void RepitePuntero() { repitePuntero = true; }

  // Frames since the last event.
  int FramesInactivo() const { return framesInactivo; }
  void ReiniciaInactividad(int frames = 0) { framesInactivo = frames; }

  // --- Recordings; null for none. Esc ends the recorder's work, and during a playback the person's input is
  // dropped; but that Esc, and the keys that he presses then, go to a receiver of their own, as Esc also the
  // pad's second button. ---
  void PonGrabador(std::unique_ptr<GrabadorInput> g);
  void PonReproductor(std::unique_ptr<ReproductorInput> r);
  void PonEspectador(std::function<void(const EventoInput&)> e) { espectador = std::move(e); }
  GrabadorInput* Grabador() const { return grabador.get(); }
  ReproductorInput* Reproductor() const { return reproductor.get(); }
  // One or the other: what else would take its time by the clock takes as many frames each time.
  bool EntradaGrabada() const { return grabador || reproductor; }

  // The log by which a recording and its playback are compared.
  bool GrabacionActiva() const;
  [[gnu::format(printf, 2, 3)]] void TrazaGrabacion(const char* formato, ...);

  static uint8_t Modificadores();  // held now

 private:
  struct Pulsacion {
    int64_t cuando;
    PuntoEntero2 donde, enVentana;
    bool deOtra = false;  // of another screen
  };

  void Reproduce(std::optional<int> tick);
  void Reinicia();
  void Anade(const EventoInput& evento);
  void AnadeTecla(TipoInput tipo, const plataforma::Aviso& aviso);
  void AnadePuntero(TipoInput tipo, PuntoEntero2 donde, int rueda = 0);
  void Pulsa(int boton, PuntoEntero2 donde);
  void Suelta(int boton, PuntoEntero2 donde);
  // Where an event of the mouse counts. The way there is reported first, so that no click comes before it.
  PuntoEntero2 Situa(const plataforma::Aviso& aviso);
  void SiguePuntero(PuntoEntero2 donde);
  void SiguePuntero();

  std::function<void(const EventoInput&)> receptor, espectador;
  std::unique_ptr<GrabadorInput> grabador;
  std::unique_ptr<ReproductorInput> reproductor;
  bool activo = true;
  std::array<bool, 3> oidos{};  // held buttons of whose press the current screen has heard
  std::vector<EventoInput> pendientes;
  EstadoBotones estado;
  CapturaRaton captura;
  std::array<std::optional<Pulsacion>, 3> pulsaciones;
  std::optional<PuntoEntero2> puntero;
  bool repitePuntero = false;
  int framesInactivo = 0;
};

extern DispositivoRaton* dispositivoRaton;
