#include "Jugador/Aplicacion/PantallaPausa.h"

#include <algorithm>
#include <utility>

#include "Base/utils/Configuracion.h"
#include "Base/utils/TablaCadenas.h"
#include "Cuerpo/Ruidos/GestorMusica.h"
#include "Cuerpo/Ruidos/GestorSndFis.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Aplicacion/OrdenesTeclado.h"
#include "Jugador/Briefing/Leccion.h"
#include "Jugador/Interfaz/InterfazJuego.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"
#include "Medios/Input/TeclaDeMando.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"

namespace {

// A key that only counts while it is held, such as those for the zoom, starts nothing. What a pad holds
// meanwhile isn't this key's doing.
bool EsAlguna(std::initializer_list<OrdenJuego> ordenes, const EventoInput& evento) {
  EstadoBotones sola;
  if (EsDeTeclado(evento.tipo)) sola.PonTecla(evento.codigo, true);
  const auto activa = [](OrdenJuego orden, const EstadoBotones& con) {
    gestorAplicacion->Mapeador().PonEstado(con);
    return gestorAplicacion->Mapeador().OrdenActiva(orden);
  };
  return std::ranges::any_of(ordenes, [&](OrdenJuego orden) {
    return SuTecla(orden, evento) || (!activa(orden, {}) && activa(orden, sola));
  });
}

// While the arrows drive somebody they aren't for the view.
bool MueveLaVista(const EventoInput& evento) {
  using enum OrdenJuego;
  return EsAlguna({ZOOM_IN, ZOOM_OUT, ZOOM_NORMAL, CAMARA_LEFT, CAMARA_RIGHT, CAMARA_UP, CAMARA_DOWN},
                  evento) ||
         (partida->GetVentanas()->Visores().conTeclas &&
          EsAlguna({SCROLL_UP, SCROLL_DOWN, SCROLL_LEFT, SCROLL_RIGHT}, evento));
}

}  // namespace

void PantallaPausa::Entra() {
  gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(), configuracion->GetAltoPantalla());
  partida->Musica().Pausa(true);
  mundo->Sonidos().PausaTodo();  // the notebook let them go on
  partida->GetVentanas()->Arbol().OlvidaAyuda();
}

void PantallaPausa::Sale() {
  congelada = {};
  gestorAplicacion->Mapeador().PonEstado({});
  partida->Musica().Pausa(false);
}

void PantallaPausa::Actualiza() {
  constexpr int kFramesMezcla = 10;  // one picture gives way to the next softly
  gestorAplicacion->Mapeador().PonEstado(dispositivoRaton->Estado());
  VentanasPartida& ventanas = *partida->GetVentanas();
  GestorVisores& visores = ventanas.Visores();
  const auto antes = std::exchange(puntero, dispositivoRaton->Puntero());
  if (puntero) ventanas.Arbol().ApuntaA(*puntero);
  visores.Actualiza();
  ventanas.Interfaz().SenalaBajoPuntero();
  const CamaraVisor::Estado ahora = visores.Activo()->camara.GetEstado();
  if (std::exchange(vista, ahora) != ahora || puntero != antes || visores.EsperaImagen())
    porPintar = kFramesMezcla;
  if (porPintar == 0) return;
  --porPintar;
  congelada = {};
}

void PantallaPausa::Pinta(const AreaDibujo& area) {
  constexpr int kBorde = 12;
  if (congelada.Vacio()) {
    VentanasPartida& ventanas = *partida->GetVentanas();
    ventanas.Pinta(area);
    if (ventanas.EnLeccion()) ventanas.leccion->tutorial->Pinta(area);  // there is time to read now
    gestorAplicacion->PintaCartel(
        area, kBorde, tablaCadenas->GetTextoO("PAUS", "Paused. You can look around. Any other key goes on."),
        true);
    area.CapturaArea(congelada);
  }
  area.PintaGrafico(0, 0, &congelada);
}

void PantallaPausa::RecibeEvento(const EventoInput& evento) {
  if (OrdenesSobreMision(evento)) return;
  InterfazJuego& interfaz = partida->GetVentanas()->Interfaz();
  porPintar = std::max(porPintar, 1);
  if (interfaz.RecibeEnPausa(evento) || MueveLaVista(evento)) return;
  const EventoInput e = ComoTecla(evento);
  // These begin a combination that is meant for the system, such as Alt and Tab.
  for (const int otra : {tecla::kShift, tecla::kControl, tecla::kAlt, tecla::kImprimePantalla})
    if (e.codigo == otra) return;
  if (e.tipo != TipoInput::TeclaPulsada || e.repetida) return;
  gestorAplicacion->PideJuego();
  MapeadorInput& mapeador = gestorAplicacion->Mapeador();
  mapeador.PonEstado(dispositivoRaton->Estado());
  interfaz.ProcesaOrdenes(mapeador.Traduce(evento));  // it also does what it does in play
}
