#include "Jugador/Interfaz/ManejadorLibreta.h"

#include <algorithm>
#include <utility>

#include "Cosas/Armas/ObjetosLlevados.h"
#include "Cosas/Armas/TemasAyuda.h"
#include "Gente/Equipo/ComporTraje.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Menus/VentanaLibreta.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/OrdenesJuego.h"
#include "Mundo/Bicho/Bicho.h"
#include "Mundo/Bicho/DatosObjeto.h"

std::string_view PaginaLibretaDeBicho(const Bicho& bicho) {
  if (const auto* traje = bicho.Datos<DatosTraje>()) switch (traje->tipo) {
      case TipoTraje::Buzo: return "TRAJE_BUCEO";
      case TipoTraje::VestidoCantora: return "SEDUCCION";
      case TipoTraje::NieveAliado: return "FRIO";
      default: break;
    }
  if (EsMiembroEquipo(bicho)) return BuscaTextoObjeto(TipoBicho::CHUSMA);  // he has no kind of his own
  const std::string_view tema = BuscaTextoObjeto(bicho.tipo);
  return tema.empty() ? NombreCorto(bicho.tipo) : tema;
}

void ManejadorLibreta::Conmuta() { ventanas.SetManejador(ventanas.Manejador() == this ? nullptr : this); }

void ManejadorLibreta::AbreLibreta() {
  partida->GetVentanas()->Libreta().SeleccionaPrimera();
  gestorAplicacion->PideLibreta();
}

void ManejadorLibreta::CuentaHallazgos(const std::vector<Bicho*>& equipo) {
  const auto& ahora = mundo->GetTiposObjeto();
  if (!conocidos) conocidos = ahora;
  // It can wait until nobody is after them.
  const auto enApuros = [](const Bicho* b) {
    return b->estado & Bicho::kVisto || b->atencion != RegistroAtencion();
  };
  if (std::ranges::any_of(equipo, enApuros)) return;
  // Nothing interrupts a lesson: what is found meanwhile is told about afterwards.
  if (gestorAplicacion->GetTipoPantalla() == TipoPantalla::TutorialMision) return;
  const auto nuevos = ahora & ~std::exchange(*conocidos, ahora);
  if (nuevos.none() || dispositivoRaton->Grabador() || dispositivoRaton->Reproductor()) return;
  VentanaLibreta& libreta = partida->GetVentanas()->Libreta();
  for (const Bicho* const portador : equipo) {
    if (!portador->objetosLlevados) continue;
    for (const Bicho* const objeto : portador->objetosLlevados->GetLista()) {
      const std::string_view pagina = PaginaLibretaDeBicho(*objeto);
      if (!nuevos[static_cast<size_t>(objeto->tipo)] || !EsParaGuardar(*objeto) ||
          libreta.BuscaPagina(pagina) < 0)
        continue;
      libreta.SeleccionaPagina(pagina);
      libreta.sinPedir = true;
      return gestorAplicacion->PideLibreta();
    }
  }
}

void ManejadorLibreta::ProcesaRaton(V_Ventana* bajoPuntero, const EventoInput& evento) {
  // Not when it goes down: its release would be left for the mission, as an order.
  if (evento.tipo == TipoInput::DerechoSoltado) return ventanas.SetManejador(nullptr);
  const bool clic = evento.tipo == TipoInput::IzquierdoPulsado || evento.tipo == TipoInput::IzquierdoDoble;
  if (!clic || !bajoPuntero || bajoPuntero == ventanas.Raiz()) return;
  const PuntoEntero2 o = bajoPuntero->Origen();
  const Bicho* const bicho = bajoPuntero->ConviertePunto(evento.x - o.x, evento.y - o.y).bicho;
  const std::string pagina = bicho ? std::string(PaginaLibretaDeBicho(*bicho)) : bajoPuntero->GetTexto();
  if (pagina == kNombresOrdenes[static_cast<size_t>(OrdenJuego::INTERROGACION)]) return Conmuta();
  partida->GetVentanas()->Libreta().SeleccionaPagina(pagina);
  gestorAplicacion->PideLibreta();
}
