#include "Medios/Input/DispositivoRaton.h"

#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "Base/Plataforma/Pantalla.h"
#include "Base/Plataforma/Reloj.h"
#include "Medios/Input/GrabadorInput.h"
#include "Medios/Input/ReproductorInput.h"
#include "Medios/Input/TeclaDeMando.h"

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

bool EstanCerca(PuntoEntero2 a, PuntoEntero2 b) {
  return std::abs(a.x - b.x) <= kMargenDobleClic && std::abs(a.y - b.y) <= kMargenDobleClic;
}

}  // namespace

DispositivoRaton::DispositivoRaton() = default;
DispositivoRaton::~DispositivoRaton() = default;

uint8_t DispositivoRaton::Modificadores() {
  using plataforma::TeclaAbajo;
  return (TeclaAbajo(tecla::kShift) ? kConShift : 0) | (TeclaAbajo(tecla::kControl) ? kConControl : 0) |
         (TeclaAbajo(tecla::kAlt) ? kConAlt : 0);
}

void DispositivoRaton::Recibe(const plataforma::Aviso& aviso) {
  using plataforma::Suceso;
  if (reproductor) {
    if (aviso.tipo == Suceso::Tecla && activo && espectador)
      espectador({.tipo = TipoInput::TeclaPulsada, .codigo = aviso.a, .repetida = aviso.b != 0});
    return;
  }
  if (grabador && activo && aviso.tipo == Suceso::Tecla && aviso.a == tecla::kEsc) {
    if (espectador) espectador({.tipo = TipoInput::TeclaPulsada, .codigo = aviso.a});
    grabador.reset();
  }
  switch (aviso.tipo) {
    case Suceso::Tecla: return AnadeTecla(TipoInput::TeclaPulsada, aviso);
    case Suceso::SueltaTecla: return AnadeTecla(TipoInput::TeclaSoltada, aviso);
    case Suceso::Caracter:
    case Suceso::CaracterDoble: return AnadeTecla(TipoInput::Caracter, aviso);
    case Suceso::Boton: return Pulsa(aviso.c, Situa(aviso));
    case Suceso::SueltaBoton: return Suelta(aviso.c, Situa(aviso));
    case Suceso::Rueda:
      if (activo) AnadePuntero(TipoInput::Rueda, Situa(aviso), aviso.c / 120 * 120);
      return;
    case Suceso::SinCaptura: return Anade({.tipo = TipoInput::CapturaPerdida});
    default: return;
  }
}

void DispositivoRaton::RecibeMando(int codigo, bool pulsado) {
  const EventoInput evento{.tipo = pulsado ? TipoInput::MandoPulsado : TipoInput::MandoSoltado,
                           .codigo = codigo};
  if (!reproductor) return Anade(evento);
  // Whoever watches leaves by the pad, too.
  if (activo && espectador && EsVolver(evento)) espectador(ComoTecla(evento));
}

void DispositivoRaton::Sondea(std::optional<int> tick) {
  if (reproductor) return Reproduce(tick);
  if (captura.Activada()) {
    if (captura.Actualiza()) AnadePuntero(TipoInput::PunteroMovido, captura.Cursor());
  } else {
    SiguePuntero();
  }
  for (const int codigo : EstadoBotones::kVigiladas) estado.PonTecla(codigo, plataforma::TeclaAbajo(codigo));
  estado.raton = plataforma::BotonAbajo(0) | plataforma::BotonAbajo(2) << 1 | plataforma::BotonAbajo(1) << 2;

  const std::vector<EventoInput> eventos = std::exchange(pendientes, {});
  if (grabador) grabador->GrabaFrame(estado);
  if (grabador && captura.Activada()) grabador->GrabaMovimiento(captura.Movimiento());
  for (const EventoInput& evento : eventos) {
    if (grabador) grabador->GrabaEvento(evento);
    if (receptor) receptor(evento);
  }
  if (!grabador) ++framesInactivo;
}

void DispositivoRaton::Reproduce(std::optional<int> tick) {
  const ReproductorInput::Entrada entrada = reproductor->Frame(tick);
  estado = entrada.estado;
  captura.PoneMovimiento(entrada.movimiento.value_or(plataforma::Movimiento()));
  for (const EventoInput& evento : entrada.eventos) {
    if (EsDeRaton(evento.tipo)) puntero = {evento.x, evento.y};
    if (evento.tipo == TipoInput::PunteroFuera) puntero.reset();
    if (receptor) receptor(evento);
  }
}

void DispositivoRaton::PonGrabador(std::unique_ptr<GrabadorInput> g) {
  grabador = std::move(g);
  if (grabador) Reinicia();
}

void DispositivoRaton::PonReproductor(std::unique_ptr<ReproductorInput> r) {
  reproductor = std::move(r);
  Reinicia();
}

// A recording and its playback begin alike: nothing is held, and the pointer has yet to be seen.
void DispositivoRaton::Reinicia() {
  pendientes.clear();
  estado = {};
  puntero.reset();
}

bool DispositivoRaton::GrabacionActiva() const {
  return (grabador && grabador->ConTraza()) || (reproductor && reproductor->ConTraza());
}

void DispositivoRaton::TrazaGrabacion(const char* formato, ...) {
  if (!GrabacionActiva()) return;
  char texto[1024];
  va_list argumentos;
  va_start(argumentos, formato);
  std::vsnprintf(texto, sizeof texto, formato, argumentos);
  va_end(argumentos);
  if (grabador) grabador->Traza(texto);
  if (reproductor) reproductor->Traza(texto);
}

void DispositivoRaton::OlvidaPulsaciones() {
  for (auto& pulsacion : pulsaciones)
    if (pulsacion) pulsacion->deOtra = true;
  oidos = {};
}

void DispositivoRaton::Anade(const EventoInput& evento) {
  framesInactivo = 0;
  if (receptor && !reproductor) pendientes.push_back(evento);
}

void DispositivoRaton::AnadeTecla(TipoInput tipo, const plataforma::Aviso& aviso) {
  if (activo)
    Anade({.tipo = tipo, .codigo = aviso.a, .repetida = aviso.b != 0, .modificadores = Modificadores()});
}

void DispositivoRaton::AnadePuntero(TipoInput tipo, PuntoEntero2 donde, int rueda) {
  Anade({.tipo = tipo, .x = donde.x, .y = donde.y, .rueda = rueda, .modificadores = Modificadores()});
}

void DispositivoRaton::Pulsa(int boton, PuntoEntero2 donde) {
  oidos[boton] = activo;
  if (!activo) return;
  Pulsacion nueva{.cuando = plataforma::Cuenta(), .donde = donde, .enVentana = donde};
  plataforma::AVentana(nueva.enVentana.x, nueva.enVentana.y);
  const auto anterior = std::exchange(pulsaciones[boton], nueva);
  const bool seguida =
      anterior && (nueva.cuando - anterior->cuando) * 1000 / plataforma::kFrecuencia <= kMsDobleClic;
  // The other screen's picture may have had another size.
  if (seguida && anterior->deOtra && EstanCerca(nueva.enVentana, anterior->enVentana)) {
    oidos[boton] = false;
    pulsaciones[boton]->deOtra = true;
    return;
  }
  const bool doble = seguida && !anterior->deOtra && EstanCerca(donde, anterior->donde);
  AnadePuntero(doble ? kTiposBoton[boton].doble : kTiposBoton[boton].pulsado, donde);
}

// Whoever heard of the press hears of its end, or a drag would go on for ever; nobody else does. The pad's
// button that shuts a menu is no mouse's there, but is when it is let go.
void DispositivoRaton::Suelta(int boton, PuntoEntero2 donde) {
  if (std::exchange(oidos[boton], false)) AnadePuntero(kTiposBoton[boton].soltado, donde);
}

PuntoEntero2 DispositivoRaton::Situa(const plataforma::Aviso& aviso) {
  if (captura.Activada()) return captura.Cursor();
  const PuntoEntero2 donde{aviso.a, aviso.b};
  SiguePuntero(donde);
  return donde;
}

void DispositivoRaton::SiguePuntero(PuntoEntero2 donde) {
  if (!std::exchange(repitePuntero, false) && puntero == donde) return;
  puntero = donde;
  AnadePuntero(TipoInput::PunteroMovido, donde);
}

void DispositivoRaton::SiguePuntero() {
  PuntoEntero2 donde;
  if (plataforma::Puntero(donde.x, donde.y)) return SiguePuntero(donde);
  if (puntero) Anade({.tipo = TipoInput::PunteroFuera});
  puntero.reset();
}
