#include "Medios/Input/TeclaDeMando.h"

#include "Medios/Input/TraductorMandoTeclas.h"

namespace {

// Its first hat or its stick moves, its first two buttons choose
// and go back. Where it drives the interface by itself, its buttons have numbers of their own.
int TeclaDeMando(int codigo) {
  constexpr int kMando = TraductorMandoTeclas::kPrimerCodigo;
  switch (codigo) {
    case 0:
    case kMando + 0: return tecla::kEnter;
    case 1:
    case kMando + 1: return tecla::kEsc;
    case 4:
    case kMando + 32:
    case kMando + 50: return tecla::kArriba;
    case 5:
    case kMando + 33:
    case kMando + 51: return tecla::kAbajo;
    case 6:
    case kMando + 35:
    case kMando + 48: return tecla::kIzquierda;
    case 7:
    case kMando + 34:
    case kMando + 49: return tecla::kDerecha;
    default: return 0;
  }
}

}  // namespace

EventoInput ComoTecla(const EventoInput& evento) {
  if (evento.tipo != TipoInput::MandoPulsado) return evento;
  return {.tipo = TipoInput::TeclaPulsada, .codigo = TeclaDeMando(evento.codigo)};
}

bool EsVolver(const EventoInput& evento) {
  const EventoInput e = ComoTecla(evento);
  return e.tipo == TipoInput::DerechoPulsado || e.tipo == TipoInput::DerechoDoble ||
         (e.tipo == TipoInput::TeclaPulsada && e.codigo == tecla::kEsc && !e.repetida && !e.modificadores);
}
