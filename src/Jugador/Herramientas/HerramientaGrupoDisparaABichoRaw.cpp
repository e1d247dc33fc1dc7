#include "Jugador/Herramientas/HerramientaGrupoDisparaABichoRaw.h"

#include <utility>

#include "Cosas/Armas/Blancos.h"
#include "Jugador/Herramientas/Familias.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/EstadoPersonaje.h"

using enum VerboOrden;

static bool Armado(const Bicho& b) {
  return b.tipo != TipoBicho::CHUSMA && !b.GetTransporte() && b.personaje->tienePistola &&
         (b.estadoFisico == EstadoFisico::Andando || b.estadoFisico == EstadoFisico::Agachado);
}

// The function answers a member's order, or none.
template <class F>
static OrdenesGrupo ACadaUno(Miembros miembros, const F& suya) {
  OrdenesGrupo ordenes;
  for (Bicho* const miembro : miembros)
    if (Orden orden = suya(*miembro); orden.verbo != NULO) ordenes.push_back({miembro, std::move(orden)});
  return ordenes;
}

Cursor HerramientaGrupoDisparaABichoRaw::GetCursor(const InfoPuntero& info, Miembros miembros) {
  return GeneraOrden({TipoInput::IzquierdoPulsado, 0, info}, miembros).empty() ? Cursor::NoDispara
                                                                               : Cursor::Dispara;
}

OrdenesGrupo HerramientaGrupoDisparaABichoRaw::ApuntaAPunto(const EventoEnVisor& e, Miembros miembros) {
  return ACadaUno(miembros, [&](const Bicho& b) {
    return e.info.lugar.sector && Armado(b) ? e.AlPunto(APUNTA_A_DIRECCION) : Orden();
  });
}

OrdenesGrupo HerramientaGrupoDisparaABichoRaw::GeneraOrden(const EventoEnVisor& e, Miembros miembros) {
  return ACadaUno(miembros, [&](Bicho& b) {
    if (!e.EsClic() || !Armado(b)) return Orden();
    if (e.info.bicho && PuedeAccionarSobreBicho(*e.info.bicho, b, TipoArmaPersonaje::Pistola))
      return e.AlBicho(DISPARA_A_BICHO_RAW);
    return PuedeAccionarSobrePunto(e.info.lugar, b, TipoArmaPersonaje::Pistola)
               ? e.AlPunto(DISPARA_A_POSICION_RAW)
               : Orden();
  });
}
