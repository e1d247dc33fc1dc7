#include "Jugador/Menus/VentanaIntro.h"

#include "Medios/Input/DispositivoRaton.h"
#include "Medios/LibreriaGrafica/AreaDibujo.h"
#include "Medios/Ventanas/VentanaPrincipal.h"

namespace {

constexpr char kVideo[] = "DATA\\VIDEOS\\INTRO.AVI";

}  // namespace

void VentanaIntro::Empieza() {
  if (!ReproductorVideo::Existe(kVideo)) return;
  if (video.Abre(ventanaPrincipal->dispositivo, kVideo, {}))
    ventanas.SetManejador(this);
  else
    Termina();
}

void VentanaIntro::Termina() {
  if (ventanas.Manejador() == this) ventanas.SetManejador(nullptr);
  video.Cierra();
}

void VentanaIntro::ProcesaRaton(V_Ventana*, const EventoInput& evento) {
  if (evento.tipo < TipoInput::IzquierdoPulsado || evento.tipo > TipoInput::DerechoPulsado) return;
  Termina();
  dispositivoRaton->OlvidaPulsaciones();
}

bool VentanaIntro::ProcesaTecla(const EventoInput& evento) {
  if (evento.tipo == TipoInput::TeclaPulsada) Termina();
  return true;
}

// At the film's end the menus, which are drawn already, come to light.
void VentanaIntro::Pinta(const AreaDibujo&) {
  dispositivoRaton->ReiniciaInactividad();  // whoever watches it isn't away
  video.Actualiza();
  if (video.Terminado()) Termina();
}
