#include "Jugador/Menus/AjustesMenu.h"

#include <algorithm>
#include <cmath>

#include "Base/utils/TablaCadenas.h"
#include "Jugador/Aplicacion/GestorAplicacion.h"
#include "Medios/Sonido/DispositivoSonido.h"
#include "Medios/Ventanas/VentanaPrincipal.h"
#include "Mundo/Perfiles/GestorPerfiles.h"
#include "Mundo/Perfiles/Perfil.h"

namespace ajustes {

std::string SiNo(int valor) { return valor ? Traduce("Q020", "On") : Traduce("Q021", "Off"); }

int PasoVolumen(float volumen) {
  return volumen > 0 ? static_cast<int>(std::lround(std::min(volumen, 1.0f) * kPasosVolumen)) : 0;
}

// Whoever plays something looks its volume up as it goes; only the device has to be told.
void PonVolumen(float& volumen, int paso) {
  volumen = static_cast<float>(paso) / kPasosVolumen;
  if (dispositivoSonido && &volumen == &configuracion->volGeneral) dispositivoSonido->SetVolumen(volumen);
  configuracion->Escribe();
}

std::string TextoVolumen(int paso) {
  return paso ? std::to_string(100 * paso / kPasosVolumen) + " %" : SiNo(0);
}

// A mission takes the new size when it is seen again; the menus have their own.
const AjusteMenu kTamano = {4, [] { return static_cast<int>(configuracion->modoVideo); },
                            [](int modo) { configuracion->SetModoVideo(modo); },
                            [](int) {
                              const PuntoEntero2 r = configuracion->GetResolucion();
                              return std::to_string(r.x) + " x " + std::to_string(r.y);
                            }};

const AjusteMenu kDetalle = {3, [] { return static_cast<int>(configuracion->nivel); },
                             [](int nivel) {
                               configuracion->SetNivel(nivel);
                               configuracion->Escribe();
                             },
                             [](int nivel) { return tablaCadenas->GetTexto(IdTextoNivel(nivel)); }};

const AjusteMenu kPantallaCompleta = {
    2, [] { return static_cast<int>(ventanaPrincipal->dispositivo.Modo().completa); },
    [](int si) {
      gestorAplicacion->SetPantallaCompleta(si != 0);
      configuracion->iniciarEnFullScreen = si != 0;
      configuracion->Escribe();
    },
    SiNo};

const AjusteMenu kDificultad = {static_cast<int>(kDificultades.size()),
                                [] { return static_cast<int>(DificultadActual()); },
                                [](int numero) {
                                  SetDificultadActual(Dificultad{numero});
                                  gestorPerfiles->SetDificultadPerfil(perfil->id, Dificultad{numero});
                                },
                                [](int numero) { return TextoDificultad(Dificultad{numero}); }};

const AjusteMenu kSonidos = {2, [] { return static_cast<int>(configuracion->pintarSonidos); },
                             [](int si) {
                               configuracion->SetPintarSonidos(si != 0);
                               configuracion->Escribe();
                             },
                             SiNo};

}  // namespace ajustes
