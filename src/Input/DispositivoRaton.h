// The mouse and the keyboard: turns what happens to the window into events and hands them on, once a frame.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "Input/CapturaRaton.h"
#include "Input/EstadoBotones.h"
#include "Input/EventoInput.h"
#include "Plataforma/Ventana.h"

class DispositivoRaton {
 public:
  // Who gets the events: the application manager. What happens while nobody listens is lost.
  void PonReceptor(std::function<void(const EventoInput&)> r) { receptor = std::move(r); }

  // Each event of the window, as it comes; those that aren't input are ignored.
  void Recibe(const plataforma::Aviso& aviso);
  void RecibeMando(int codigo, bool pulsado);

  // Once a frame, after the window and the pad: follows the pointer, samples what is held down, and hands on
  // the events. What those bring about waits for the next frame.
  void Sondea();

  const EstadoBotones& Estado() const { return estado; }
  CapturaRaton& Captura() { return captura; }

  // The next press begins a new click, as when another screen comes up.
  void OlvidaPulsaciones() { pulsaciones = {}; }

  // Frames since the last event.
  int FramesInactivo() const { return framesInactivo; }
  void ReiniciaInactividad() { framesInactivo = 0; }

  static uint8_t Modificadores();  // held now

 private:
  struct Pulsacion {
    int64_t cuando;
    PuntoEntero2 donde;
  };

  void Anade(const EventoInput& evento);
  void AnadeTecla(TipoInput tipo, const plataforma::Aviso& aviso);
  void AnadePuntero(TipoInput tipo, PuntoEntero2 donde, int rueda = 0);
  void Pulsa(int boton, PuntoEntero2 donde);
  // Where an event of the mouse counts. The way there is reported first, so that no click comes before it.
  PuntoEntero2 Situa(const plataforma::Aviso& aviso);
  void SiguePuntero(PuntoEntero2 donde);
  void SiguePuntero();

  std::function<void(const EventoInput&)> receptor;
  std::vector<EventoInput> pendientes;
  EstadoBotones estado;
  CapturaRaton captura;
  std::array<std::optional<Pulsacion>, 3> pulsaciones;
  std::optional<PuntoEntero2> puntero;  // as last reported; none outside the window
  int framesInactivo = 0;
};

extern DispositivoRaton* dispositivoRaton;
