#include "Menus/AjustesMenu.h"

#include "Juego/GestorAplicacion.h"
#include "Juego/GestorPerfiles.h"
#include "Juego/Perfil.h"
#include "Main/VentanaPrincipal.h"
#include "utils/TablaCadenas.h"

namespace ajustes {

std::string SiNo(int valor) { return valor ? "On" : "Off"; }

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

const AjusteMenu kDificultad = {kNumDificultades, DificultadActual,
                                [](int dificultad) {
                                  SetDificultadActual(dificultad);
                                  gestorPerfiles->SetDificultadPerfil(perfil->id, dificultad);
                                },
                                TextoDificultad};

const AjusteMenu kSonidos = {2, [] { return static_cast<int>(configuracion->pintarSonidos); },
                             [](int si) {
                               configuracion->SetPintarSonidos(si != 0);
                               configuracion->Escribe();
                             },
                             SiNo};

}  // namespace ajustes
