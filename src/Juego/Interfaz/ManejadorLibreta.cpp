/*
 * Turns a click into a notebook page while this object is the windows' mouse handler. The page
 * comes from the entity under the pointer or else from the window's text; a right click gives the
 * handler up.
 */
#include "Juego/Interfaz/ManejadorLibreta.h"

#include "Aplicacion/GestorAplicacion.h"
#include "Input/OrdenesJuego.h"
#include "Juego/Bicho/Bicho.h"
#include "Juego/Partida/Partida.h"
#include "Juego/Partida/VentanasPartida.h"
#include "Juego/Trajes/ComporTraje.h"
#include "Menus/VentanaLibreta.h"

std::string_view NombreLibretaEntidad(const Bicho& bicho) {
  // Three costumes have pages of their own; other costumes go on to the general rule below.
  if (const auto* traje = bicho.Datos<DatosTraje>()) switch (traje->tipo) {
      case TipoTraje::Buzo: return "TRAJE_BUCEO";
      case TipoTraje::VestidoCantora: return "SEDUCCION";
      case TipoTraje::NieveAliado: return "FRIO";
      default: break;
    }
  const std::string_view nombre = NombreTipoBicho(bicho.tipo);
  // Drops the prefix up to the first underscore, so A_B gives B. Without an underscore npos + 1
  // wraps to 0 and the whole name stays.
  return nombre.substr(nombre.find('_') + 1);
}

void ManejadorLibreta::Conmuta() { ventanas.SetManejador(ventanas.Manejador() == this ? nullptr : this); }

void ManejadorLibreta::AbreMapa() {
  partida->GetVentanas()->Libreta().SeleccionaMapa();
  gestorAplicacion->PideLibreta();
}

void ManejadorLibreta::ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) {
  if (evento.tipo == TipoInput::DerechoPulsado || evento.tipo == TipoInput::DerechoDoble)
    return ventanas.SetManejador(nullptr);
  const bool clic = evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::IzquierdoDoble;
  if (!clic || !bajoPuntero || bajoPuntero == ventanas.Raiz()) return;
  const PuntoEntero2 o = bajoPuntero->Origen();
  // The window wants coordinates from its own origin: x 130 in a window that starts at 100 becomes
  // 30.
  const Bicho* const bicho = bajoPuntero->ConviertePunto(evento.x - o.x, evento.y - o.y).bicho;
  const std::string pagina = bicho ? std::string(NombreLibretaEntidad(*bicho)) : bajoPuntero->GetTexto();
  // The text of the INTERROGACION button is no page: clicking it switches this mode off again.
  if (pagina == kNombresOrdenes[static_cast<size_t>(OrdenJuego::INTERROGACION)]) return Conmuta();
  partida->GetVentanas()->Libreta().SeleccionaPagina(pagina);
  gestorAplicacion->PideLibreta();
}
