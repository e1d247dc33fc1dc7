#include "Jugador/Menus/VentanaPaginas.h"

#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/EstiloMenu.h"
#include "Jugador/Menus/TablaMenu.h"
#include "Medios/Input/TeclaDeMando.h"

namespace {

constexpr Rect kTapa = {20, 20, 600, 458};  // a click beside the book closes it

}  // namespace

Rect VentanaPaginas::Sitio(Mando mando) {
  constexpr Rect kSitios[] = {{40, 436, 60, 32}, {540, 436, 60, 32}, {270, 436, 100, 32}};
  return kSitios[static_cast<size_t>(mando)];
}

bool VentanaPaginas::Sirve(Mando mando) const {
  return mando == Mando::Cierra || (mando == Mando::Anterior ? pagina > 0 : pagina + 1 < NumPaginas());
}

bool VentanaPaginas::Senalado(Mando mando) const { return estilo::Dentro(Sitio(mando), puntero); }

void VentanaPaginas::PintaMando(const AreaDibujo& area, Mando mando) const {
  constexpr TextoMenu kTextos[] = {{"", "<"}, {"", ">"}, {"F043", "Close"}};
  const uint16_t color = !Sirve(mando) ? estilo::kGris : Senalado(mando) ? estilo::kFoco : estilo::kTexto;
  estilo::Placa(area, Sitio(mando));
  estilo::Escribe(area, *gestorAplicacion->Fuentes().fuente14, Sitio(mando), color,
                  Traduce(kTextos[static_cast<size_t>(mando)]), estilo::Lado::Centro);
}

void VentanaPaginas::Usa(Mando mando) {
  if (mando == Mando::Cierra)
    gestorAplicacion->PideVuelta();
  else if (Sirve(mando))
    PonPagina(pagina + (mando == Mando::Anterior ? -1 : 1));
}

void VentanaPaginas::ProcesaRaton(const EventoInput& evento) {
  puntero = {evento.x, evento.y};
  if (EsVolver(evento)) return Usa(Mando::Cierra);
  if (evento.tipo != TipoInput::IzquierdoPulsado && evento.tipo != TipoInput::IzquierdoDoble) return;
  for (const Mando mando : {Mando::Anterior, Mando::Siguiente, Mando::Cierra})
    if (Senalado(mando)) Usa(mando);
  if (!estilo::Dentro(kTapa, puntero)) Usa(Mando::Cierra);
}

bool VentanaPaginas::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo != TipoInput::TeclaPulsada) return false;
  if (EsVolver(evento)) Usa(Mando::Cierra);
  if (evento.codigo == tecla::kIzquierda || evento.codigo == tecla::kRePag) Usa(Mando::Anterior);
  if (evento.codigo == tecla::kDerecha || evento.codigo == tecla::kAvPag) Usa(Mando::Siguiente);
  if (evento.codigo == tecla::kInicio && NumPaginas() > 0) PonPagina(0);
  if (evento.codigo == tecla::kFin && NumPaginas() > 0) PonPagina(NumPaginas() - 1);
  return true;
}
