/*
 * Queues window and pad input as it comes and delivers it once a frame. Recibe and RecibeMando
 * turn notices into events through Anade; Sondea adds pointer movement, refreshes the held buttons
 * and then hands the queue to the receiver. While the mouse is captured, positions come from
 * captura; otherwise from the window, with puntero holding the last one reported.
 */
#include "Input/DispositivoRaton.h"

#include <cstdlib>
#include <utility>

#include "Plataforma/Reloj.h"

DispositivoRaton* dispositivoRaton = nullptr;

namespace {

constexpr int64_t kMsDobleClic = 500;
constexpr int kMargenDobleClic = 5;

// By button: left, right, middle.
struct TiposBoton {
  TipoInput pulsado, soltado, doble;
};
constexpr TiposBoton kTiposBoton[] = {
    {TipoInput::IzquierdoPulsado, TipoInput::IzquierdoSoltado, TipoInput::IzquierdoDoble},
    {TipoInput::DerechoPulsado, TipoInput::DerechoSoltado, TipoInput::DerechoDoble},
    {TipoInput::CentralPulsado, TipoInput::CentralSoltado, TipoInput::CentralDoble}};

}  // namespace

uint8_t DispositivoRaton::Modificadores() {
  using plataforma::TeclaAbajo;
  return (TeclaAbajo(tecla::kShift) ? kConShift : 0) | (TeclaAbajo(tecla::kControl) ? kConControl : 0) |
         (TeclaAbajo(tecla::kAlt) ? kConAlt : 0);
}

void DispositivoRaton::Recibe(const plataforma::Aviso& aviso) {
  using plataforma::Suceso;
  switch (aviso.tipo) {
    case Suceso::Tecla: return AnadeTecla(TipoInput::TeclaPulsada, aviso);
    case Suceso::SueltaTecla: return AnadeTecla(TipoInput::TeclaSoltada, aviso);
    case Suceso::Caracter:
    case Suceso::CaracterDoble: return AnadeTecla(TipoInput::Caracter, aviso);
    case Suceso::Boton: return Pulsa(aviso.c, Situa(aviso));
    case Suceso::SueltaBoton: return AnadePuntero(kTiposBoton[aviso.c].soltado, Situa(aviso));
    // Cut toward zero to a multiple of 120: 200 becomes 120, and -100 becomes 0.
    case Suceso::Rueda: return AnadePuntero(TipoInput::Rueda, Situa(aviso), aviso.c / 120 * 120);
    case Suceso::SinCaptura: return Anade({.tipo = TipoInput::CapturaPerdida});
    default: return;
  }
}

void DispositivoRaton::RecibeMando(int codigo, bool pulsado) {
  Anade({.tipo = pulsado ? TipoInput::MandoPulsado : TipoInput::MandoSoltado, .codigo = codigo});
}

void DispositivoRaton::Sondea() {
  if (captura.Activada()) {
    if (captura.Actualiza()) AnadePuntero(TipoInput::PunteroMovido, captura.Cursor());
  } else {
    SiguePuntero();
  }
  for (const int codigo : EstadoBotones::kVigiladas) estado.PonTecla(codigo, plataforma::TeclaAbajo(codigo));
  // Buttons 1 and 2 trade places: button 0 goes to bit 0, button 2 to bit 1 and button 1 to bit 2,
  // so 0 and 1 held together give 5.
  estado.raton = plataforma::BotonAbajo(0) | plataforma::BotonAbajo(2) << 1 | plataforma::BotonAbajo(1) << 2;

  // The queue is emptied before delivery, so events caused by the receiver start a new batch
  // instead of growing the vector being walked.
  const std::vector<EventoInput> eventos = std::exchange(pendientes, {});
  for (const EventoInput& evento : eventos)
    if (receptor) receptor(evento);
  ++framesInactivo;
}

void DispositivoRaton::Anade(const EventoInput& evento) {
  // Input counts as activity even when no receiver is set and the event is dropped.
  framesInactivo = 0;
  if (receptor) pendientes.push_back(evento);
}

void DispositivoRaton::AnadeTecla(TipoInput tipo, const plataforma::Aviso& aviso) {
  Anade({.tipo = tipo, .codigo = aviso.a, .repetida = aviso.b != 0, .modificadores = Modificadores()});
}

void DispositivoRaton::AnadePuntero(TipoInput tipo, PuntoEntero2 donde, int rueda) {
  Anade({.tipo = tipo, .x = donde.x, .y = donde.y, .rueda = rueda, .modificadores = Modificadores()});
}

void DispositivoRaton::Pulsa(int boton, PuntoEntero2 donde) {
  const int64_t ahora = plataforma::Cuenta();
  // Replaced on each press, doubles included, so a third quick press is compared with the second
  // and can be a double again.
  const auto anterior = std::exchange(pulsaciones[boton], Pulsacion{ahora, donde});
  const bool doble = anterior &&
                     (ahora - anterior->cuando) * 1000 / plataforma::kFrecuencia <= kMsDobleClic &&
                     std::abs(donde.x - anterior->donde.x) <= kMargenDobleClic &&
                     std::abs(donde.y - anterior->donde.y) <= kMargenDobleClic;
  AnadePuntero(doble ? kTiposBoton[boton].doble : kTiposBoton[boton].pulsado, donde);
}

PuntoEntero2 DispositivoRaton::Situa(const plataforma::Aviso& aviso) {
  if (captura.Activada()) return captura.Cursor();
  const PuntoEntero2 donde{aviso.a, aviso.b};
  SiguePuntero(donde);
  return donde;
}

void DispositivoRaton::SiguePuntero(PuntoEntero2 donde) {
  // An empty puntero equals no position, so the first one after coming back inside is reported.
  if (puntero == donde) return;
  puntero = donde;
  AnadePuntero(TipoInput::PunteroMovido, donde);
}

void DispositivoRaton::SiguePuntero() {
  PuntoEntero2 donde;
  if (plataforma::Puntero(donde.x, donde.y)) return SiguePuntero(donde);
  // Reported once per exit, since the reset below leaves nothing to report next frame.
  if (puntero) Anade({.tipo = TipoInput::PunteroFuera});
  puntero.reset();
}
