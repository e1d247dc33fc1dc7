#include "Jugador/Aplicacion/OrdenesTeclado.h"

#include <algorithm>

#include "Base/utils/Configuracion.h"
#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/Campana.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Jugador/Partida/Partida.h"
#include "Jugador/Partida/VentanasPartida.h"
#include "Medios/Input/DispositivoRaton.h"
#include "Medios/Input/MapeadorInput.h"

namespace {

bool PonModoVideo(int modo) {
  configuracion->SetModoVideo(modo);
  return gestorAplicacion->CambiaModoVideo(configuracion->GetAnchoPantalla(),
                                           configuracion->GetAltoPantalla());
}

}  // namespace

std::string TextoGuardado(bool guardada) {
  return guardada ? tablaCadenas->GetTextoO("GRAB", "Saved.")
                  : tablaCadenas->GetTextoO("NOGR", "The game could not be saved.");
}

void CuentaGuardado(bool guardada) {
  gestorAplicacion->RetiraAviso(TextoGuardado(!guardada));  // that was the save before
  if (guardada)
    gestorAplicacion->AvisaDeMision(TextoGuardado(true));
  else
    gestorAplicacion->Avisa(TextoGuardado(false));
}

bool OrdenesTeclado(OrdenJuego orden) {
  switch (orden) {
    case OrdenJuego::QUICK_SAVE:
      if (const std::string porQueNo = campana::PorQueNoGraba(); !porQueNo.empty())
        gestorAplicacion->AvisaDeMision(porQueNo);
      else
        gestorAplicacion->Modo().PideGrabaRapida();
      return true;
    case OrdenJuego::QUICK_LOAD: gestorAplicacion->Modo().PideCargaRapida(); return true;
    case OrdenJuego::IR_A_MENU: gestorAplicacion->PideMenuEnJuego(); return true;
    case OrdenJuego::PAUSA: gestorAplicacion->PidePausa(); return true;
    case OrdenJuego::FULL_SCREEN: gestorAplicacion->ConmutaPantallaCompleta(); return true;
    case OrdenJuego::PINTAR_SONIDOS:
      configuracion->SetPintarSonidos(!configuracion->pintarSonidos);
      return true;
    case OrdenJuego::VIDEO_640X480: PonModoVideo(0); return true;
    case OrdenJuego::VIDEO_800X600: PonModoVideo(1); return true;
    case OrdenJuego::VIDEO_1024X768: PonModoVideo(2); return true;
    default: return partida->GetVentanas()->Visores().ProcesaOrden(orden);
  }
}

bool SuTecla(OrdenJuego orden, const EventoInput& evento) {
  MapeadorInput& mapeador = gestorAplicacion->Mapeador();
  mapeador.PonEstado(dispositivoRaton->Estado());
  const bool si = std::ranges::count(mapeador.Traduce(evento), orden) > 0;
  mapeador.PonEstado({});
  return si;
}

bool OrdenesSobreMision(const EventoInput& evento) {
  for (const OrdenJuego orden : {OrdenJuego::QUICK_SAVE, OrdenJuego::QUICK_LOAD, OrdenJuego::FULL_SCREEN})
    if (SuTecla(orden, evento)) return OrdenesTeclado(orden);
  return false;
}
